// The cards page in the real program: the first deck, how a new card comes into it, the deck's popup, backpack, emotes.
#include <gtest/gtest.h>

#include "BuildPaths.h"
#include "engine/base/Format.h"
#include "engine/ui/LoopList.h"
#include "engine/ui/Panels.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/GetNewCardPanelManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/cards/CardItem.h"
#include "game/ui/cards/HeroCardView.h"
#include "game/ui/cards/Synergies.h"
#include "game/ui/cardupgrade/UpgradeCardPanel.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/Tuned.h"

namespace {

using DataModule::DataManager;
using DataModule::UserHeroCardData;
using EventModule::EventManager;
using GameModule::HeroCardManager;
using StrConstants::Events;

// Starts the whole program for each test and stops on the cards page, because the constructor runs
// Open. From there a test reads the screen by paths through `run`, while the static helpers reach
// into the live managers and the player's record. The helpers keep nothing themselves, so they
// look everything up anew, but the program must have loaded its data before they are called.
class CardsPage : public testing::Test {
 protected:
  CardsPage() { Open(); }
  // The flag keeps a later call from playing a second time; such a call would just wait for the
  // lobby and tap the tab again. Members are initialised before the constructor's body runs, so
  // the first call finds it false.
  void Open() {
    if (!played_) run.Play();
    played_ = true;
    run.Until([&] { return run.Shows("NewMainReadyPanel/PvP/StartBtn"); });
    run.Seconds(1);
    run.Tap("BottomBackGround/MetaSwitchBtn10002");
    run.Seconds(1);
  }
  // The card goes in by the way of a reward and is then looked up again by its id. What comes back
  // is therefore the player's own entry and not the local `card`, which ends with this function.
  static UserHeroCardData& Give(const std::string& id) {
    UserHeroCardData card;
    card.id = id;
    card.count = "1";
    HeroCardManager::Instance().GetCardReward({card}, {});
    return *HeroCardManager::Instance().GetCardInfo(id);
  }
  // As the button on the card's page does.
  static void PressEquip(UserHeroCardData& card) {
    // Both events carry the card's address, not a copy, so the card has to live as long as a
    // listener may use it. That is why tests pass the entry which Give returns. The second event
    // begins the choice of a place.
    EventManager::Instance().TriggerEvent("OnUpgradeCardPanelBtnEquipClicked", &card);
    EventManager::Instance().TriggerEvent(Events::BeginChangeEquipCard, &card);
  }
  // Places are numbered from 1, while the deck's list counts from 0: a card put into Slot(2) would
  // be looked for at index 1.
  static std::string Slot(int number) {
    return "NewHeroCardView/EquipContent/NewHeroCardItem" + std::to_string(number);
  }
  // A reference into the live record. To compare with an earlier state, copy the list first, as
  // `before` does further down.
  static std::vector<int>& Deck() { return DataManager::newUserData->playerCardData->GetBattleCardIDList(); }

  GameRun run;
  bool played_ = false;
};

TEST_F(CardsPage, ShowsTheFirstDeckAndAllOtherCards) {
  const auto& cards = HeroCardManager::Instance();
  // The expected power is worked out from deck 0 by the manager, so this compares the label with
  // the calculation and doesn't depend on the balance of the tables.
  EXPECT_EQ(run.Text("NewHeroCardView/Power/TxtAllBattleNum"),
            std::to_string(cards.GetCardDeckCP(cards.GetUserCardDataList(0), {})));
  std::string counts;
  // The counts are joined in this order, each with a space behind it, so one comparison covers six
  // labels and a failure shows them side by side: 2 orcs, 1 undead, 3 Terran and so on.
  for (const char* kind : {"Orcs", "Undead", "Terran", "Machine", "Melee", "Remote"}) {
    counts += run.Text("NewHeroCardView/Btn" + std::string(kind) + "/Txt" + kind + "Count") + " ";
  }
  EXPECT_EQ(counts, "2 1 3 1 4 3 ");
  // A card of the table is either in the deck or in this list. The expected length is therefore
  // the size of the table less that of the deck, however many cards the table has.
  EXPECT_EQ(run.Element("NewHeroCardView/AllCardScrollView")->Get<engine::LoopList>()->Count(),
            static_cast<int>(DataManager::GlobalInfo->heroCardInfos.size() - Deck().size()));
  EXPECT_EQ(run.Text(Slot(2) + "/TxtLevel"), "Lv.1");

  // A synergy opens by its button and closes by a press beside it, not in it.
  run.Tap("NewHeroCardView/BtnOrcs");
  run.Seconds(0.2);
  EXPECT_EQ(run.Text("FetterIntroView/TxtFetterTitle"), "Orc Synergy");
  run.Tap("FetterIntroView/ScrollView");
  run.Seconds(0.2);
  EXPECT_TRUE(run.Shows("FetterIntroView"));
  // The orcs' bubble is still open here. One tap on another button has to lead straight to the
  // other synergy, not just close the first.
  run.Tap("NewHeroCardView/BtnTerran");
  run.Seconds(0.2);
  EXPECT_EQ(run.Text("FetterIntroView/TxtFetterTitle"), "Human Synergy");
  // A raw position near the left edge, outside the bubble, where a press has to close it.
  run.TapAt(5, 400);
  run.Seconds(0.2);
  EXPECT_FALSE(run.Shows("FetterIntroView"));
}

TEST_F(CardsPage, TheCardOfTheWeekStandsFirstAndWildCardsLeadToOneTheyRaise) {
  auto& week = *DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  const auto* list = run.Element("NewHeroCardView/AllCardScrollView")->Get<engine::LoopList>();
  // Asks the list for its first cell at each call, since that cell may hold another card once the
  // order has changed.
  const auto first = [&] { return list->Shown(0)->Get<UIModule::CardItem>()->Data()->id; };
  // Makes sure that the card isn't first already, as otherwise the check after the event would
  // prove nothing.
  EXPECT_NE(first(), "1035");
  // The week begins while the page is open.
  week.unLockActivity = true;
  week.cycleCardType = DataModule::CycleCardType::Chief;
  // The record was changed by hand, which tells the page nothing. The event does, so it has to
  // come after both fields are set.
  EventManager::Instance().TriggerEvent(Events::UpdateGoldCardWeeklyBtnSpine, week.cycleCardType);
  // No time passes between the event and this check: the list must be in its new order when the
  // event returns.
  EXPECT_EQ(first(), "1035");
  EXPECT_TRUE(list->Shown(0)->Find("BuffSpineEffect")->ActiveSelf());

  DataManager::newUserData->playerResourcesData->ChangeResourceCount(StrConstants::ResourcesId::UniversalCardSSR, 1);
  run.Element("NewHeroCardView")->Get<UIModule::HeroCardView>()->OnOpenTheUniversalCard();
  run.Seconds(1);
  const auto* page = run.Element("UpgradeCardPanel_NewUI_NewTalent")->Get<UIModule::UpgradeCardPanel>();
  // Compares the rarity and not an id, as the page may open at whichever card this wild card can
  // raise.
  EXPECT_EQ(HeroCardManager::Instance().GetCardRare(page->NowPageCardId()), DataModule::RareLevel::SSR);
}

TEST_F(CardsPage, ANewCardTakesAPlaceThatTheDeckCanSpare) {
  UserHeroCardData& cavalry = Give("1006");
  run.Seconds(0.2);
  PressEquip(cavalry);
  EXPECT_FALSE(run.Shows("NewHeroCardView/AllCardScrollView"));
  run.Tap("NewHeroCardView/BtnCardDeckRoot/BtnCardDeck2");
  // Choosing a place is still going on, so the tap on the second deck's button must not change
  // decks; otherwise the new card could end up in another deck than the one on screen.
  EXPECT_EQ(DataManager::newUserData->playerCardData->cardDeckIndex, 0);
  // Taps a place that may not be given up, looks for one telling word in the tip, and checks that
  // the choice goes on. The three seconds at the end keep this tip apart from the next one, whose
  // text is read from the same label.
  const auto refused = [&](int slot, std::string_view word) {
    run.Tap(Slot(slot) + "/QualityBg");
    run.Seconds(0.3);
    EXPECT_NE(run.Text("MiniGameTipPanel/TipPop/Text").find(word), std::string::npos);
    EXPECT_TRUE(run.Shows("NewHeroCardView/HideInterface"));
    run.Seconds(3);
  };
  refused(6, "Epic");
  refused(1, "gold mine");
  // This place can be spared. The card becomes the deck's last entry and the list of the other
  // cards returns, which shows that the choice is over.
  run.Tap(Slot(8) + "/QualityBg");
  run.Seconds(0.3);
  EXPECT_EQ(Deck().back(), 1006);
  EXPECT_TRUE(run.Shows("NewHeroCardView/AllCardScrollView"));
  // The deck has to come back from what was saved. `cavalry` refers to an entry from before the
  // restart and must not be used after it; Deck() looks the list up again.
  run.Restart();
  EXPECT_EQ(Deck().back(), 1006);
}

// Coins, copies, the level and the stones lie in two records.
TEST_F(CardsPage, ANewLevelOutlivesAKillAsAWhole) {
  // Looks up the card and the balances at each call, so it can also be used after the crash, when
  // older references may no longer hold. In one string a failure shows which of the four values
  // stayed behind.
  const auto state = [] {
    const UserHeroCardData& card = *HeroCardManager::Instance().GetCardInfo("1002");
    const auto& balances = GameModule::UserResourcesManager::Instance();
    return engine::Format("level {0}, {1} copies, {2} coins, {3} stones", card.level, card.count,
                          balances.OutSideCoin().ToInt(), balances.AbilityStone().ToInt());
  };
  const auto& tables = *DataManager::GlobalInfo;
  // With the level as x1, the first step costs 8*1-3 = 5 copies and 140*1-40 = 100 coins, the
  // second 8*2-3 = 13 copies and 140*2-40 = 240 coins. The 18 copies and 370 coins set below thus
  // pay for exactly two levels and leave 0 copies and 30 coins.
  kit::Tuned(tables.heroCardInfos.Get("1002")).upLevelRequireCount = "8*x1-3";
  kit::Tuned(tables.formulaInfos.Get("10010")).priceFormula = "140*x1-40";
  HeroCardManager::Instance().GetCardInfo("1002")->count = "18";
  GameModule::UserResourcesManager::Instance().SetResourceCount("20005", 370);
  run.Tap(Slot(2) + "/QualityBg");
  run.Seconds(0.6);
  // The counter waits for the stone that flies there.
  const std::string counter = "UserResourceUIRuneStone/ValueText";
  run.Tap("Mid/ImgBG/BtnUpgrade");
  EXPECT_EQ(run.Text(counter), "0");
  run.Seconds(2);
  EXPECT_EQ(run.Text(counter), "1");
  // The second level is bought and the program killed without a wait in between, so the purchase
  // must be stored by then. Had just one record been written, old and new would mix, for example
  // level 3 with the 270 coins that were left after the first step.
  run.Tap("Mid/ImgBG/BtnUpgrade");
  run.Crash();
  EXPECT_EQ(state(), "level 3, 0 copies, 30 coins, 2 stones");
}

TEST_F(CardsPage, TheTabsRedDotGoesWithTheLastThingThatCanBeLearnt) {
  // The half second gives the badges time to count again before the number is read.
  const auto dot = [this] {
    run.Seconds(0.5);
    return Pipwork::BadgeManager::Instance().GetBadgeNodeNumber(Pipwork::BadgeName::Feature_Units);
  };
  // Level and resource are set so that one thing can be learnt; the check of 1 below confirms that
  // before it is used up.
  HeroCardManager::Instance().GetCardInfo("1002")->level = 2;
  GameModule::UserResourcesManager::Instance().SetResourceCount("20018", 10);
  EXPECT_EQ(dot(), 1);
  // The call inside the check does the learning, so removing the check would also remove the step
  // that clears the dot.
  EXPECT_TRUE(GameModule::CardTalentV3Manager::Instance().ProgressService()->TryUnlockNext("1002"));
  EXPECT_EQ(dot(), 0);
}

TEST_F(CardsPage, WhoLeavesNoLongerChoosesWhichCardMakesRoom) {
  PressEquip(Give("1006"));
  // A copy on purpose: a reference would change along with the deck, and the comparison at the end
  // would hold whatever happened.
  const std::vector<int> before = Deck();
  run.Tap("BottomBackGround/MetaSwitchBtn10003");
  run.Seconds(1);
  // The popup shows the same kind of view with the same places, so a choice left pending on the
  // page could be completed here by mistake.
  UIFramework::UIManager::Instance()
      .ShowPanel(StrConstants::PanelPaths::NewCardDeckChangePanel,
                 {HeroCardManager::Instance().GetUserCardDataList(0), false})
      .Forget();
  run.Seconds(1);
  // The last place would accept this card, as the test of the sparable place shows. Were the
  // choice still open, 1006 would now be in the deck.
  run.Tap("NewCardDeckChangePanel/Top/NewHeroCardView/EquipContent/NewHeroCardItem8/QualityBg");
  EXPECT_EQ(Deck(), before);
}

TEST_F(CardsPage, TheDeckPopupSelectsADeckOrShowsAnOpponents) {
  auto& ui = UIFramework::UIManager::Instance();
  const std::string view = "NewCardDeckChangePanel/Top/NewHeroCardView/";
  // Showing a panel isn't awaited, so the second that follows is what lets it open before a test
  // taps on it.
  const auto open = [&](UIFramework::PanelArgs args) {
    ui.ShowPanel(StrConstants::PanelPaths::NewCardDeckChangePanel, std::move(args)).Forget();
    run.Seconds(1);
  };
  open({HeroCardManager::Instance().GetUserCardDataList(0), false});
  run.Tap(view + "BtnCardDeckRoot/BtnCardDeck3");
  // The buttons count from 1 and the stored index from 0, so the third button gives 2.
  EXPECT_EQ(DataManager::newUserData->playerCardData->cardDeckIndex, 2);
  EXPECT_FALSE(run.Shows(view + "AllCardScrollView"));
  ui.HidePanel(StrConstants::PanelPaths::NewCardDeckChangePanel).Forget();
  run.Seconds(1);

  auto archer = std::make_shared<UserHeroCardData>();
  archer->id = "1004";
  // A level that the player's own archer doesn't have, so "Lv.9" can come only from the list that
  // is passed in.
  archer->level = 9;
  GameModule::HeroCardManager::TalentProfiles profiles;
  profiles["1004"] = {};
  open({DataModule::SharedList<UserHeroCardData>{archer}, true, nullptr, profiles});
  EXPECT_EQ(run.Text(view + "EquipContent/NewHeroCardItem1/TxtLevel"), "Lv.9");
  // One card was passed: the second place stays hidden, there are no decks to choose from, and the
  // synergies count this single card.
  EXPECT_FALSE(run.Shows(view + "EquipContent/NewHeroCardItem2"));
  EXPECT_FALSE(run.Shows(view + "BtnCardDeckRoot"));
  EXPECT_EQ(run.Text(view + "BtnTerran/TxtTerranCount"), "1");
}

TEST_F(CardsPage, AnEmoteOfOnesOwnTakesOneOfTheFourPlaces) {
  auto& emotes = *DataManager::newUserData->playerCustomizationData->playerExpressionData;
  emotes.HaveExpression.push_back("7009");
  run.Tap("NewHeroCardPanel/TabGroup/BtnExpression");
  run.Seconds(0.5);
  const auto* list = run.Element("NewExpressionView/EmojiTitleBg/EmojiScrollView")->Get<engine::LoopList>();
  // The cells of a list share the names of their parts, so a path wouldn't tell which cell is
  // meant. The part is found by the cell's index and tapped at its pixel.
  const auto tap = [&](int index, const char* part) {
    const auto pixel = engine::Panels::WorldToPixel(list->Shown(index)->Find(part)->Position());
    run.TapAt(pixel.x, pixel.y);
    run.Seconds(0.3);
  };
  // One's own stand first; others are only played.
  tap(1, "Bg");
  EXPECT_FALSE(list->Shown(1)->Find("PitchOn")->ActiveSelf());
  tap(0, "Bg");
  tap(0, "PitchOn/PitchOnButton");
  // The number in the name counts from 1, so the emote goes to index 1 of the four and the other
  // three keep their places.
  run.Tap("UsingGroup/NewExpressionViewUsingItem2");
  EXPECT_EQ(emotes.UseExpression, (std::vector<std::string>{"7001", "7009", "7003", "7004"}));
  EXPECT_TRUE(run.Shows("NewExpressionView/EmojiTitleBg"));
}

TEST_F(CardsPage, NewCardsAreShownOneAfterTheOtherAndAlwaysLetGo) {
  // What else was won comes after them.
  UIFramework::UIManager::Instance()
      .ShowPanel(StrConstants::PanelPaths::NewRewardPanel, {std::string("20005:1;20006:1")})
      .Forget();
  // There is nothing to show of the first.
  UserHeroCardData unknown;
  unknown.id = "9999";
  auto& queue = GameModule::GetNewCardPanelManager::Instance();
  queue.AddQuene(unknown);
  queue.AddQuene(*HeroCardManager::Instance().GetCardInfo("1007"));
  int shown = 0;
  // Counts how often the callback comes. It must wait until the last card of the queue is on
  // screen and then come once, not once for each card.
  queue.AddAnimationCallBack([&] { ++shown; });
  const std::string panel = "NewGetNewCardPanel";
  run.Until([&] { return run.Shows(panel); });
  run.Seconds(1);
  EXPECT_EQ(shown, 0) << "another one waits";
  run.TapAt(200, 200);
  // The press itself doesn't take the panel away. After the second press, half a second later, the
  // queue has to reach the next card even though the first had nothing to show.
  EXPECT_TRUE(run.Shows(panel));
  run.Seconds(0.5);
  run.TapAt(200, 200);
  // The panel alone wouldn't be enough to wait for, as the first card uses the same one; the name
  // tells that the second has come.
  run.Until([&] { return run.Shows(panel) && run.Text(panel + "/ImgBG/TxtName") == "Mage"; });
  EXPECT_EQ(shown, 1);
  run.Seconds(1.5);
  EXPECT_EQ(run.Text(panel + "/ImgBG/Face/BtnFetter/TxtFetter"), "Human");
  // Also on the card itself.
  run.Tap(panel + "/BG");
  run.Seconds(0.5);
  EXPECT_FALSE(run.Shows(panel));
  run.Tap("NewRewardPanel/ConfirmBtn");
}

TEST(CardsPageInTheOldArt, ThePopupSelectsTheDeckAnewAndAnyPressClosesASynergysBubble) {
  using SDKModule::ABTestManager;
  // The file is named before the program plays and taken back right after, so it doesn't stay set
  // for the tests that follow.
  ABTestManager::UseFile(BF_BUILD_DIR "/assets/flags/first.json");
  GameRun run;
  run.Play();
  ABTestManager::UseFile({});
  run.Until([&] { return run.Shows("StartBtn"); });
  // Owns the listener below and receives the number. Being declared after `run`, it is destroyed
  // before it.
  struct : engine::Tracked {
    int deck = 0;
  } selected;
  EventManager::Instance().StartListening(Events::ChangeCardDeckCofig, &selected,
                                          [&](int deck) { selected.deck = deck; });
  UIFramework::UIManager::Instance()
      .ShowPanel(StrConstants::PanelPaths::CardDeckChangePanel,
                 {HeroCardManager::Instance().GetUserCardDataList(0), false})
      .Forget();
  run.Seconds(1);
  // It began as 0, so the 1 must come from the event: opening the popup announces the deck even
  // though it was already the chosen one. Decks count from 1 here.
  EXPECT_EQ(selected.deck, 1);
  // A bubble with more cards would find no room there.
  int orcs = 0;
  for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
    // The count rises only for cards of this synergy, because the first condition is tested first.
    // Ten of them stay; the eleventh and later ones are moved to another synergy.
    if (card.cardFetters == "0" && ++orcs > 10) kit::Tuned(card).cardFetters = "4";
  }
  // There a synergy's bubble hangs from its button, on the page it stands beside it.
  const auto expectBubble = [&](const std::string& view, bool hangs) {
    SCOPED_TRACE(view);
    run.Tap(view + "/BtnOrcs");
    run.Seconds(0.2);
    const auto button = run.Element(view + "/BtnOrcs")->WorldCorners();
    const auto bubble = run.Element(view + "/FetterIntroView")->WorldCorners();
    // A hanging bubble has its top at the middle of the button, the other kind its bottom 20 above
    // the button's top. For a button from 100 to 160 that makes 130 and 180, each within 1.
    EXPECT_NEAR(hangs ? bubble[2].y : bubble[0].y, hangs ? (button[0].y + button[2].y) / 2 : button[2].y + 20, 1);
    // Here a press on the bubble itself closes it, unlike in the first test, where such a press
    // leaves it open.
    run.Tap(view + "/FetterIntroView");
    run.Seconds(0.3);
    EXPECT_FALSE(run.Shows(view + "/FetterIntroView"));
  };
  expectBubble("CardDeckChangePanel/Top/HeroCardView", true);
  run.Tap("CardDeckChangePanel/Top/BtnClose");
  run.Seconds(0.5);
  EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string("10002"));
  run.Seconds(1);
  expectBubble("HeroCardPanel/HeroCardView", false);
}

// Lines are reached at different counts: with `isFetter` two cards reach one line and four reach
// two, without it four cards reach one and seven all three. Neighbouring lines of one colour share
// a tag.
TEST(Synergies, LinesThatAreReachedAreGreen) {
  const auto lines = [](int cards, bool isFetter) { return UIModule::ColourFetterLines("a\nb\nc", cards, isFetter); };
  EXPECT_EQ(lines(1, true), "<color=#808080>a\nb\nc</color>");
  EXPECT_EQ(lines(4, true), "<color=#00FF00>a\nb</color>\n<color=#808080>c</color>");
  EXPECT_EQ(lines(4, false), "<color=#00FF00>a</color>\n<color=#808080>b\nc</color>");
  EXPECT_EQ(lines(7, false), "<color=#00FF00>a\nb\nc</color>");
  // Two cards reach the single line, yet a grey part still follows that holds nothing but a line
  // break.
  EXPECT_EQ(UIModule::ColourFetterLines("a", 2, true), "<color=#00FF00>a</color>\n<color=#808080>\n</color>");
}

}  // namespace

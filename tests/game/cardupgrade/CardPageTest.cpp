// A card's own page as a player uses it: what it tells, the next level, talents, and the ways to more copies.
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalCardTalentV3CardUnlockInfo.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/cardupgrade/PropertyItem.h"
#include "game/ui/cardupgrade/PropertyTalentPages.h"
#include "game/ui/cardupgrade/TalentV3DescriptionTextBuilder.h"
#include "game/ui/cardupgrade/UpgradeCardPanel.h"
#include "tests/game/ui/PanelKit.h"
#include "tests/kit/TextFaults.h"
#include "tests/kit/Tuned.h"

namespace {

using DataModule::DataManager;
using GameModule::HeroCardManager;
using GameModule::PropManager;
using StrConstants::Events;
using testing::ContainsRegex;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using UIModule::UpgradeCardPanel;

// Opens a card's page the way the game does, taps its buttons and checks the texts, the player's
// record and the events it raises. Begin prepares tables, player and managers, Card and Give set
// up what the player has, and Open shows the page. The events named in Begin are gathered in
// raised in the order in which they come.
class CardPage : public kit::Panels {
 protected:
  // The order matters: SetFigures changes rows that UseShippedTables has loaded, and the player
  // and managers come after that, so that they see the final figures. A test that needs the real
  // figures sets asShipped before this call.
  void Begin(const char* flags, const char* art) {
    UseFlags(flags);
    engine::Layouts::SetVariant(art);
    UseShippedTables();
    if (!asShipped) SetFigures();
    NewPlayer();
    GameModule::EquipCardInfoManager::Instance().Init().Take();
    GameModule::CardTalentV3Manager::Instance().Init().Take();
    // Both talent managers are started whatever the flags say, so tests of either system can share
    // this method.
    GameModule::CardTalent_2Manager::Instance().Init().Take();
    for (const auto event : {Events::CardUpgrade, Events::LoseCard, Events::JumpToPrimaryResBuy,
                             Events::JumpToUniversalCardShop, Events::BeginChangeEquipCard}) {
      Note(event);
    }
  }
  void BeginNew() { Begin(R"({"BattleOverhaulV1": 1, "ArtVisualV1": 1, "NewCardsV2": 1})", "new"); }

  // What the tests count on.
  static void SetFigures() {
    auto& unit = kit::Tuned(Tables().roleInfos.Get("1001"));
    unit.attack = "2*x1+14";
    unit.hp = "17*x1+156";
    unit.moveSpeed = 1.6f;
    unit.atkRange = 0.95f;
    const auto& buildings = Tables().architectureInfos;
    kit::Tuned(buildings.Get("1002")).hp = "42*x1+378";
    // Spawn times are in milliseconds, while the page shows seconds: 4500 becomes 4.5.
    kit::Tuned(buildings.Get("1002")).spawnTime = "4500";
    kit::Tuned(buildings.Get("1001")).spawnTime = "16000";
    kit::Tuned(buildings.Get("1001")).attack = "19+x1";
    // The copies for the next level, 5 at level 1 and 10 at level 2.
    kit::Tuned(Tables().heroCardInfos.Get("1002")).upLevelRequireCount = "5*x1";
    // The same at every level, so the test of buying copies can count on 31.
    kit::Tuned(Tables().heroCardInfos.Get("1005")).upLevelRequireCount = "31";
    kit::Tuned(Tables().formulaInfos.Get("10010")).priceFormula = "100*x1";
    // The price of the second talent of 1002, matched by the 5 stones given in
    // OpensOnWhatCanBeLearnt.
    kit::Tuned(Tables().globalCardTalentV3CardUnlockInfos.Get("100202")).costValue = 5;
    auto& craft = kit::Tuned(Tables().upgradeTalentPriceDic.Get(1));
    craft.unlockLevel = 3;
    craft.levelOnePrice = 5;
    craft.levelTwoPrice = 10;
    kit::Tuned(Tables().globalCardTalentV3TalentInfos.Get("10041")).value1 = 0.2f;
    // Sets the same two prices in the list for all slots, because the row changed above was
    // reached through the dictionary.
    for (const auto& row : Tables().upgradeTalentPriceInfos) {
      kit::Tuned(row).levelOnePrice = 5;
      kit::Tuned(row).levelTwoPrice = 10;
    }
  }

  bool asShipped = false;
  // Changes the player's own card and returns it, so the page and the managers see the same
  // object. Copies are kept as text.
  static auto Card(const char* id, int level, int copies) {
    auto card = HeroCardManager::Instance().GetCardInfo(id);
    card->level = level;
    card->count = std::to_string(copies);
    return card;
  }
  // Sets the count and does not add to it, so a test can also take everything away with 0.
  static void Give(const char* resource, int count) {
    DataModule::DataManager::newUserData->playerResourcesData->ChangeResourceCount(resource, count);
  }
  static int Has(const char* resource) {
    return GameModule::UserResourcesManager::Instance().GetResourceCount(resource);
  }
  UpgradeCardPanel& Open(UIFramework::PanelArgs args) {
    // The path depends on the flags, so it is asked for at every opening.
    const std::string path(SDKModule::ABTestManager::Instance().UpgradeCardPanelPath());
    Manager().ShowPanel(path, std::move(args)).Forget();
    // Showing the panel is asynchronous; the half second lets it finish before the page is looked
    // up.
    Seconds(0.5);
    engine::Ref<UIFramework::UIPanel> page;
    EXPECT_TRUE(Manager().IsPanelShowing(path, &page));
    // The cast throws if another kind of panel is shown under this path.
    return dynamic_cast<UpgradeCardPanel&>(*page);
  }
  // Gives each row as its name, a space and its number, with the colour tags left in, so tests can
  // tell the figure from what the next level adds.
  static std::vector<std::string> Figures(const UpgradeCardPanel& page) {
    std::vector<std::string> lines;
    for (auto* line : page.ObjectPropetryBg()->AllBelow<UIModule::PropertyItem>()) {
      lines.push_back(line->LabelTxtDes()->GetText() + " " + line->LabelTxtNumber()->GetText());
    }
    return lines;
  }
};

TEST_F(CardPage, TellsWhatTheNextLevelBrings) {
  BeginNew();
  // At level 1 the gains are the factors of x1: 2 for attack, 17 for health and 42 for the
  // building. Speed and range have no formula and show no gain.
  UpgradeCardPanel& page = Open({Card("1002", 1, 5), true});
  EXPECT_THAT(Figures(page), ElementsAre("Attack 16<color=#56FF1B>          +2</color>",
                                         "Health 173<color=#56FF1B>          +17</color>", "Speed 1.6", "Range 0.95",
                                         HasSubstr(" 4.5"), "Building health 420<color=#56FF1B>          +42</color>"));
  EXPECT_EQ(page.LabelTxtCardCount()->GetText(), "5/5");
  EXPECT_EQ(page.LabelTxtCoinNum()->GetText(), "100");
  // A mine has fewer, one of its own, and neither power nor synergies.
  Manager().HidePanel(std::string(SDKModule::ABTestManager::Instance().UpgradeCardPanelPath())).Forget();
  Seconds(0.5);
  // The reference from the first opening is used again below, so the test counts on the manager to
  // show the same panel object once more.
  Open({Card("1001", 1, 0), true});
  EXPECT_THAT(Figures(page), ElementsAre(HasSubstr("Building health"), EndsWith(" 16"), HasSubstr("Coins dug 20")));
  for (auto* hidden : {page.ObjectImgCpBg(), page.ObjectBtnFetter(), page.ObjectBtnAtkWayType(), page.ObjectTalentBg()})
    EXPECT_FALSE(hidden->ActiveInTree()) << hidden->Name();
  EXPECT_EQ(said, "");
}

// Each level, star and title that costs more than a copy changes a figure that players read, but for what must stay a
// small count.
TEST_F(CardPage, WhateverIsRaisedGetsBetter) {
  constexpr int kHighestCardLevel = 25;
  // A figure without what the next level adds.
  const std::string alone = R"((Attack|health|Health|dug) [0-9]+")";
  asShipped = true;
  BeginNew();
  UpgradeCardPanel& page = Open({Card("1002", 1, 5), true});
  for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
    // Refills the rows of the page that is already open instead of opening it anew for every card
    // and level.
    const auto figures = [&](int level) {
      card->level = level;
      UIModule::PropertyItem::FillWith(page.ObjectPropetryBg(), *card, true);
      return testing::PrintToString(Figures(page));
    };
    // The first upgrade is held to more than the later ones: here every such figure must show a
    // gain, later one gain on the page is enough.
    EXPECT_THAT(figures(1), Not(ContainsRegex(alone)))
        << card->id << ": the first upgrade adds to all that levels raise";
    // Ends one below the highest level, since each step looks at what the next one brings.
    for (int level = 1; level < kHighestCardLevel; ++level)
      EXPECT_THAT(figures(level), ContainsRegex(R"(\+[1-9])")) << card->id << ", level " << level + 1;
  }
  const auto& titles = DataManager::GlobalInfo->mainCityTitleInfos;
  // Begins with the second title because each is compared with the one before it. Equal values
  // fail too.
  for (std::size_t i = 1; i < titles.size(); ++i) {
    EXPECT_GT(titles[i].attack, titles[i - 1].attack) << titles[i].id;
    EXPECT_GT(titles[i].hp, titles[i - 1].hp) << titles[i].id;
    EXPECT_GT(titles[i].gold, titles[i - 1].gold) << titles[i].id;
  }
  // Artifacts have two sets of rules, chosen by these flags, and both must pass. Begin is run
  // again so that player, tables and managers match the flags.
  for (const char* flags : {R"({"NewArtifactsPlay": 1, "NewArtifactsPlayV2": 1})", "{}"}) {
    Begin(flags, "new");
    const bool newRules = GameModule::PropBase::HasNewRules();
    for (const auto& row : DataManager::GlobalInfo->propInfoList) {
      // These raise a count, which may stay the same over several levels or stars, so they are
      // left out of the comparison.
      const bool countsByLevel = row.enName == "Sacrificial Dagger",
                 countsByStar = row.enName == "Necromancer Book" || row.enName == "Charm Gem";
      const auto says = [&](int level, int star) { return PropManager::Instance().GetPropDes(row, level, star); };
      const auto artifact = PropManager::Instance().GetPropData(row.id);
      for (int level = 1; level < artifact->MaxLevel(); ++level) {
        // Under the new rules a level that opens a trait is passed over as well: for level 4 to 5,
        // say, that happens if 5 is among the unlock levels.
        if (newRules && (countsByLevel || std::ranges::count(PropManager::TraitUnlockLevels, level + 1))) continue;
        EXPECT_NE(says(level, 0), says(level + 1, 0)) << row.enName << ", level " << level + 1;
      }
      // The counter is a reference to the artifact's own star, so raising it moves the artifact
      // on. IsMaxStar and the upgrade cost in the body therefore speak of the current star, and
      // the loop ends by itself. Under the older rules it does not run.
      for (int& star = artifact->startLevel; newRules && !artifact->IsMaxStar(); ++star) {
        if (!countsByStar && artifact->GetStarUpgradeCost() > 1)
          EXPECT_NE(says(1, star), says(1, star + 1)) << row.enName << ", star " << star + 1;
      }
    }
  }
}

TEST_F(CardPage, HasRoomForAllThatCardsLearn) {
  // The real texts and figures are needed here, since the question is whether they fit.
  asShipped = true;
  BeginNew();
  std::string faults;
  for (const auto& card : DataModule::DataManager::newUserData->playerCardData->userHeroCardDataList) {
    card->level = 3;
    // Faults are gathered over all cards and checked once at the end, so one run shows every text
    // that does not fit.
    faults += kit::TextFaults(Open({card, true}).Object());
  }
  EXPECT_EQ(faults, "");
}

TEST_F(CardPage, ALevelTakesCopiesAndCoinsAndBringsStones) {
  BeginNew();
  const auto card = Card("1002", 1, 6);
  Give("20005", 100);
  Open({card, true});
  // Level 1 costs 5 of the 6 copies and all 100 coins, which leaves 1 copy and no coins. The
  // upgrade also brings one stone, resource 20018.
  Tap("BtnUpgrade");
  EXPECT_EQ(card->level, 2);
  EXPECT_EQ(card->Count(), 1);
  EXPECT_EQ(Has("20005"), 0);
  EXPECT_EQ(Has("20018"), 1);
  // The order is part of the check: the loss of copies is announced before the upgrade.
  EXPECT_EQ(raised, "LoseCard CardUpgrade ");
  EXPECT_EQ(engine::PanelProbe::Text("TxtLevel"), "Lv.2");
  // Too few copies: nothing happens.
  Seconds(0.5);
  // Coins are plentiful now, so the single copy left, where level 2 asks for 10, is the one thing
  // that stops the upgrade.
  Give("20005", 10000);
  Tap("BtnUpgrade");
  EXPECT_EQ(card->level, 2);
  // Too few coins: the way to the shop is free at once.
  card->count = "99";
  Give("20005", 0);
  Open({card, true});
  // Drops the events of the first upgrade, so the exact comparison below sees the last tap alone.
  raised.clear();
  Tap("BtnUpgrade");
  // The page closes to make way for the shop, and no copies are taken when the coins do not
  // suffice.
  EXPECT_FALSE(Shows("BtnUpgrade"));
  EXPECT_EQ(card->Count(), 99);
  EXPECT_EQ(raised, "JumpToPrimaryResBuy ");
}

TEST_F(CardPage, OpensOnWhatCanBeLearnt) {
  BeginNew();
  // Exactly the price of the second talent, which makes it learnable at level 2.
  Give("20018", 5);
  UpgradeCardPanel& page = Open({Card("1002", 2, 0), true});
  // With something to learn the page opens on the talents and not on the figures.
  EXPECT_FALSE(page.PropertyTalentPagesSvPropetryTalent()->IsShowingPropertyPage());
  // The first talent is learnt already, so the second cell carries both the red dot and the lock.
  const engine::SceneObject& second = *page.ObjectContentTalent()->Child(1);
  EXPECT_TRUE(second.Find("RedDot_UI")->ActiveSelf());
  EXPECT_TRUE(second.Find("ImgLock")->ActiveSelf());
  second.Get<engine::Button>()->OnClick()();
  Seconds(0.5);
  // The figure 0.2 from the table is shown as a percentage in the highlight colour.
  EXPECT_EQ(engine::PanelProbe::Text("TxtTalentDes"), "Deals <color=#56FF1B>20%</color> more damage to undead.");
  Tap("BtnUnLock");
  // The stones go at once, before the unlock animation ends. The checks of popup, lock and red dot
  // wait a second for it.
  EXPECT_EQ(Has("20018"), 0);
  Seconds(1);
  EXPECT_FALSE(Shows("BtnUnLock"));
  EXPECT_FALSE(second.Find("RedDot_UI")->ActiveSelf() || second.Find("ImgLock")->ActiveSelf() ||
               second.Find("LockAnim")->ActiveSelf());
  // Without stones the popup leads to where they are.
  Card("1002", 4, 0);
  page.ObjectContentTalent()->Child(2)->Get<engine::Button>()->OnClick()();
  Seconds(0.5);
  Tap("BtnUnLock");
  EXPECT_FALSE(Shows("BtnUnLock"));
  EXPECT_THAT(raised, HasSubstr("JumpToPrimaryResBuy"));
}

TEST_F(CardPage, AQuarterOfTheWayTurnsThePage) {
  BeginNew();
  UpgradeCardPanel& page = Open({Card("1002", 1, 0), true});
  UIModule::PropertyTalentPages& pages = *page.PropertyTalentPagesSvPropetryTalent();
  engine::ScrollRect& view = *page.ScrollRectSvPropetryTalent();
  // Each drag starts from the page where the one before it ended, so the order of the four calls
  // below matters. The first value of the pair is read while the finger is down, the second after
  // the page has settled.
  const auto drag = [&](float to) {
    pages.OnBeginDrag({});
    view.SetPosition({to, 1});
    Seconds(0.1);
    const bool first = page.ObjectImgPage1White()->ActiveSelf();
    pages.OnEndDrag({});
    Seconds(0.5);
    // After the release the view must rest exactly on the page that the buttons show, not between
    // the two.
    EXPECT_EQ(view.Position().x, page.ObjectImgPage1White()->ActiveSelf() ? 0 : 1);
    return std::pair(first, page.ObjectImgPage1White()->ActiveSelf());
  };
  // What the buttons show while the finger is down, and then.
  EXPECT_EQ(drag(0.2f), std::pair(true, true));
  // 0.3 is past the quarter: the buttons still show the first page during the drag, and the
  // release turns it.
  EXPECT_EQ(drag(0.3f), std::pair(true, false));
  // Now from the second page: 0.8 is a way of 0.2 and returns there.
  EXPECT_EQ(drag(0.8f), std::pair(false, false));
  // 0.4 is a way of 0.6. It is already nearer to the first page, so the buttons change before the
  // finger is lifted.
  EXPECT_EQ(drag(0.4f), std::pair(true, true));
}

TEST_F(CardPage, AnOpponentsCardIsOnlyLookedAt) {
  BeginNew();
  // A copy and not the player's own object, so the page must take its talents from the profile
  // passed along.
  auto card = std::make_shared<DataModule::UserHeroCardData>(*Card("1002", 3, 9));
  HeroCardManager::TalentProfiles profiles;
  DataModule::TalentV3EnemyCardProfileData profile;
  // Some know the talents only.
  profile.unlockedTalentIdsCache = {"10041"};
  profiles.Set("1002", profile);
  UpgradeCardPanel& page = Open({card, true, std::vector<int>(), profiles});
  // The copy has 9 copies, but they are no business of the viewer: the page shows none owned and
  // none needed.
  EXPECT_EQ(page.LabelTxtCardCount()->GetText(), "0/0");
  for (auto* hidden : {page.ObjectBtnUpgrade(), page.ObjectBtnEquip(), page.ObjectBtnExchangeCard(),
                       page.ObjectBtnGoGet(), page.ObjectImgLockedBg()})
    EXPECT_FALSE(hidden->ActiveInTree()) << hidden->Name();
  int learnt = 0;
  // Counts the cells without a lock. The one talent of the profile must open one cell, whatever
  // the player has learnt on the same card.
  for (const auto* cell : page.ObjectContentTalent()->Children()) learnt += !cell->Find("ImgLock")->ActiveSelf();
  EXPECT_EQ(learnt, 1);
  Tap("BtnAtkWayType");
  EXPECT_FALSE(Shows("IntroText"));
}

TEST_F(CardPage, MissingCopiesCostWildCardsOrGems) {
  BeginNew();
  // 20 of 31 copies, so 11 are needed.
  const auto card = Card("1005", 4, 20);
  Give("20012", 4);
  Open({card, true});
  Tap("BtnExchangeCard");
  Seconds(0.5);
  // The offer is limited by the 4 wild cards in hand, resource 20012, not by the 11 that are
  // needed. Using them gives 24 copies.
  EXPECT_EQ(engine::PanelProbe::Text("AffirmText_UniversalCard"), "4");
  Tap("AffirmBtn_UniversalCard");
  Seconds(0.5);
  EXPECT_EQ(card->Count(), 24);
  EXPECT_EQ(Has("20012"), 0);
  EXPECT_FALSE(Shows("AffirmBtn_UniversalCard"));
  EXPECT_EQ(engine::PanelProbe::Text("TxtCardCount"), "24/31");
  // None is left: the first button leads to where they are sold, as long as the shop has some.
  Tap("BtnExchangeCard");
  Seconds(0.5);
  // With no wild card in hand the button names what is still needed, 31 - 24 = 7, and a tap goes
  // to the shop instead of changing the card.
  EXPECT_EQ(engine::PanelProbe::Text("AffirmText_UniversalCard"), "7");
  Tap("AffirmBtn_UniversalCard");
  EXPECT_FALSE(Shows("AffirmBtn_UniversalCard"));
  EXPECT_THAT(raised, HasSubstr("JumpToUniversalCardShop"));
  // Gems pay for all of them.
  Give("20006", 100000);
  Open({card, true});
  Tap("BtnExchangeCard");
  Seconds(0.5);
  Tap("AffirmBtn_Diamond");
  EXPECT_EQ(card->Count(), 31);
}

TEST_F(CardPage, TheOlderTalentsRiseInThreeSteps) {
  // Without the BattleOverhaulV1 flag the page shows the older talents.
  Begin(R"({"ArtVisualV1": 1})", "new");
  const auto card = Card("1002", 2, 0);
  // Just enough for the first two steps, 5 and 10, so the third one has to fail for lack of
  // stones.
  Give("20018", 15);
  UpgradeCardPanel& page = Open({card, true});
  // An assertion that ends the test, because the tap and all that follows need this item.
  ASSERT_TRUE(page.ObjectImgTalentBg()->Find("ImgTalentItem_YinDao"));
  Tap("ImgTalentItem_YinDao");
  Seconds(0.5);
  // At card level 2 the talent can be looked at but not raised; the tip names the level that opens
  // it.
  EXPECT_FALSE(Shows("BtnUpgradeTalent"));
  EXPECT_EQ(engine::PanelProbe::Text("TxtUnLockTip"), "Opens at card level 3");
  // The same card object now has level 3. The popup is then opened directly with the second talent
  // of the card, without going through the page.
  Card("1002", 3, 0);
  Manager()
      .ShowPanel(StrConstants::PanelPaths::UpgradeTalentPanelNewUI,
                 {DataModule::DataManager::newUserData->playerCardData->UserHeroCardTalent2Data.Get("1002")[1], card})
      .Forget();
  Tap("BtnUpgradeTalent");
  EXPECT_EQ(Has("20018"), 10);
  // The popup stays open after the first step and already shows the price of the second.
  EXPECT_EQ(engine::PanelProbe::Text("TxtUpgradeRequireTalentDotNum"), "10");
  Tap("BtnUpgradeTalent");
  EXPECT_EQ(Has("20018"), 0);
  Tap("BtnUpgradeTalent");
  EXPECT_FALSE(Shows("BtnUpgradeTalent"));
  EXPECT_THAT(raised, HasSubstr("JumpToPrimaryResBuy"));
}

TEST_F(CardPage, TextsOfTalentsTakeTheirNumbersInOrder) {
  // The numbers fill the places in the order 0.5, 3 and 0.3. Figures that are not set take no
  // place, so the trigger count becomes {1}.
  GameModule::TalentV3TalentConfigEntry talent;
  talent.value1 = 0.5f;
  talent.triggerCount = 3;
  // The unit id comes first in the arguments, yet {2} is 0.3: an id is not a number to show there.
  talent.parsedJsonArgs = GameModule::TalentV3ParsedJsonArgs::Parse(R"({"summonUnitId": 7, "hitRatio": 0.3})");
  const auto text = [&](const std::string& wanted, const char* type = "") {
    // The entry is shared by all calls, so the type is set each time, lest Percent stay for the
    // next text.
    talent.valueType = type;
    return UIModule::TalentV3DescriptionTextBuilder::BuildText(&talent, {}, wanted, "#56FF1B");
  };
  const auto lit = [](const char* number) { return std::string("<color=#56FF1B>") + number + "</color>"; };
  EXPECT_EQ(text("{0} for {1}"), lit("0.5") + " for " + lit("3"));
  // Percent turns the ratios 0.5 and 0.3 into 50% and 30%. {5} has no number behind it and
  // vanishes from the text.
  EXPECT_EQ(text("{0}, {2}{5}", "Percent"), lit("50%") + ", " + lit("30%"));
  // A very large index is treated like any other without a number, with no failure.
  EXPECT_EQ(text("{1}{2000000000}!"), lit("3") + "!");
  // Texts with nothing to fill in or with a broken or oversized placeholder come back exactly as
  // they were, even where {0} could have been filled.
  for (const char* same : {"none {{}}", "{0} and {", "{0,2000000000}"}) EXPECT_EQ(text(same), same);
}

}  // namespace

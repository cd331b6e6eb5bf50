// What players do with their artifacts around the battles.
#include "engine/ui/Image.h"
#include "engine/ui/LoopList.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalSummonInfo.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/artifacts/ArtifactLoopItem.h"
#include "game/ui/artifacts/ForgingDetailsItem.h"
#include "game/ui/artifacts/ImgIAPArtifactCardItem.h"
#include "game/ui/artifacts/NewAllNewArtifactView.h"
#include "tests/game/ui/PanelKit.h"
#include "tests/kit/Tuned.h"

namespace {

using engine::SceneObject;
using EventModule::EventManager;
using GameModule::PropManager;
using GameModule::UserResourcesManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::ResourcesId;

// Fixture for the artifact screens. The constructor sets flags, layouts, tables and a new player
// in turn, and only then fetches the artifact and builds the canvas. Tests change `first` or the
// resource counts directly, open a panel and tap it, so the models and the texts on screen are
// checked against each other.
class ArtifactScreens : public kit::Panels {
 protected:
  explicit ArtifactScreens(const char* flags = R"({"NewArtifactsPlay": 1, "ArtVisualV1": 1})") {
    UseFlags(flags);
    engine::Layouts::SetVariant(StrConstants::PathInArt("old", "new"));
    UseShippedTables();
    NewPlayer();
    TimeModule::TimeManager::Instance().IsNetworkConnected = true;
    // Fetched after the tables and the new player are in place; `props` is bound earlier, before
    // the constructor body runs.
    first = props.GetPropData("3001");
    canvas_ = SceneObject::Create("Canvas");
    UIFramework::UIManager::InitToCanvas(*canvas_, 0);
  }

  // Sets the total and does not add to it, so a test can place a player exactly at a price or one
  // below it.
  static void Have(std::string_view id, int count) { UserResourcesManager::Instance().SetResourceCount(id, count); }
  static int Left(std::string_view id) { return UserResourcesManager::Instance().GetResourceCount(id); }
  // The panel's task is started without waiting for it; the half second that follows gives it time
  // to load and open.
  static void Open(std::string_view path, UIFramework::PanelArgs args = {}) {
    Manager().ShowPanel(std::string(path), args).Forget();
    Seconds(0.5);
  }
  // Builds a view from its layout directly under the canvas, without going through the panel
  // manager that Open uses.
  template <class View>
  View& OpenView(const char* name) {
    View& view = *engine::Layouts::Make(name, canvas_)->Get<View>();
    view.Show({}).Forget();
    Seconds(0.1);
    return view;
  }
  static std::string Text(std::string_view path) { return engine::PanelProbe::Text(path); }

  PropManager& props = PropManager::Instance();
  PropManager::Artifact first;
  SceneObject* canvas_;
};

// The same setup with an empty flag object, so neither of the two default flags is set.
class LegacyArtifactScreens : public ArtifactScreens {
 protected:
  LegacyArtifactScreens() : ArtifactScreens("{}") {}
};

// Going from level 9 to 10 costs 18 crystals here: with 17 the tap changes neither level nor
// crystals, with 18 it takes them all.
TEST_F(ArtifactScreens, TheTenthLevelOpensTheFirstTrait) {
  first->level = 9;
  Have(ResourcesId::Crystal, 17);
  Open(PanelPaths::NewArtifactDetailsPanel, {first});
  EXPECT_EQ(Text("ForgingDetailsItem1/Lock"), "Opens at level 10");
  Tap("Bottom/Upgrade");
  EXPECT_EQ(first->level, 9);
  EXPECT_EQ(Left(ResourcesId::Crystal), 17);
  Have(ResourcesId::Crystal, 18);
  Tap("Bottom/Upgrade");
  EXPECT_EQ(first->level, 10);
  EXPECT_EQ(Left(ResourcesId::Crystal), 0);
  EXPECT_FALSE(Shows("ForgingDetailsItem1/Unlock")) << "the lock opens first";
  EXPECT_TRUE(Shows("ForgingDetailsItem1/LockSpine"));
  Seconds(1);
  EXPECT_TRUE(Shows("ForgingDetailsItem1/Unlock"));
  EXPECT_FALSE(Shows("ForgingDetailsItem1/LockSpine"));
  EXPECT_EQ(Text("ForgingDetailsItem1/Unlock/Introduce"), props.GetArtifactTraitDes(first->traitList.at(0)));
  // A refresh after the unlocking must go straight to the open state and not play the lock again.
  EventManager::Instance().TriggerEvent(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI);
  EXPECT_TRUE(Shows("ForgingDetailsItem1/Unlock")) << "and only once";
}

// Copies are stored as text in `count` and read as a number through Count(). The first star takes
// one copy.
TEST_F(ArtifactScreens, ACopyBecomesTheFirstStar) {
  first->count = "1";
  Open(PanelPaths::NewArtifactStarUpPanel, {first});
  EXPECT_TRUE(Shows("Star1/NextLevel/1"));
  Tap("BG/StarUp");
  EXPECT_EQ(first->startLevel, 1);
  EXPECT_EQ(first->Count(), 0);
  EXPECT_TRUE(Shows("Star1/CurrentLevel/1"));
  EXPECT_TRUE(Shows("Star1/StarUpgrade/1"));
  // Plenty of copies, so a refused tap can only come from the flash and not from a shortage.
  first->count = "9";
  Tap("BG/StarUp");
  EXPECT_EQ(first->startLevel, 1) << "while the new star flashes";
  Seconds(0.6);
  EXPECT_FALSE(Shows("Star1/StarUpgrade/1"));
  Tap("BG/StarUp");
  EXPECT_EQ(first->startLevel, 2);
}

// One forging costs 100 diamonds, so 250 pay for two: 150 are left, then 50. The rolled trait
// replaces the old one only after it has been selected and confirmed.
TEST_F(ArtifactScreens, AForgedTraitWantsAChoice) {
  first->level = 10;
  first->traitList = {"110"};
  Have(ResourcesId::Diamond, 250);
  Open(PanelPaths::NewArtifactEntryRefreshPanel, {first, "110", 10});
  for (const int left : {150, 50}) {
    Tap("Bottom/BtnForging");
    Tap("Bottom/BtnForging");
    EXPECT_EQ(Left(ResourcesId::Diamond), left) << "a second press during the reveal pays nothing";
    Seconds(2.5);
  }
  // The test can't know which trait was rolled, so it remembers the description and compares by
  // that.
  const std::string rolled = Text("BotEntry/TxtBotEntryDes");
  // With 50 diamonds left a third forging can't be paid, and the rolled trait must stay as it is.
  Tap("Bottom/BtnForging");
  EXPECT_EQ(Text("BotEntry/TxtBotEntryDes"), rolled);
  // While a rolled trait waits for a decision the close button does nothing, so a paid result
  // isn't lost by accident.
  Tap("ImgBg/BtnClose");
  Seconds(0.5);
  EXPECT_TRUE(Shows("ImgBg/BtnClose"));
  Tap("Bottom/BtnReplace");
  EXPECT_EQ(first->traitList[0], "110") << "nothing is chosen yet";
  Tap("ImgAllEntryBg/BotEntry");
  Tap("Bottom/BtnReplace");
  EXPECT_EQ(props.GetArtifactTraitDes(first->traitList[0]), rolled);
  EXPECT_EQ(Text("Possess/PossessIconDes"), rolled);
  // Or the old one stays.
  const std::string kept = first->traitList[0];
  // Exactly enough for one more roll.
  Have(ResourcesId::Diamond, 100);
  Tap("Bottom/BtnForging");
  Seconds(2.5);
  // Keep selects the old trait and BtnReplace confirms that choice, after which the panel can be
  // closed again.
  Tap("Possess/Keep");
  Tap("Bottom/BtnReplace");
  EXPECT_EQ(first->traitList[0], kept);
  Tap("ImgBg/BtnClose");
  Seconds(0.5);
  EXPECT_FALSE(Shows("ImgBg/BtnClose"));
}

TEST_F(ArtifactScreens, TheTabFillsItsListOnceForAHundredSummons) {
  auto& view = OpenView<UIModule::NewAllNewArtifactView>("NewAllNewArtifactView");
  // Hiding and showing ten times with no time in between must leave a view that still works after
  // the summons below.
  for (int i = 0; i < 10; ++i) {
    view.Hide();
    view.Show({}).Forget();
  }
  Seconds(0.1);
  Have(ResourcesId::Diamond, 500);
  int told = 0;
  EventManager::Instance().StartListening(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI, [&told] { ++told; });
  // A hundred summons cost 500 diamonds, 5 each, and bring 100 experience, one each.
  EXPECT_TRUE(props.SummonForGems(true));
  // The refresh event may come once for the whole batch but not once per summon.
  EXPECT_LE(told, 1);
  EXPECT_EQ(Left(ResourcesId::Diamond), 0);
  EXPECT_EQ(Left(ResourcesId::SummonExp), 100);
  Seconds(0.1);
  const engine::LoopList& list = *view.LoopListScrollView();
  // The equipped artifact comes first, and its background is drawn larger than that of its
  // neighbour.
  const auto* equipped = list.Shown(0)->Get<UIModule::ArtifactLoopItem>();
  EXPECT_TRUE(equipped->Data()->isEquip);
  EXPECT_GT(list.Shown(0)->Find("QualityBg")->LocalScale().x, list.Shown(1)->Find("QualityBg")->LocalScale().x);
}

// Ten summons cost 50 diamonds. With 49 the tap raises an event and takes nothing, even after the
// time a paid summon would need.
TEST_F(ArtifactScreens, TenSummonsArePaidAtTheirBrightest) {
  OpenView<UIModule::NewAllNewArtifactView>("NewAllNewArtifactView");
  Have(ResourcesId::Diamond, 49);
  Note(Events::JumpToPrimaryResBuy);
  Tap("ArtifactSummon/Summons/TenSummon");
  EXPECT_FALSE(raised.empty());
  Seconds(2.5);
  EXPECT_EQ(Left(ResourcesId::Diamond), 49);
  Have(ResourcesId::Diamond, 50);
  Tap("ArtifactSummon/Summons/TenSummon");
  Seconds(1);
  // Payment comes between 1 and 2.5 seconds after the tap. Until then the mask is held, and it
  // must be released once the diamonds are gone.
  EXPECT_EQ(Left(ResourcesId::Diamond), 50);
  EXPECT_TRUE(GameModule::MaskManager::Instance().IsHeld());
  Seconds(1.5);
  EXPECT_EQ(Left(ResourcesId::Diamond), 0);
  EXPECT_FALSE(GameModule::MaskManager::Instance().IsHeld());
  EXPECT_FALSE(Shows("NewPropLotteryPanel/Buttons/ConfirmBtn")) << "the results are still coming";
  // Skipping brings the confirm button forward, and confirming closes the results.
  Tap("NewPropLotteryPanel/Skip");
  Seconds(0.1);
  Tap("NewPropLotteryPanel/Buttons/ConfirmBtn");
  EXPECT_FALSE(Shows("NewPropLotteryPanel"));
}

TEST_F(ArtifactScreens, TheFirstSummonIsAGift) {
  EventManager::Instance().TriggerEvent(Events::TutorialArtifactSummon);
  props.freeSummon = true;
  OpenView<UIModule::NewAllNewArtifactView>("NewAllNewArtifactView");
  Tap("ArtifactSummon/Summons/FreeSummon");
  Seconds(2.5);
  // The gift has to contain artifact 3002. Its level may be higher than 1, hence no exact value.
  EXPECT_GE(props.GetPropData("3002")->level, 1);
  EXPECT_FALSE(props.freeSummon);
  EXPECT_FALSE(props.IsAdSummonReady());
  Tap("NewPropLotteryPanel/Skip");
  Seconds(0.6);
  // The ten summons give 10 experience; the limit is read from the table, so the check follows a
  // changed table.
  EXPECT_EQ(Text("SummonProgressBg/TxtSummonExp"), "10/" + std::to_string(Tables().summonInfoList[1].summonExp));
  EXPECT_FALSE(Shows("Buttons/BtnGemSummon"));
}

TEST_F(ArtifactScreens, WithoutAPictureAllGoesOn) {
  // GetInfo hands out a const row, so the cast is needed to point its icon at a file that doesn't
  // exist.
  auto& row = const_cast<DataModule::GlobalPropInfo&>(first->GetInfo());
  row.iconPath = "SpritesBundle/Dynamic/Nowhere.png";
  // Enough for both upgrades below, one in the fast panel and one in the details.
  Have(ResourcesId::Crystal, 10);
  Open(PanelPaths::NewPropFastPanel);
  EXPECT_NE(said.find("[NewPropFastPanel] Load artifact icon failed. infoId=3001"), std::string::npos) << said;
  Tap("Buttons/BtnUpgrade");
  EXPECT_EQ(first->level, 2);
  EXPECT_EQ(Text("EquipContent/ArtifactLevel"), "Lv.2");
  // The tap on the icon leads to the details panel, where upgrading goes on from level 2 to 3.
  Tap("EquipContent/ArtifactIConBG");
  Seconds(0.5);
  Tap("Bottom/Upgrade");
  EXPECT_EQ(Text("Content/ArtifactLevel"), "Lv.3");
}

TEST_F(ArtifactScreens, APackTellsWhatItHolds) {
  props.GetPropData("3005")->level = 2;
  props.GetPropData("3005")->count = "7";
  auto& cell = *engine::Layouts::Make("ImgIAPArtifactCardItem", canvas_)->Get<UIModule::ImgIAPArtifactCardItem>();
  // The text holds an id and an amount: 3005 and 3 give "+3". The progress shows the 7 copies
  // already owned, without the 3 in the pack.
  cell.Init("Prop:3005,3");
  EXPECT_EQ(Text("TxtNum"), "+3");
  EXPECT_EQ(Text("TxtProgress"), "7/20");
}

TEST_F(LegacyArtifactScreens, CopiesAndCrystalsMakeALevel) {
  first->level = 9;
  // The formulas must be in place before the price is asked. With x1 as the level 9 they give
  // 9*5+1 = 46 copies and 2*9 = 18 crystals.
  auto& row = kit::Tuned(first->GetInfo());
  row.upgradeRequireCount = "x1*5+1";
  row.upgradePrice = "2*x1";
  const auto [copies, crystals] = PropManager::LegacyPrice(*first);
  EXPECT_EQ(copies, 46);
  EXPECT_EQ(crystals, 18);
  // One short of both prices, so the first tap must leave the level at 9.
  first->count = "45";
  Have(ResourcesId::Crystal, 17);
  Open(PanelPaths::PropFastPanel);
  Tap("Buttons/BtnUpgrade");
  EXPECT_EQ(first->level, 9);
  first->count = "46";
  Have(ResourcesId::Crystal, 18);
  Tap("Buttons/BtnUpgrade");
  EXPECT_EQ(first->level, 10);
  EXPECT_EQ(first->Count() + Left(ResourcesId::Crystal), 0);
  // Without the flags, level 10 opens no trait, unlike in the first test above.
  EXPECT_TRUE(first->traitList.empty());
  EXPECT_FALSE(Shows("Buttons/BtnUpgrade"));
}

}  // namespace

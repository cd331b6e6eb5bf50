/*
 * Puts many of the game's small interface parts on one screen, filled with sample data, so that
 * they can be seen together. ShowWidgets loads the tables and a player, starts the managers the
 * widgets lean on, and builds a column over a background, row by row. Panels, flying texts and the
 * details of one reward come after it. Asynchronous work is started and not waited for, so the
 * caller has to let frames pass before everything is there.
 */
#include "game/devtools/WidgetSamples.h"

#include "engine/ui/Stack.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/devtools/SampleScenes.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/battle/UITextEffectManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PropDetailsManager.h"
#include "game/ui/framework/TMPPerspectiveText.h"
#include "game/ui/framework/widgets/AvatarItem.h"
#include "game/ui/framework/widgets/BFIAPEntryButton.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"
#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"

namespace GameModule {

using engine::SceneObject;

namespace {

SceneObject* Row(SceneObject* parent) {
  return engine::Layouts::MakeElement("row", "Row", parent);
}

// The layout of the present art variant.
SceneObject* Make(const std::string& name, SceneObject* parent) {
  // Takes the layout with "New" before its name if the new art is on and such a layout exists, for
  // instance "NewRewardItemUI"; otherwise the plain name is used, so a widget without new art
  // still appears.
  const bool newArt = SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest();
  return engine::Layouts::Make(newArt && engine::Layouts::Has("New" + name) ? "New" + name : name, parent);
}

// Makes one row from a list such as "1004:5;1013:2", with a cell for each entry of the resulting
// reward list. The flags are set by prepare before UpdateInfo fills the cell, and the box state
// comes after it. As prepare is a plain function pointer, the lambdas passed to it cannot capture
// anything.
void AddRewards(SceneObject* column, std::string_view rewards, void (*prepare)(UIModule::RewardItemUI&),
                UIModule::RewardItemUI::BoxAnimState state = {}) {
  SceneObject* row = Row(column);
  for (const auto& entry : RewardManager::Instance().GetRewardConfig(rewards, {}).RewardAssetList) {
    auto* cell = Make("RewardItemUI", row)->Get<UIModule::RewardItemUI>();
    prepare(*cell);
    cell->UpdateInfo(entry);
    cell->SetBoxAnimState(state);
  }
}

}  // namespace

engine::Result<> ShowWidgets() {
  // Must come first: what follows reads the tables and the player's data. It is also the one step
  // whose failure is reported.
  if (auto loaded = SampleScenes::LoadPlayer(); !loaded) return loaded;
  Pipwork::BadgeManager::Instance().Init().Forget();
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::Primary_FreeCoin, 3);
  UIFramework::UIManager::Instance().Init().Forget();
  UIModule::PropDetailsManager::Instance().Init().Forget();
  UserResourcesManager::Instance().ShowUserResourcesPanel().Forget();

  SceneObject* screen = SceneObject::Create("Widgets");
  UIFramework::UIManager::InitToCanvas(*screen, 0);
  SceneObject* ground = engine::Layouts::MakeElement("picture", "Ground", screen);
  // Anchored to opposite corners with no size added, the picture covers the whole screen.
  ground->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {}});
  ground->Get<engine::Image>()->SetPicture("back/season/1");
  SceneObject* column = engine::Layouts::MakeElement("column", "Column", screen);
  column->Get<engine::Stack>()->SetGap(72);
  // With these anchors the size is a difference: 40 narrower and 180 less high than the screen.
  // The shift of 90 is half of 180, so the free strip lies at one end instead of being split
  // between both.
  column->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .position = {0, -90}, .size = {-40, -180}});

  using Cell = UIModule::RewardItemUI;
  // The three rows differ in one flag each: the name, the progress of cards, and the art of cards,
  // the last with its boxes already claimed.
  AddRewards(column, "20005:1200;20006:50;20018:12345;20011:15;4002:1", [](Cell& cell) { cell.showPropName = true; });
  AddRewards(column, "1004:5;1013:2;3002:1;5003:1;7002:1", [](Cell& cell) { cell.cardShowProgress = true; });
  AddRewards(
      column, "1004:5;1013:2;6003:1;20008:300;4004:1", [](Cell& cell) { cell.cardRewardUseCardArt = true; },
      Cell::BoxAnimState::Claimed);

  SceneObject* avatars = Row(column);
  bool enemy = false;
  for (const char* card : {"1004", "1003", "1013", "1026"}) {
    // The flag flips after each card, so 1004 and 1013 are shown as the player's and 1003 and 1026
    // as the enemy's.
    Make("AvatarItem", avatars)->Get<UIModule::AvatarItem>()->InitAvatarItem(card, enemy);
    enemy = !enemy;
  }
  Make("RewardItemUIScrollView", column)
      ->Get<UIModule::RewardItemUIScrollView>()
      ->Show({"20005:1000;20006:50;1004:10;4003:1;20008:90"})
      .Forget();

  engine::Layouts::Make("TabGroup", column);
  SceneObject* small = Row(column);
  engine::Layouts::Make("BFIAPEntryButton", small)
      ->Get<UIModule::BFIAPEntryButton>()
      ->Init("com.tovrin.brackenfall.elitepack", {});
  // Two of the same widget side by side: this one at 0.8 and with the animation for 1004, the next
  // in its state for the maximum.
  auto* progress = engine::Layouts::Make("SpawnTimeProgressUI", small)->Get<UIModule::SpawnTimeProgressUI>();
  progress->Init(column, 0);
  progress->UpdateInfo({0.8f});
  progress->ImgDoShowAni("1004");
  engine::Layouts::Make("SpawnTimeProgressUI", small)->Get<UIModule::SpawnTimeProgressUI>()->SetMaxActive(true);
  SceneObject* leaning = engine::Layouts::MakeElement("title", "Title", column);
  leaning->Add<UIModule::TMPPerspectiveText>();
  leaning->Get<engine::Label>()->SetTerm("CongratulationsGet");
  // The panel is handed a pointer into the loaded tables, not a list of its own, and the call is
  // not waited for, so the tables must stay loaded.
  UIFramework::UIManager::Instance()
      .ShowPanel(StrConstants::PanelPaths::SubMetaEntryButtonsPanel,
                 {&DataModule::DataManager::GlobalInfo->subMetaModuleInfos})
      .Forget();
  // Gone within a second.
  auto& texts = UIModule::UITextEffectManager::Instance();
  texts.Init().Forget();
  texts.ShowTextEffect("<color=#FFFF00>+15</color>", {-200, -900, 0}, UIModule::TextEffImgType::Coin, 1,
                       UIModule::PositionType::UIPosition);
  texts.ShowTextEffect("-120", {120, -900, 0}, UIModule::TextEffImgType::Hp, 1.5f, UIModule::PositionType::UIPosition);
  // Index 7 needs at least eight cells. The rows above name five rewards each, so, counted as they
  // were built, it is the third of the second row, 3002. Shortening those lists can leave the
  // index without a cell. Its data was set by UpdateInfo in AddRewards.
  const auto cells = column->AllBelow<Cell>();
  UIModule::PropDetailsManager::Instance().ShowDetails(&cells[7]->Object(), cells[7]->CurrentData()->Info);
  // Success means that everything was started, not that the panels and texts have already
  // appeared.
  return {};
}

}  // namespace GameModule

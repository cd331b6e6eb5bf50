/*
 * Shows the view that fits a city tile's event and sends the player's answer out as events. Show
 * picks the view from its arguments and fills it; the answering buttons all end in Close, which
 * shrinks and hides the panel and then runs the function it was given. They share answered_ as a
 * lock: Show opens it, and the first Close shuts it. Run and the building buttons send their event
 * before Close, so they test the lock themselves, while Fight and Sure leave that to Close.
 */
#include "game/ui/city/MainCityEventPanel.h"

#include "engine/base/Format.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/data/DataManager.h"
#include "game/data/records/UserTileData.h"
#include "game/data/tables/GlobalMainCityAssetsInfo.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, MainCityEventPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::HomelLandCtrlNew;
using StrConstants::LocTermKeys;
using StrConstants::Other;

// Arguments go by position: 0 is the kind of event, 1 the enemy's configuration or the family, 2
// whether the battle is won, 3 the text by which TileReward finds the rewards. The type of 1
// depends on 0, so it is read only for the view that needs it.
engine::Task<> MainCityEventPanel::Show(PanelArgs args) {
  const std::string event(args.Text(0));
  const bool isBattleWin = args.Get<bool>(2);
  ObjectGrassPanel()->SetActive(event == Other::MainCity_EventType_Grass);
  ObjectEnemyPanel()->SetActive(event == Other::MainCity_EventType_Enemy && !isBattleWin);
  ObjectEnemyWinPanel()->SetActive(event == Other::MainCity_EventType_Enemy && isBattleWin);
  ObjectFamilyPanel()->SetActive(event == Other::MainCity_EventType_Family);
  // The active states set above decide what is filled, so these lines must come after them.
  if (ObjectGrassPanel()->ActiveSelf()) UpdateBuilding();
  if (ObjectEnemyPanel()->ActiveSelf()) ShowEnemy(args);
  if (ObjectFamilyPanel()->ActiveSelf()) ShowFamily(args);
  answered_ = false;
  // A scale tween left from an earlier opening or closing has to go first, or two tweens would
  // pull at the same centre.
  engine::Tween::KillTarget(ObjectCenter());
  ObjectCenter()->SetLocalScale(0);
  engine::ScaleTo(ObjectCenter(), 1, 0.2f).SetEase(engine::Ease::OutBack);
  co_await MainCityEventPanelComponents::Show(std::move(args));
  // The pulse has no end, so an old one is killed and the scale put back to 1 before the next
  // starts. Begun at a leftover 1.1, the button would swing between 1.1 and 1.2 instead of 1 and
  // 1.2.
  pulse_.Kill();
  ObjectFight()->SetLocalScale(1);
  pulse_ = engine::ScaleTo(ObjectFight(), 1.2f, 1);
  pulse_.SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void MainCityEventPanel::ShowEnemy(const PanelArgs& args) {
  // Kept beyond this call, because the info and fight buttons need the deck later.
  enemyConfig = args.Get<std::shared_ptr<DataModule::EnemyBattleDataCofig>>(1);
  const auto rewards = HomelLandCtrlNew::TileReward(args.Text(3)).RewardAssetList;
  RewardItemUINewRewardItemUI1()->UpdateInfo(rewards[0]);
  RewardItemUINewRewardItemUI2()->UpdateInfo(rewards[1]);
}

void MainCityEventPanel::ShowFamily(const PanelArgs& args) {
  const auto family = args.Get<std::shared_ptr<DataModule::UserFamilyData>>(1);
  if (!family) return;
  // The family's name is itself a key: it is translated first, then put into the translated
  // sentence.
  LabelFamilyContentText()->SetText(
      GetLocalization(LocTermKeys::MainCityPanel_FindFamily, GetLocalization(family->name)));
  LabelPopulation()->SetText(family->population);
}

void MainCityEventPanel::Hide() {
  pulse_.Kill();
  MainCityEventPanelComponents::Hide();
}

void MainCityEventPanel::OnButtonExtendEnemyInfoClicked() {
  MainCityEventPanelComponents::OnButtonExtendEnemyInfoClicked();
  // A look at the deck is no answer, so the lock stays open; once an answer is given the panel is
  // closing and nothing more may open from it.
  if (!enemyConfig || answered_) return;
  OpenScreen(PathInArt(PanelPaths::CardDeckChangePanel, PanelPaths::NewCardDeckChangePanel),
             {enemyConfig->GetCardList(), true, enemyConfig->cardTalentUnLockDic2, enemyConfig->cardTalentProfileV3});
}

void MainCityEventPanel::OnButtonExtendFightClicked() {
  MainCityEventPanelComponents::OnButtonExtendFightClicked();
  // The close view ends before a battle begins.
  Close([this] {
    EventManager::Instance().TriggerEvent(Events::TileEventEnd);
    // Listeners hear that the tile's event is over before they hear of the battle. Without a
    // configuration the deck is an empty one of the same type.
    EventManager::Instance().TriggerEvent(
        Events::ChooseBattle, enemyConfig ? enemyConfig->GetCardList() : decltype(enemyConfig->GetCardList()){});
  }).Forget();
}

void MainCityEventPanel::OnButtonExtendRunClicked() {
  MainCityEventPanelComponents::OnButtonExtendRunClicked();
  // ChooseRun goes out before Close could stop a second tap, so the lock is tested here.
  if (answered_) return;
  EventManager::Instance().TriggerEvent(Events::ChooseRun);
  Close([] { EventManager::Instance().TriggerEvent(Events::TileEventEnd); }).Forget();
}

// Nothing is chosen here, so only the end of the event is told.
void MainCityEventPanel::OnButtonExtendSureClicked() {
  MainCityEventPanelComponents::OnButtonExtendSureClicked();
  Close([] { EventManager::Instance().TriggerEvent(Events::TileEventEnd); }).Forget();
}

engine::Task<> MainCityEventPanel::Close(std::function<void()> then) {
  // The exchange reads and shuts the lock in one step. A second call ends here, and its function
  // is never run.
  if (std::exchange(answered_, true)) co_return;
  co_await engine::ScaleTo(ObjectCenter(), 0, 0.2f).SetEase(engine::Ease::InBack);
  Hide();
  if (then) then();
}

// --- Land that waits for a building

void MainCityEventPanel::UpdateBuilding() {
  // Ties each building's id to the widgets that show it; a further building needs a row here and a
  // click handler of its own.
  const struct {
    std::string_view building;
    engine::Image* icon;
    engine::Label *name, *gain;
  } choices[] = {
      {Other::MainCity_BuildHp1, ImageHpBuilding1Icon(), LabelHpBuilding1Des(), LabelHpBuilding1Text()},
      {Other::MainCity_BuildHp2, ImageHpBuilding2Icon(), LabelHpBuilding2Des(), LabelHpBuilding2Text()},
      {Other::MainCity_BuildAtk1, ImageAtkBuilding1Icon(), LabelAtkBuilding1Des(), LabelAtkBuilding1Text()},
      {Other::MainCity_BuildAtk2, ImageAtkBuilding2Icon(), LabelAtkBuilding2Des(), LabelAtkBuilding2Text()},
  };
  for (const auto& choice : choices) {
    const auto& row = DataManager::GlobalInfo->metaModelAssets.Get(choice.building);
    const auto* talent = HomelLandCtrlNew::TalentOfBuilding(choice.building);
    ShowPicture(choice.icon, row.iconPath).Forget();
    choice.name->SetText(GetLocalization(row.nameKey));
    // A building without a talent shows a gain of 0.
    choice.gain->SetText(engine::Format(Other::AddNum, talent ? talent->talentNum : 0));
  }
}

// The building is seen before the close view ends, which is the city's part.
void MainCityEventPanel::Build(std::string_view building) {
  if (answered_) return;
  const auto* talent = HomelLandCtrlNew::TalentOfBuilding(building);
  // Sent while the panel still shows, and so before Close shuts the lock; the test above keeps a
  // second tap from choosing twice.
  EventManager::Instance().TriggerEvent(
      Events::ChooseBuilding, std::vector<std::string>{std::string(building), talent ? talent->buildType : ""});
  // The empty function is allowed: Close tests it before the call.
  Close({}).Forget();
}

// The four building handlers differ only in the id they hand to Build. It has to match the id that
// UpdateBuilding drew for the same button, or the player gets another building than the one he
// tapped.
void MainCityEventPanel::OnButtonExtendHpBuilding1Clicked() {
  MainCityEventPanelComponents::OnButtonExtendHpBuilding1Clicked();
  Build(Other::MainCity_BuildHp1);
}
void MainCityEventPanel::OnButtonExtendHpBuilding2Clicked() {
  MainCityEventPanelComponents::OnButtonExtendHpBuilding2Clicked();
  Build(Other::MainCity_BuildHp2);
}
void MainCityEventPanel::OnButtonExtendAtkBuilding1Clicked() {
  MainCityEventPanelComponents::OnButtonExtendAtkBuilding1Clicked();
  Build(Other::MainCity_BuildAtk1);
}
void MainCityEventPanel::OnButtonExtendAtkBuilding2Clicked() {
  MainCityEventPanelComponents::OnButtonExtendAtkBuilding2Clicked();
  Build(Other::MainCity_BuildAtk2);
}

}  // namespace UIModule

#include "game/ui/city/MainCityEventPanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, MainCityEventPanel);

namespace UIModule {

engine::Task<> MainCityEventPanel::Show(PanelArgs args) {
  enemyConfig = args.Get<std::shared_ptr<DataModule::EnemyBattleDataCofig>>(1);
  const bool isBattleWin = args.Get<bool>(2);
  ObjectEnemyPanel()->SetActive(!isBattleWin);
  ObjectEnemyWinPanel()->SetActive(isBattleWin);
  const auto rewards = GameModule::HomelLandCtrlNew::TileReward(args.Text(3)).RewardAssetList;
  RewardItemUINewRewardItemUI1()->UpdateInfo(rewards[0]);
  RewardItemUINewRewardItemUI2()->UpdateInfo(rewards[1]);
  answered_ = false;
  engine::Tween::KillTarget(ObjectCenter());
  ObjectCenter()->SetLocalScale(0);
  engine::ScaleTo(ObjectCenter(), 1, 0.2f).SetEase(engine::Ease::OutBack);
  co_await MainCityEventPanelComponents::Show(std::move(args));
  pulse_.Kill();
  ObjectFight()->SetLocalScale(1);
  pulse_ = engine::ScaleTo(ObjectFight(), 1.2f, 1);
  pulse_.SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void MainCityEventPanel::Hide() {
  pulse_.Kill();
  MainCityEventPanelComponents::Hide();
}

void MainCityEventPanel::OnButtonExtendEnemyInfoClicked() {
  MainCityEventPanelComponents::OnButtonExtendEnemyInfoClicked();
  if (!enemyConfig || answered_) return;
  OpenScreen(PathInArt(PanelPaths::CardDeckChangePanel, PanelPaths::NewCardDeckChangePanel),
             {enemyConfig->GetCardList(), true, enemyConfig->cardTalentUnLockDic2, enemyConfig->cardTalentProfileV3});
}

void MainCityEventPanel::OnButtonExtendFightClicked() {
  MainCityEventPanelComponents::OnButtonExtendFightClicked();
  if (!std::exchange(answered_, true)) Close(true).Forget();
}

void MainCityEventPanel::OnButtonExtendRunClicked() {
  MainCityEventPanelComponents::OnButtonExtendRunClicked();
  if (std::exchange(answered_, true)) return;
  EventManager::Instance().TriggerEvent(Events::ChooseRun);
  Close(false).Forget();
}

// The close view ends before a battle begins.
engine::Task<> MainCityEventPanel::Close(bool fight) {
  co_await engine::ScaleTo(ObjectCenter(), 0, 0.2f).SetEase(engine::Ease::InBack);
  Hide();
  EventManager::Instance().TriggerEvent(Events::TileEventEnd);
  if (fight) {
    EventManager::Instance().TriggerEvent(
        Events::ChooseBattle, enemyConfig ? enemyConfig->GetCardList() : decltype(enemyConfig->GetCardList()){});
  }
}

}  // namespace UIModule

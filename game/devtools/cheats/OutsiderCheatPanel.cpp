/*
 * Turns the panel's buttons into developer actions. Each handler first lets the base class handle
 * the tap; coins, victory and defeat then run an action by its name, while the artifact is reached
 * through the open battle screen.
 */
#include "game/devtools/cheats/OutsiderCheatPanel.h"

#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/GamePanelManager.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/ui/battle/GamePanel.h"
#include "game/ui/battle/SkillItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, OutsiderCheatPanel);

namespace UIModule {

using GameModule::DeveloperActions;

// The same button folds and unfolds, as it flips whatever state the background is in.
void OutsiderCheatPanel::OnButtonExtendbtnCloseClicked() {
  OutsiderCheatPanelComponents::OnButtonExtendbtnCloseClicked();
  ObjectBG()->SetActive(!ObjectBG()->ActiveSelf());
}
void OutsiderCheatPanel::OnButtonExtendBtnAddCoinClicked() {
  OutsiderCheatPanelComponents::OnButtonExtendBtnAddCoinClicked();
  DeveloperActions::Run("Add Coin +5000");
}
void OutsiderCheatPanel::OnButtonExtendBtnWinClicked() {
  OutsiderCheatPanelComponents::OnButtonExtendBtnWinClicked();
  DeveloperActions::Run("BattleWin");
}
void OutsiderCheatPanel::OnButtonExtendBtnLoseClicked() {
  OutsiderCheatPanelComponents::OnButtonExtendBtnLoseClicked();
  DeveloperActions::Run("BattleFail");
}
// Without a current game panel on show, or if that is no GamePanel or has no SkillItem, the tap
// ends before anything is changed.
void OutsiderCheatPanel::OnButtonExtendBtnAddPropClicked() {
  OutsiderCheatPanelComponents::OnButtonExtendBtnAddPropClicked();
  engine::Ref<UIFramework::UIPanel> battle;
  if (!UIManager::Instance().IsPanelShowing(GameModule::GamePanelManager::CurrentGamePanelPath(), &battle)) return;
  auto* screen = dynamic_cast<GamePanel*>(battle.Get());
  SkillItem* artifact = screen ? screen->ObjectSkillItem()->Get<SkillItem>() : nullptr;
  if (!artifact) return;
  GameModule::BattleOrders::Bend();
  artifact->CheatAddPropUseCount(1);
}

}  // namespace UIModule

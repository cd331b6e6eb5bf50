/*
 * Builds the developers' panel from lists of captions and keeps a text of the present state up to
 * date. A press on a button hands its caption to DeveloperActions::Run, while a switch calls the
 * functions in its Toggle. Opening and closing go round through DeveloperTools, which answers with
 * the "ShowCheat" message that InvokeMethod handles. The main panel and the floating button are
 * switched separately, and the state text is renewed while the main panel is active.
 */
#include "game/devtools/cheats/CheatPanel.h"

#include "engine/base/Clock.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/devtools/cheats/DeveloperTools.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, CheatPanel);

namespace UIModule {

using GameModule::CheatManager;
using GameModule::DeveloperTools;

// The captions double as keys: Run looks them up letter by letter in DeveloperActions::All, so odd
// spellings such as "UnlcokAllCardAndAddCount" must change in both places, or the button merely
// logs an error.
void CheatPanel::OnCreated() {
  constexpr const char* kRes[] = {"GetBox",
                                  "GetCrystal +1000",
                                  "GetCoin +20000",
                                  "GetAbilityStone +20000",
                                  "GetDiamond +2000",
                                  "GetWood +2000",
                                  "GetTrophy +20",
                                  "GetTrophy +50",
                                  "GetTrophy +500",
                                  "GetExp +20",
                                  "AddPlayerWonCount +5",
                                  "WeeClashPVPNum +50",
                                  "WeeClashPrePVPNum +50",
                                  "WeeklyCScore +30",
                                  "GetHalfExpression"};
  constexpr const char* kTools[] = {"GameSpeed+1",
                                    "GoldCardTest",
                                    "GameSpeed-1",
                                    "AddOffsetHours",
                                    "AddOffsetDay",
                                    "ReduceOffsetHours",
                                    "ReduceOffsetDay",
                                    "ClearOffsetHours",
                                    "ResetZeroTime",
                                    "RefreshDailyShop",
                                    "Show All AB",
                                    "Show Interstitial Debug Info",
                                    "NoWatchAd",
                                    "LineArenaUnLockNext",
                                    "UnLockAllProp",
                                    "AllPropAdd500Count",
                                    "PropNoCd",
                                    "NewMainCity level +20",
                                    "AddSummonExp",
                                    "Clean Server Data",
                                    "Logout",
                                    "UnlcokAllCardAndAddCount",
                                    "Talent2.0Cheat",
                                    "PolyMap_ChangeMap",
                                    "ShowAllCutDownInfo",
                                    "ShowUserLableDebug",
                                    "AddWinMatchCount",
                                    "AddTaskActivity",
                                    "AddDailySeasonPassScore +50",
                                    "Login Game Center",
                                    "Test AppOpen Event"};
  // ShowCheatBtn starts as on, whatever the floating button's state. Its change goes out as an
  // event, which the listener below picks up; the other switches read and set their state
  // directly.
  static const Toggle kToggles[] = {
      {"ShowCheatBtn", "ShowCheatBtn", [] { return true; },
       [](bool on) { EventManager::Instance().TriggerEvent("OnCouncilCheatPanelTogShowCheatValueChanged", on); }},
      {"Log", "Log", DeveloperTools::ShowDebuging,
       [](bool on) { on ? DeveloperTools::OpenDebug() : DeveloperTools::CloseDebug(); }},
      {"EnemyArtifact On", "EnemyArtifact Off", [] { return CheatManager::Instance().ShowEnemyArtifact(); },
       [](bool on) { CheatManager::Instance().SetShowEnemyArtifact(on); }},
      {"High-Pressure-Scene On", "High-Pressure-Scene Off", CheatManager::HighPressureSceneEnabled,
       [](bool on) { CheatManager::Instance().SetHighPressureScene(on); }},
      {"Configured-Cards-Test-Scene On", "Configured-Cards-Test-Scene Off",
       CheatManager::ConfiguredCardsTestSceneEnabled,
       [](bool on) { CheatManager::Instance().SetConfiguredCardsTestScene(on); }}};
  // A group is made by the first caption that asks for it, so Res exists before Tools.
  for (const char* caption : kRes) NewCheatButton("Res", caption);
  for (const Toggle& toggle : kToggles) NewCheatToggle("Tools", toggle);
  for (const char* caption : kTools) NewCheatButton("Tools", caption);
  // Switching it off leaves the main panel open without its floating button; closing the list then
  // hides the whole panel.
  EventManager::Instance().StartListening("OnCouncilCheatPanelTogShowCheatValueChanged", this, [this](bool on) {
    if (on && !IsShowing()) Show({}).Forget();
    ObjectCheatBtn()->SetActive(on);
  });
}

CheatPanel_ButtonsComponents& CheatPanel::Group(const std::string& key) {
  // A new key gives a null pointer here, and the reference writes the made group back into the
  // map, so that the second call for "Tools" finds it.
  CheatPanel_ButtonsComponents*& group = btns_[key];
  if (!group) {
    engine::SceneObject* made = engine::Layouts::Make("CheatPanel_Buttons", ObjectContent_Btns());
    group = made->Get<CheatPanel_ButtonsComponents>();
    group->LabelText()->SetText(key);
    // The two templates stay inactive and serve as patterns, which is why a copy has to be
    // activated after it is made.
    group->ObjectButtonPrefab()->SetActive(false);
    group->ObjectTogglePrefab()->SetActive(false);
  }
  return *group;
}

void CheatPanel::NewCheatButton(const std::string& group, std::string_view caption) {
  engine::SceneObject* button = engine::Layouts::MakeAnother(*Group(group).ObjectButtonPrefab());
  button->SetActive(true);
  button->Find("Caption")->Get<engine::Label>()->SetText(std::string(caption));
  // The caption is copied into a string of its own, because the handler runs long after the view
  // was passed.
  button->Get<UIAnim::ButtonExtend>()->OnClick().Add(
      this, [name = std::string(caption)] { GameModule::DeveloperActions::Run(name); });
}

void CheatPanel::NewCheatToggle(const std::string& group, const Toggle& toggle) {
  engine::SceneObject* row = engine::Layouts::MakeAnother(*Group(group).ObjectTogglePrefab());
  row->SetActive(true);
  auto* caption = row->Find("Label")->Get<engine::Label>();
  auto* knob = row->Find("Switch")->Get<engine::Toggle>();
  const auto show = [caption, toggle](bool on) { caption->SetText(on ? toggle.whenOn : toggle.whenOff); };
  // The handler is added after the first state is set, so building the row doesn't call change.
  // For Log that call would open the debug log or close it.
  knob->SetOnSilently(toggle.state());
  show(knob->On());
  knob->OnChange().Add(this, [show, toggle](bool on) {
    toggle.change(on);
    show(on);
  });
}

void CheatPanel::InvokeMethod(std::string_view methodName, const PanelArgs& args) {
  if (methodName != "ShowCheat" || !args.Has<bool>(0)) return;
  const bool shows = args.Get<bool>(0);
  ObjectMainPanel()->SetActive(shows);
  // With false the floating button keeps its state, so a closed list can leave it on the screen as
  // the way back.
  if (shows) ObjectCheatBtn()->SetActive(true);
}

void CheatPanel::OnButtonExtendCheatBtnClicked() {
  CheatPanelComponents::OnButtonExtendCheatBtnClicked();
  // Passes the check of OpenCheating first, then comes back to this panel as ShowCheat with true.
  DeveloperTools::OpenCheat().Forget();
}

void CheatPanel::OnButtonExtendCloseBtnClicked() {
  CheatPanelComponents::OnButtonExtendCloseBtnClicked();
  DeveloperTools::HidePanel().Forget();
  // Without the floating button nothing would be left to press, so the panel itself hides as well.
  if (!ObjectCheatBtn()->ActiveSelf()) Hide();
}

void CheatPanel::OnTick() {
  constexpr float kInterval = 0.1f;
  if (!ObjectMainPanel()->ActiveSelf()) return;
  refreshTimer_ += engine::Clock::DeltaTime();
  // Gathers frame times until they pass 0.1: with frames of 0.04 the third one refreshes at 0.12,
  // and the surplus is dropped as the timer starts from 0.
  if (refreshTimer_ <= kInterval) return;
  refreshTimer_ = 0;
  ShowState();
}

void CheatPanel::ShowState() {
  const auto flag = [](bool on) { return on ? "True" : "False"; };
  const auto& time = TimeModule::TimeManager::Instance();
  const auto& account = SDKModule::CloudSaveManager::Instance();
  // The timer may be missing, in which case the last line ends empty; the user id is likewise
  // blank without a login.
  const auto midnight = time.GetTimer("TimeToZeroKey");
  const std::string info =
      engine::Format("Game Speed = {0}\ngoldCardTest = {1}\nTestOffsetHours = {2}\nCurrent Time = {3}\n",
                     engine::Clock::TimeScale(), flag(GameModule::CoreGameManager::goldCardTest), time.offsetHours(),
                     time.GetNetworkTime(false).ToString("M/d/yyyy HH:mm:ss")) +
      engine::Format("PropNoCd = {0}\nHigh-Pressure-Scene = {1}\nConfigured-Cards-Test-Scene = {2}\n",
                     flag(CheatManager::propNoCd), flag(CheatManager::HighPressureSceneEnabled()),
                     flag(CheatManager::ConfiguredCardsTestSceneEnabled())) +
      engine::Format("ZandorID = {0}\nuserid = {1}\nPoloMap = {2}\ntime to zero target = {3}",
                     account.GetUserZandorId(), account.IsLoggedIn() ? account.GetUserId() : "",
                     CheatManager::polygonMapId, midnight ? midnight->TargetEndTime.ToString("M/d/yy") : "");
  // The time is shown in whole seconds, so several refreshes in a row can give the same text and
  // leave the label alone.
  if (info != LabelShowInfoText()->GetText()) LabelShowInfoText()->SetText(info);
}

}  // namespace UIModule

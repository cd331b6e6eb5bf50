/*
 * Runs the settings screen: language, sign-in state, player ID, privacy, feedback, account
 * deletion and the cheat entry. Show waits for the base class and then draws the account's state,
 * which UpdateLoginBtn and UpdatePlayerID read afresh from the managers instead of keeping a copy
 * here. Sign-in and deletion run as tasks that hold a mask while they wait and report failure with
 * a tip.
 */
#include "game/ui/lobby/SettingsPanel.h"

#include "engine/base/Log.h"
#include "engine/task/Completion.h"
#include "engine/text/Localisation.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/config/AppRestartTool.h"
#include "game/data/config/GameConfigManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SettingsPanel);

namespace UIModule {

using GameModule::MaskManager;
using SDKModule::CloudSaveManager;
using StrConstants::LocTermKeys;
using StrConstants::MaskPanelKeys;

void SettingsPanel::OnCreated() {
  SetTweenRoot(ObjectPopUp());
  // Both cheat listeners only switch objects on or off; the password itself is handled when the
  // done button is tapped.
  EventManager::Instance().StartListening(Events::ShowCheatPassword, this, [this] {
    ObjectCheatRect()->SetActive(true);
    ToolModule::DebugExtend::Log("显示输入密码");
  });
  EventManager::Instance().StartListening("OnCouncilCheatPanelTogShowCheatValueChanged", this,
                                          [this](bool shows) { ObjectBtnCheat()->SetActive(shows); });
  CloudSaveManager::Instance().OnLoginStatusChanged.Add(this, [this](bool) { UpdateLoginBtn(); });
}

engine::Task<> SettingsPanel::Show(PanelArgs args) {
  co_await SettingsPanelComponents::Show(std::move(args));
  ObjectLoginBtns()->SetActive(CloudSaveManager::CanSignIn());
  UpdateLoginBtn();
  UpdatePlayerID();
}

void SettingsPanel::OnLanguageDropdownLanguageValueChanged(int index) {
  SettingsPanelComponents::OnLanguageDropdownLanguageValueChanged(index);
  engine::Log::Info("设置语言：" + std::to_string(index));
  engine::Localisation& words = engine::Localisation::Shared();
  // The name is copied because it is needed again for the event after the switch. An index outside
  // the list makes at() throw, and so does a negative one, which becomes huge in the cast.
  const std::string language = words.Languages().at(static_cast<std::size_t>(index)).name;
  words.SetCurrent(language);
  // The player ID is a finished text with the ID put into it, so it has to be built again in the
  // new language. The event goes out last, when the new language is already the current one.
  UpdateLoginBtn();
  UpdatePlayerID();
  EventManager::Instance().TriggerEvent(Events::OnLanguageChanged, language);
}

void SettingsPanel::UpdateLoginBtn() {
  const auto* backend = Zandor::Nakama::Managers::NakamaManager::Instance();
  // With no backend yet, the player counts as not linked and can still tap the button.
  const bool linked = backend && backend->IsLoggedIn();
  LabelLoginBtnText_Google()->SetTerm(linked ? LocTermKeys::Connected : LocTermKeys::SignInWithGoogle);
  ButtonExtendLoginBtn_Google()->SetInteractable(!linked);
}

void SettingsPanel::UpdatePlayerID() {
  const CloudSaveManager& account = CloudSaveManager::Instance();
  ObjectPlayerIDText()->SetActive(account.IsLoggedIn());
  if (account.IsLoggedIn()) {
    LabelPlayerIDText()->SetText(GetLocalization(LocTermKeys::PlayerID, account.GetUserZandorId()));
  }
}

void SettingsPanel::OnButtonExtendPrivacyBtnClicked() {
  SettingsPanelComponents::OnButtonExtendPrivacyBtnClicked();
  SDKModule::BFSDKManager::Instance().ShowGDPRSettings();
}

void SettingsPanel::OnButtonExtendPlayerFeedbackBtnClicked() {
  SettingsPanelComponents::OnButtonExtendPlayerFeedbackBtnClicked();
  OpenScreen(PathInArt(PanelPaths::PlayerFeedbackPanel, PanelPaths::NewPlayerFeedbackPanel));
}

void SettingsPanel::OnGoogleClicked() {
  SettingsPanelComponents::OnGoogleClicked();
  Once([this] { return SignIn(); });
}

// Success is judged by IsLoggedIn at the end and not by the lack of an exception, so a sign-in
// that ends quietly without a login gets the tip too. The mask lives only inside the try block and
// is gone before the tip appears.
engine::Task<> SettingsPanel::SignIn() {
  CloudSaveManager::Instance().HideLoginRedDot();
  try {
    const MaskManager::Hold mask(MaskPanelKeys::Login, true);
    co_await CloudSaveManager::Instance().AutoLogIn();
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("The sign-in failed: ") + error.what());
  }
  if (!CloudSaveManager::Instance().IsLoggedIn()) TipManager::ShowTip(GetLocalization(LocTermKeys::LoginFailed));
}

void SettingsPanel::OnButtonExtendDeleteAccountClicked() {
  SettingsPanelComponents::OnButtonExtendDeleteAccountClicked();
  GameModule::GameManager::Instance().ShowConfirmPanel(GetLocalization(LocTermKeys::SettingsPanel_DeleteAccount),
                                                       GetLocalization(LocTermKeys::SettingsPanel_DeleteAccountConfirm),
                                                       GetLocalization(LocTermKeys::Common_Confirm), true,
                                                       &SettingsPanel::DeleteAccount, true);
}

// Turns the two callbacks into one answer to wait for: an empty text stands for success and
// restarts the app, any other is the error shown in the tip. The mask is a local of the task, so
// it covers the whole wait.
static engine::Task<> DeleteNow() {
  engine::Completion<std::string> answer;
  CloudSaveManager::Instance().DeleteAccount([answer]() mutable { answer.Set(std::string()); },
                                             [answer](const std::string& error) mutable { answer.Set(error); });
  const MaskManager::Hold mask(MaskPanelKeys::DefaultMaskKey, true);
  const std::string error = co_await answer;
  if (error.empty()) co_return ToolModule::AppRestartTool::RestartApp();
  TipManager::ShowTip(GetLocalization("Settings_DeleteFailed", error));
}

// A refusal ends here. The dialog doesn't wait for the deletion, so the task is let go and reports
// its own outcome.
void SettingsPanel::DeleteAccount(bool confirmed) {
  if (confirmed) DeleteNow().Forget();
}

void SettingsPanel::OnButtonExtendCheatDoneBtnClicked() {
  SettingsPanelComponents::OnButtonExtendCheatDoneBtnClicked();
  const auto* settings = GameConfigModule::GameConfigManager::GameGlobalConfig();
  const std::string& typed = InputFieldCheatPasswordInput()->GetText();
  // Nothing happens without a config or with an empty field. Otherwise the configured code and the
  // typed text are both handed on; they are not compared here.
  if (settings && !typed.empty()) GameModule::CheatManager::Instance().OpenCheat(settings->developerAccessCode, typed);
}

}  // namespace UIModule

/*
 * Declares the settings screen, whose handlers first call the base class and then act, with
 * private helpers that redraw the account's state.
 */
#pragma once

#include "game/ui/bindings/SettingsPanelComponents.h"

namespace UIModule {

// Sounds, language, the account, and the way to the developers.
class SettingsPanel : public SettingsPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;
  void OnLanguageDropdownLanguageValueChanged(int index) override;
  void OnButtonExtendPrivacyBtnClicked() override;
  void OnButtonExtendPlayerFeedbackBtnClicked() override;
  void OnGoogleClicked() override;
  void OnButtonExtendDeleteAccountClicked() override;
  void OnButtonExtendCheatDoneBtnClicked() override;

 private:
  engine::Task<> SignIn();
  void UpdateLoginBtn();
  void UpdatePlayerID();
  // Static, so the dialog's answer needs no living panel; false changes nothing.
  static void DeleteAccount(bool confirmed);
};

}  // namespace UIModule

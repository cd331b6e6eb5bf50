/*
 * Takes a report with its kind and an email address, refuses blank fields, sends it and shows the
 * answer as a tip. The mask links the steps: it goes on when a report is sent and off half a
 * second after the answer, and Show resets it along with the fields.
 */
#include "game/ui/lobby/PlayerFeedbackPanel.h"

#include "engine/base/Text.h"
#include "engine/ui/Dropdown.h"
#include "game/backend/services/game/PlayerFeedbackHelper.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/tools/FontTool.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, PlayerFeedbackPanel);

namespace UIModule {

using FeedbackModule::FeedbackReportType;
using FeedbackModule::PlayerFeedbackHelper;
using StrConstants::LocTermKeys;

void PlayerFeedbackPanel::OnCreated() {
  SetTweenRoot(ObjectPopUp());
}

engine::Task<> PlayerFeedbackPanel::Show(PanelArgs args) {
  co_await PlayerFeedbackPanelComponents::Show(std::move(args));
  LabelPlayerIdText()->SetText(GetLocalization(LocTermKeys::PlayerID, PlayerFeedbackHelper::GetPlayerId()));
  Clear();
  for (engine::InputField* field : {InputFieldEmailInputField(), InputFieldFeedbackInputField()}) {
    ToolModule::FontTool::SetSystemFontFallbackForInputField(*field);
  }
  // The order matters, as sending takes place 0 for a bug and anything else for a suggestion.
  DropdownFeedbackType()->SetOptions({GetLocalization(LocTermKeys::PlayerFeedbackPanel_Bug),
                                      GetLocalization(LocTermKeys::PlayerFeedbackPanel_Suggestion)});
  DropdownFeedbackType()->SetValueSilently(0);
  // The form may have been closed while a report was on its way, with the mask still on.
  ObjectMask()->SetActive(false);
}

void PlayerFeedbackPanel::Clear() {
  InputFieldEmailInputField()->SetText("");
  InputFieldFeedbackInputField()->SetText("");
}

void PlayerFeedbackPanel::OnButtonExtendSendBtnClicked() {
  PlayerFeedbackPanelComponents::OnButtonExtendSendBtnClicked();
  const std::string& text = InputFieldFeedbackInputField()->GetText();
  const std::string& email = InputFieldEmailInputField()->GetText();
  // The text is tested before the address, so a form with both blank asks for the text first.
  if (engine::IsBlank(text)) return TipManager::ShowTip(GetLocalization(LocTermKeys::PlayerFeedbackPanel_EmptyError));
  if (engine::IsBlank(email)) {
    return TipManager::ShowTip(GetLocalization(LocTermKeys::PlayerFeedbackPanel_EmailEmptyError));
  }
  ObjectMask()->SetActive(true);
  const auto type = DropdownFeedbackType()->Value() == 0 ? FeedbackReportType::Bug : FeedbackReportType::Suggestion;
  // One maker serves both outcomes and differs just in the flag. The callbacks hold a reference
  // that is tested when the answer comes, so an answer for a form that has been destroyed does
  // nothing.
  const auto answer = [form = engine::Ref<PlayerFeedbackPanel>(this)](bool arrived) {
    return [form, arrived](const std::string& said) {
      if (form) form->Answer(said, arrived).Forget();
    };
  };
  PlayerFeedbackHelper::SendFeedback(type, text, email, answer(true), answer(false)).Forget();
}

engine::Task<> PlayerFeedbackPanel::Answer(std::string text, bool arrived) {
  TipManager::ShowTip(text);
  // Only a report that arrived empties the fields; after a failure the same text can be sent
  // again.
  if (arrived) Clear();
  // Whoever taps twice shall read this answer, and not that the form is empty.
  co_await engine::Seconds(0.5);
  ObjectMask()->SetActive(false);
}

}  // namespace UIModule

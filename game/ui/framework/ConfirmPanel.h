#pragma once

#include "game/ui/bindings/ConfirmPanelComponents.h"

namespace UIModule {

// A question with one or two answers. Opened with its title, its text, the text of its button, whether it may be closed
// without confirming, a function that takes the answer, and whether a yes destroys something; see
// GameManager::ShowConfirmPanel.
class ConfirmPanel : public ConfirmPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  // A question that was closed without an answer is gone, as is one whose place the next one takes.
  void OnDisabled() override { onClick = {}; }

  void OnButtonExtendBlackClicked() override;
  void OnButtonExtendDoneBtnClicked() override;
  void OnButtonExtendCloseBtnClicked() override;

 private:
  void Answer(bool confirmed);

  std::function<void(bool)> onClick;
};

}  // namespace UIModule

#pragma once

#include "game/ui/bindings/PlayerFeedbackPanelComponents.h"

namespace UIModule {

// Players write to the developers. The form stays open and keeps what was typed until it has arrived.
class PlayerFeedbackPanel : public PlayerFeedbackPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;
  void OnButtonExtendSendBtnClicked() override;

 private:
  void Clear();
  // The answer to a report, which may come after the form has been closed.
  engine::Task<> Answer(std::string text, bool arrived);
};

}  // namespace UIModule

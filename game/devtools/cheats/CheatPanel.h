#pragma once

#include <functional>
#include <map>
#include <string>

#include "game/ui/bindings/CheatPanelComponents.h"
#include "game/ui/bindings/CheatPanel_ButtonsComponents.h"

namespace UIModule {

// Whatever helps developers to try the game: what holds just now, and buttons and switches in groups.
class CheatPanel : public CheatPanelComponents {
 public:
  void OnCreated() override;
  void OnTick() override;
  // "ShowCheat": with the list, or the floating button alone.
  void InvokeMethod(std::string_view methodName, const PanelArgs& args) override;
  void OnButtonExtendCheatBtnClicked() override;
  void OnButtonExtendCloseBtnClicked() override;

 private:
  struct Toggle {
    const char *whenOn, *whenOff;
    bool (*state)();
    void (*change)(bool on);
  };
  CheatPanel_ButtonsComponents& Group(const std::string& key);
  void NewCheatButton(const std::string& group, std::string_view caption);
  void NewCheatToggle(const std::string& group, const Toggle& toggle);
  void ShowState();

  std::map<std::string, CheatPanel_ButtonsComponents*> btns_;
  float refreshTimer_ = 0;
};

}  // namespace UIModule

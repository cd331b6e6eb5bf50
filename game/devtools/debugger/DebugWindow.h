#pragma once

#include <memory>
#include <string>

#include "game/devtools/debugger/DebugPage.h"
#include "game/ui/bindings/DebugWindowComponents.h"

namespace UIModule {

// Facts and switches on pages; F1 opens and closes it. All values are shown anew twice a second, but not while somebody
// types.
class DebugWindow : public DebugWindowComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnCreated() override;
  void OnTick() override;
  void Open(const std::string& title);

 private:
  std::unique_ptr<GameModule::DebugPage> page_;
  float refreshTimer_ = 0;
};

}  // namespace UIModule

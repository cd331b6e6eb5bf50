#pragma once

#include <memory>
#include <string>

#include "game/devtools/debugger/DebugPage.h"
#include "game/ui/bindings/DebugWindowComponents.h"

namespace UIModule {

// Facts and switches on pages; F1 opens and closes it. Opened with a title it shows that page.
class DebugWindow : public DebugWindowComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnCreated() override;
  void OnTick() override;
  void Open(const std::string& title);

 private:
  std::unique_ptr<GameModule::DebugPage> page_;
};

}  // namespace UIModule

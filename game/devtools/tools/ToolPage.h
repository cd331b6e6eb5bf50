#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/devtools/debugger/DebugPage.h"
#include "game/ui/bindings/ToolPageComponents.h"

namespace UIModule {

// A developers' scene made of the debug window's rows.
class ToolPage : public ToolPageComponents {
 public:
  // In place of what it showed before.
  static void Open(const std::string& title, const std::function<void(GameModule::DebugPage&)>& build);
  void OnTick() override;

 private:
  std::unique_ptr<GameModule::DebugPage> page_;
};

}  // namespace UIModule

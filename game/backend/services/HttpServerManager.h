#pragma once

#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// The developer's own small web service.
class HttpServerManager : public ToolModule::ManagerBase<HttpServerManager> {
 public:
  engine::Task<> Init() override { co_return; }

  static void AddTestLog(std::string_view log);
  // The text, directly followed by the seconds since the program's start.
  static void AddTimeLog(std::string_view text);
};

}  // namespace SDKModule

#pragma once

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Reports what players do.
class ReportEventsManager : public ToolModule::ManagerBase<ReportEventsManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace SDKModule

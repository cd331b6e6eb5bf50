#pragma once

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Reports what players do.
class ReportEventsManager : public ToolModule::ManagerBase<ReportEventsManager> {
 public:
  engine::Task<> Init() override { co_return; }

  void UnlockedUnitEvent();
  void UnitUpgradeEvent();
  // The player reached a rank for the first time.
  void DanUpGradeRbi();
  void ChangeNameRbi();
};

}  // namespace SDKModule

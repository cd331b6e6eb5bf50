#include "game/publisher/ReportEventsManager.h"

#include "engine/base/Log.h"

namespace SDKModule {

// There is nobody on a desktop to report to: the log has them all.
void ReportEventsManager::UnlockedUnitEvent() {
  engine::Log::Info("event custom unlocked_unit");
}
void ReportEventsManager::UnitUpgradeEvent() {
  engine::Log::Info("event custom unit_upgrade");
}
void ReportEventsManager::DanUpGradeRbi() {
  engine::Log::Info("event design RankPromoted");
}
void ReportEventsManager::ChangeNameRbi() {
  engine::Log::Info("event design ChangeName");
}

}  // namespace SDKModule

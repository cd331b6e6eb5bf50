/*
 * Groups callbacks into timers by interval and moves the timers on by each frame's time.
 * Registering finds or makes a timer through Bucket, under the key that Key computes; ToUpdate
 * walks the same map and calls what is due.
 */
#include "game/core/startup/UpdateController.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/core/tools/StringTool.h"

namespace CoreModule {

int UpdateController::Key(float interval) {
  // Formatting to one decimal does the rounding: 1.04 becomes "1.0" and then 10, the same key as
  // 1.0.
  return static_cast<int>(ToolModule::StringTool::ToFloat(engine::FormatNumber(interval, "F1")) * 10);
}

UpdateController::UpdateInfo& UpdateController::Bucket(float interval) {
  const auto [info, added] = updateInfoDic_.TryAdd(Key(interval));
  if (added) {
    info->updateInterval = interval;
    info->isShowLog = showLog;
  }
  return *info;
}

void UpdateController::ToUpdate(float deltaTime) {
  const std::size_t count = updateInfoDic_.size();
  for (std::size_t i = 0; i < count && updateInfoDic_.size() == count; ++i) {
    // Callbacks may add timers, which moves them all.
    const auto info = [&]() -> UpdateInfo& { return (updateInfoDic_.begin() + i)->second; };
    info().lastUpdateTimer += deltaTime;
    if (info().updateInterval > info().lastUpdateTimer) continue;
    if (info().isShowLog) {
      engine::Log::Info("Trigger Action =>updateInterval = ? " + engine::NumberText(info().updateInterval));
    }
    try {
      info().action(info().lastUpdateTimer);
    } catch (const std::exception&) {
      engine::Log::Exception("UpdateController: " + engine::Log::CurrentException());
      return;
    }
    // Time beyond the interval is not carried over: with an interval of 1 and a timer at 1.2, the
    // callbacks receive 1.2 and the next count begins at 0.
    info().lastUpdateTimer = 0;
  }
}

}  // namespace CoreModule

#include "game/meta/loop/FeatureUnlockManager.h"

#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/meta/loop/TutorialManager.h"

namespace GameModule {

engine::Task<> FeatureUnlockManager::Init() {
  engine::Log::Info("开始初始化引导管理器");
  // Whoever starts this must hear of the end of loading, which follows from the line below.
  co_await engine::NextFrame();
  Wayfinch::TutorialManager::Instance().InitSteerInfoEnd = true;
  engine::Log::Info("功能解锁管理器及引导管理器初始化完成");
}

}  // namespace GameModule

/*
 * Takes the decision between the two talent systems from the A/B test flag and locks it. Init and
 * the first caller of Decided end in the same method, so their order doesn't matter.
 */
#include "game/meta/cards/TalentSystemRouter.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/abtest/ABTestManager.h"

namespace GameModule {

engine::Task<> TalentSystemRouter::Init() {
  EnsureInitialized();
  co_return;
}

void TalentSystemRouter::RefreshVersionForNewSession(bool force) {
  // Once locked, the flag isn't even read again unless forced.
  if (_isSessionLocked && !force) return;
  const bool on = SDKModule::ABTestManager::Instance().BattleOverhaulV1IsBTest();
  const Version previous = std::exchange(_currentVersion, on ? Version::BattleOverhaulV1 : Version::LegacyV2);
  _isSessionLocked = true;
  engine::Log::Info(
      engine::Format("[TalentSystemRouter] 会话版本已锁定：Previous={0}，Current={1}，BattleOverhaulV1IsBTest={2}",
                     previous, _currentVersion, on));
}

}  // namespace GameModule

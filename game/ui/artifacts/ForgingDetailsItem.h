#pragma once

#include <memory>
#include <string>

#include "engine/task/Waits.h"
#include "engine/tween/Tween.h"
#include "game/ui/bindings/ForgingDetailsItemComponents.h"

namespace DataModule {
struct UserPropData;
}

namespace UIModule {

// One of an artifact's three traits. While its level is missing, a lock.
class ForgingDetailsItem : public ForgingDetailsItemComponents {
 public:
  // With playUnlockEffect the lock springs open first.
  void Init(std::shared_ptr<DataModule::UserPropData> artifactData, std::string traitId, int unlockLevel,
            bool playUnlockEffect);

  void OnButtonExtendRefreshClicked() override;

 private:
  engine::Task<> PlayUnlockRevealEffect();

  std::shared_ptr<DataModule::UserPropData> _userData;
  std::string _currentTraitId;
  int _unlockLevel = 0;
  engine::Tween _unlockRevealTween;
  engine::CancelSource reveal_;
};

}  // namespace UIModule

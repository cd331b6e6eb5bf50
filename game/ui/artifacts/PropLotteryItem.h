#pragma once

#include <memory>

#include "game/ui/bindings/PropLotteryItemComponents.h"

namespace GameModule {
struct RewardConfigSingle;
}

namespace UIModule {

// One thing that a summon brought. Epic and legendary artifacts come out of a light.
class PropLotteryItem : public PropLotteryItemComponents {
 public:
  using Entry = std::shared_ptr<const GameModule::RewardConfigSingle>;

  // So many of it.
  using PropLotteryItemComponents::UpdateInfo;
  void UpdateInfo(const Entry& reward, int count);
  bool IsSpecial() const { return epic || legend; }
  void PlayEffect();
  // As it stands in the end, without a sound.
  void ForceShow();

 private:
  void ShowPrize();

  bool epic = false, legend = false;
};

}  // namespace UIModule

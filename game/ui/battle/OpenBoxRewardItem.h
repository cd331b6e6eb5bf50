#pragma once

#include "game/ui/bindings/OpenBoxRewardItemComponents.h"

namespace GameModule {
struct RewardConfigSingle;
}

namespace UIModule {

// One thing that comes out of a chest: unseen while it flies, then it grows in a flash of its rarity.
class OpenBoxRewardItem : public OpenBoxRewardItemComponents {
 public:
  void Init(std::shared_ptr<const GameModule::RewardConfigSingle> reward);
  void ShowRewardAnime();
  // At once.
  void ShowReward();

 private:
  // The reward in the cell of the art.
  engine::SceneObject* cell_ = nullptr;
  int rare_ = 0;
};

}  // namespace UIModule

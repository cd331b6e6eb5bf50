#pragma once

#include "game/battle/effects/BulletBehaviour.h"

namespace GameModule {

// An arrow that flies straight on through whoever stands in its way, each once.
class RangerBulletBehaviour final : public BulletBehaviour {
 public:
  // Both are set after the launch; a limit below 1 is none.
  float critObb = 0;
  int maxHitCount = 0;

 protected:
  void OnLaunched() override;
  void BulletLogic() override;

 private:
  double until_ = 0;
  std::vector<int> hit_;
};

}  // namespace GameModule

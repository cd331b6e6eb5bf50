#pragma once

#include "engine/scene/Component.h"

namespace GameModule {

// The treasure on a special tile: closed until a side takes the tile, which then gets its coins. Its template has the
// closed chest as the first child, and as that one's first child the open one.
class CouncilCheastBehaviour : public engine::Component {
 public:
  // 0 wooden, 1 silver, 2 gold; of other chests nothing is known.
  void InitInfo(int boxType);
  // Takes about three seconds, and the chest is gone then.
  void TriggerEvent(bool isEnemy) { Open(isEnemy).Forget(); }

  int coinNum = 0;

 private:
  engine::Task<> Open(bool isEnemy);
};

}  // namespace GameModule

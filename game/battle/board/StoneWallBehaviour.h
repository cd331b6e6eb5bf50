#pragma once

#include "game/battle/board/HexCoord.h"
#include "game/battle/effects/DamageReflection.h"
#include "game/battle/effects/EntityBase.h"

namespace GameModule {

class HexBehaviour;

// A wall on one side of a tile, which stands in the way until it is broken. Its tile makes, hides and ends it.
class StoneWallBehaviour final : public EntityBase {
 public:
  int hp = 0, maxHp = 0;
  GameModule::WallType WallType = GameModule::WallType::LeftUp;
  engine::Ref<HexBehaviour> parentHex;

  void InitInfo(int hp, GameModule::WallType type, bool isEnemy, HexBehaviour& parentHex);
  void Wound(const Hit& hit) override;

  // Hits that come back to whoever deals them.
  DamageReflection reflection;

  // At the end of a battle: nothing hurts it any more.
  void UIHide();
  void ChangeIsEnemy(bool isEnemy);
  bool IsStanding() const { return !isDead && Object().ActiveSelf(); }

  void OnCreated() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void NotifyHexPathfindingV1WallChanged();
};

}  // namespace GameModule

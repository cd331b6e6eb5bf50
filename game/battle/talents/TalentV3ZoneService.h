#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vec.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

class EntityBase;
class RoleBehaviour;

// Ground on which a talent acts for a while.
struct TalentV3Zone {
  engine::Vec3 center;
  float radius = 1, duration = 1, tickIntervalSec = 1;
  std::function<void(TalentV3Zone&zone)> onTick = {}, onDispose = {};
  // What is seen of it, and whether that goes with the owner.
  std::string effectPath = {};
  // 0 for its own.
  float effectScale = 0;
  bool attachEffectToTransform = false;

  // For the slows that it lays on units.
  int id = 0;
  float elapsed = 0, tickElapsed = 0;
  bool isStopped = false;
  engine::Ref<engine::SceneObject> effectAnchor = {};
};

// The zones of one owner. They live by its ticks, and end with its talents.
class TalentV3ZoneService {
 public:
  explicit TalentV3ZoneService(EntityBase& owner) : owner_(owner) {}

  void CreateZone(TalentV3Zone zone);
  void Tick(float deltaTime);
  void StopAll();

 private:
  void Stop(TalentV3Zone& zone);

  EntityBase& owner_;
  // Shared, since a callback may end them all.
  std::vector<std::shared_ptr<TalentV3Zone>> zones_;
};

// Who is slowed by which zones. Of several slows on a unit the strongest counts.
namespace TalentV3ZoneDebuffRegistry {

void Apply(RoleBehaviour& target, int zoneId, float moveSlowPercent, float attackSlowPercent);
void Remove(int zoneId);

}  // namespace TalentV3ZoneDebuffRegistry
}  // namespace GameModule

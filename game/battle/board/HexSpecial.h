#pragma once

#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/scene/Component.h"

namespace GameModule {

class HexBehaviour;

NAMED_ENUM(SpecialHexType, ResourcesBox, Soldier, GoldCardBuild);

// What lies on a special tile for the side that first opens land beside it: a chest, soldiers or a legendary building.
// Only special tiles have one.
class HexSpecial final : public engine::Component {
 public:
  explicit HexSpecial(HexBehaviour& hex) : hex_(hex) {}

  // What the battles of an arena have; none in the first ones.
  static std::vector<SpecialHexType> KindsIn(int arena);

  // Brings what the tile's kind keeps there, for all to see.
  engine::Task<> Lay();
  // The tile goes to a side, with what lies there; once.
  void Take(bool byEnemy);
  // What then counts as built on it.
  void DecideBuilding();
  void HideFigures();

  void OnDestroyed() override;

 private:
  engine::Task<> LayChest();
  engine::Task<> LaySoldiers();
  engine::Task<> LayBuilding();
  void Give();
  void GiveSoldiers();
  engine::Task<> GiveBuilding();
  // Darkens what nobody has taken yet.
  void ShowCover(bool shown);

  HexBehaviour& hex_;
  // The chest, or the building as long as it is nobody's.
  engine::Ref<engine::SceneObject> object_;
  std::vector<engine::Life<engine::SceneObject>> figures_;
};

}  // namespace GameModule

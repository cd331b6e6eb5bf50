#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace engine {
class Material;
}

namespace AssetsModule {

// What the tiles of the board are painted with. Every arena has its own pair of materials, one for each side.
class MaterialsManager : public ToolModule::ManagerBase<MaterialsManager> {
 public:
  using Material = std::shared_ptr<const engine::Material>;

  // One after the other, so the first arenas are ready early.
  engine::Task<> Init() override;

  // Those of the arena that is played. An arena without its own has the first one's.
  Material PlayerHexMatRes() const { return OfArena(hexMatPlayerDic); }
  Material EnemyHexMatRes() const { return OfArena(hexMatEnemyDic); }

  // The season's board is painted in rings, by the row; any other by its arena.
  Material GetHexMaterial(bool isEnemy, float zCoord, bool isSeasonBTest = false) const;
  // By a tile's key, "x_y_z".
  Material GetHexMaterialByKey(bool isEnemy, std::string_view key, bool isSeasonBTest = false) const;

  // Every third row.
  static bool IsInsideRing(float zCoord);
  // 0 where there is no number.
  static float ParseZFromKey(std::string_view key);

  Material snowEnemy, snowPlayer;
  Material BTestEnemyHexInside, BTestEnemyHexOutside, BTestPlayerHexInside, BTestPlayerHexOutside;
  Material SeasonBTestEnemyHexInside, SeasonBTestEnemyHexOutside, SeasonBTestPlayerHexInside,
      SeasonBTestPlayerHexOutside;

 private:
  // By arena id.
  using ByArena = std::map<std::string, Material>;
  static Material OfArena(const ByArena& materials);

  ByArena hexMatPlayerDic, hexMatEnemyDic;
};

}  // namespace AssetsModule

/*
 * Checks which material a tile gets: by the arena's ID, or for seasonal tiles by the row that is
 * read from the tile's key.
 */
#include "engine/render/Material.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "tests/game/presentation/PresentationKit.h"

namespace {

using AssetsModule::MaterialsManager;
using GameModule::CoreGameManager;

TEST_F(Presentation, TilesArePaintedByArenaAndTheSeasonsByRow) {
  auto& materials = MaterialsManager::Instance();
  materials.Init().Forget();
  CoreGameManager::NowPlayEdArenaID = "1012";
  // The 12 comes from the arena "1012"; without an arena it is 01.
  EXPECT_EQ(materials.GetHexMaterialByKey(true, "1_2_3")->name, "EnemyHex_12");
  EXPECT_EQ(materials.GetHexMaterial(false, 3)->name, "PlayerHex_12");
  CoreGameManager::NowPlayEdArenaID = "";
  EXPECT_EQ(materials.PlayerHexMatRes()->name, "PlayerHex_01");
  EXPECT_EQ(materials.GetHexMaterialByKey(true, "0_0_-1", true)->name, "SeasonBTest_EnemyHex_InSide");
  EXPECT_EQ(materials.GetHexMaterialByKey(false, "0_0_3.5", true)->name, "SeasonBTest_PlayerHex_OutSide");
  CoreGameManager::NowPlayEdArenaID = "1001";

  // A row is inside when, rounded down, it leaves 2 after division by 3: -4 = -2 * 3 + 2, and 2.5
  // counts as 2.
  for (const float row : {-4.f, -1.f, 2.f, 2.5f, 5.f}) EXPECT_TRUE(MaterialsManager::IsInsideRing(row)) << row;
  for (const float row : {0.f, 1.f, 3.f, 3.5f}) EXPECT_FALSE(MaterialsManager::IsInsideRing(row)) << row;
  // The third part is read as far as it is a number; without one, the row is 0.
  const std::pair<const char*, float> keys[]{{"1_2_-3", -3}, {"1_2_4.25", 4.25f}, {"1_2_7a", 7}, {"1_2_", 0},
                                             {"12", 0},      {"1_2_-", 0},        {"", 0}};
  for (const auto& [key, z] : keys) EXPECT_FLOAT_EQ(MaterialsManager::ParseZFromKey(key), z) << key;
}

}  // namespace

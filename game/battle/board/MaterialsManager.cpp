/*
 * Loads the tile materials and picks the one that fits a tile's side, arena and row. Init fills
 * two maps by arena id and then the single members; the getters only read them and give null for
 * what is not loaded. An ordinary board goes through OfArena, the season's board through
 * IsInsideRing.
 */
#include "game/battle/board/MaterialsManager.h"

#include "engine/base/Number.h"
#include "engine/render/Material.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/presentation/AssetsManager.h"

namespace AssetsModule {
namespace {

constexpr const char* kFirstArena = "1001";
constexpr int kArenas = 15;

// Ties a file name to the member that receives it, so another single material needs just its
// member and a line below.
struct Single {
  const char* file;
  MaterialsManager::Material MaterialsManager::*member;
};
constexpr Single kSingles[]{
    {"Hex_XuediEnemy", &MaterialsManager::snowEnemy},
    {"Hex_xuediPlayer", &MaterialsManager::snowPlayer},
    {"BTest_EnemyHex_Inside", &MaterialsManager::BTestEnemyHexInside},
    {"BTest_EnemyHex_Outside", &MaterialsManager::BTestEnemyHexOutside},
    {"BTest_PlayerHex_Inside", &MaterialsManager::BTestPlayerHexInside},
    {"BTest_PlayerHex_Outside", &MaterialsManager::BTestPlayerHexOutside},
    {"SeasonBTest_EnemyHex_InSide", &MaterialsManager::SeasonBTestEnemyHexInside},
    {"SeasonBTest_EnemyHex_OutSide", &MaterialsManager::SeasonBTestEnemyHexOutside},
    {"SeasonBTest_PlayerHex_InSide", &MaterialsManager::SeasonBTestPlayerHexInside},
    {"SeasonBTest_PlayerHex_OutSide", &MaterialsManager::SeasonBTestPlayerHexOutside},
};

engine::Task<MaterialsManager::Material> Load(std::string file) {
  return AssetsManager::Instance().LoadAssetAsync<engine::Material>("02CoreGameBundle/Materials/" + file + ".mat");
}

}  // namespace

engine::Task<> MaterialsManager::Init() {
  for (int arena = 1; arena <= kArenas; ++arena) {
    // Arena 7 has the id "1007"; without its first two digits that leaves "07", as in
    // "EnemyHex_07".
    const std::string id = std::to_string(1000 + arena), number = id.substr(2);
    hexMatEnemyDic[id] = co_await Load("EnemyHex_" + number);
    hexMatPlayerDic[id] = co_await Load("PlayerHex_" + number);
  }
  for (const Single& single : kSingles) this->*single.member = co_await Load(single.file);
}

MaterialsManager::Material MaterialsManager::OfArena(const ByArena& materials) {
  // The weekly clash looks like the first arena, whichever it takes its figures from.
  const auto* battle = GameModule::BattleGameManager::Existing();
  const bool clash = battle && battle->GameType == GameModule::GameType::SeasonPVP;
  auto found = materials.find(clash ? kFirstArena : GameModule::CoreGameManager::NowPlayEdArenaID);
  // An unknown arena falls back to the first one; if that is not loaded either, the result is
  // null.
  if (found == materials.end()) found = materials.find(kFirstArena);
  return found == materials.end() ? nullptr : found->second;
}

MaterialsManager::Material MaterialsManager::GetHexMaterial(bool isEnemy, float zCoord, bool isSeasonBTest) const {
  // The row plays no part outside the season's board.
  if (!isSeasonBTest) return isEnemy ? EnemyHexMatRes() : PlayerHexMatRes();
  const bool inside = IsInsideRing(zCoord);
  if (isEnemy) return inside ? SeasonBTestEnemyHexInside : SeasonBTestEnemyHexOutside;
  return inside ? SeasonBTestPlayerHexInside : SeasonBTestPlayerHexOutside;
}

MaterialsManager::Material MaterialsManager::GetHexMaterialByKey(bool isEnemy, std::string_view key,
                                                                 bool isSeasonBTest) const {
  return GetHexMaterial(isEnemy, isSeasonBTest ? ParseZFromKey(key) : 0, isSeasonBTest);
}

bool MaterialsManager::IsInsideRing(float zCoord) {
  // Rounded rather than cut off, so that a row of 1.9999 counts as 2.
  const int row = int(engine::RoundHalfEven(zCoord));
  // % keeps the sign in C++, so 3 is added before the second %. Row 5 gives -1, then 2, and is
  // inside; row 0 gives 1 and is outside. Inside are rows such as -1, 2, 5 and 8.
  return ((4 - row) % 3 + 3) % 3 == 2;
}

// Takes what follows the last '_': "3_1_-4" gives -4. It reads up to the first character that does
// not fit, so "1_2_3a" gives 3.
float MaterialsManager::ParseZFromKey(std::string_view key) {
  const std::size_t separator = key.rfind('_');
  if (separator == std::string_view::npos) return 0;
  key.remove_prefix(separator + 1);
  const bool negative = key.starts_with('-');
  if (negative) key.remove_prefix(1);
  float number = 0, place = 1;
  bool fraction = false;
  for (const char letter : key) {
    // A second point fails this test and ends the number in the next branch.
    if (letter == '.' && !fraction) {
      fraction = true;
    } else if (letter < '0' || letter > '9') {
      break;
    } else if (fraction) {
      // place shrinks before it is used: in "0.25" the 2 counts 0.1 each and the 5 counts 0.01
      // each.
      number += float(letter - '0') * (place *= 0.1f);
    } else {
      number = number * 10 + float(letter - '0');
    }
  }
  return negative ? -number : number;
}

}  // namespace AssetsModule

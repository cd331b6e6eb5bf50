/*
 * Loads the templates for a tile's price label, icons, marks and walls, then makes copies of them
 * on request. Load awaits the assets one after another and puts them into a store shared by the
 * functions here. The Make functions only read that store and never wait, so Load has to finish
 * first. A template that is absent gives a null object instead of an error, so whoever asks must
 * be ready for null.
 */
#include "game/battle/board/HexTemplates.h"

#include <map>

#include "game/core/constants/AssetPaths.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHexInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldParticles.h"
#include "game/presentation/WorldPicture.h"

namespace GameModule {

using AssetsModule::Template;
using engine::SceneObject;
using StrConstants::ArtVisualAssetPaths;

namespace {

constexpr const char* kSigns = "02CoreGameBundle/Prefabs/CoreGame/SpriteUI/";
constexpr const char* kWalls = "02CoreGameBundle/Prefabs/CoreGame/Wall/";

// Filled by Load alone; the rest of the code only looks things up here.
struct Templates {
  // By the id of the price's row, and by what the tile holds.
  std::map<std::string, Template> prices;
  // std::less<> lets MakeIcon search with a string_view, without building a string for each
  // lookup.
  std::map<std::string, Template, std::less<>> icons;
  Template enemyMark, legendaryShine, enemyWall, playerWall;
} loaded;

// Signs pass through GetCoreGameSpriteUIPath first; the walls and the shine are loaded by their
// plain paths.
engine::Task<Template> LoadSign(std::string path) {
  return AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(
      ArtVisualAssetPaths::GetCoreGameSpriteUIPath(path));
}

SceneObject* Make(const Template& sign, SceneObject& tile) {
  return sign ? sign->Instantiate(&tile) : nullptr;
}

}  // namespace

engine::Task<> HexTemplates::Load() {
  for (const auto& row : DataModule::DataManager::GlobalInfo->hexInfos) {
    loaded.prices[row.id] = co_await LoadSign(row.uiResPath);
  }
  // The first of each pair is the key that MakeIcon looks up: the tile's type, or one of its two
  // overrides, "legendary" and "soldierpile".
  constexpr std::pair<const char*, const char*> icons[] = {{"legendary", "ShowIconUILegendaryTile"},
                                                           {"soldierpile", "ShowIconUISoldier"},
                                                           {"resources", "ShowIconUIRes"},
                                                           {"defense", "ShowIconUIDef"},
                                                           {"barracks", "ShowIconUIBar"}};
  for (const auto& [content, name] : icons) loaded.icons[content] = co_await LoadSign(std::string(kSigns) + name);
  loaded.enemyMark = co_await LoadSign(std::string(kSigns) + "BeelzebubUI");
  auto& assets = AssetsModule::AssetsManager::Instance();
  loaded.enemyWall = co_await assets.LoadAssetAsync<engine::SceneTemplate>(std::string(kWalls) + "EnemyStoneWallRoot");
  loaded.legendaryShine =
      co_await assets.LoadAssetAsync<engine::SceneTemplate>("EffectsBundle/Effects/LegendaryGrid.prefab");
  loaded.playerWall =
      co_await assets.LoadAssetAsync<engine::SceneTemplate>(std::string(kWalls) + "PlayerStoneWallRoot");
}

// find() rather than [], so that an unknown id gives null and leaves no empty entry in the map.
SceneObject* HexTemplates::MakePrice(const HexContent& content, SceneObject& tile) {
  const auto found = loaded.prices.find(content.GetLandPriceHexGlobalInfo().id);
  return found == loaded.prices.end() ? nullptr : Make(found->second, tile);
}

SceneObject* HexTemplates::MakeIcon(const HexContent& content, SceneObject& tile) {
  // _info must be tested before its type is read below. A secret tile gives nothing away.
  if (!content._info || content.IsSecret()) return nullptr;
  std::string_view kind = content._info->type;
  // The later test wins: a soldier pile that is also a guaranteed legendary tile shows
  // "legendary".
  if (content.hexBuildType == HexContent::HexType::soldierpile) kind = "soldierpile";
  if (content.LegendaryTileGuaranteed) kind = "legendary";
  const auto found = loaded.icons.find(kind);
  return found == loaded.icons.end() ? nullptr : Make(found->second, tile);
}

SceneObject* HexTemplates::MakeEnemyMark(SceneObject& tile) {
  return Make(loaded.enemyMark, tile);
}

SceneObject* HexTemplates::MakeLegendaryShine(SceneObject& tile) {
  SceneObject* shine = Make(loaded.legendaryShine, tile);
  if (auto* particles = shine ? shine->Get<WorldParticles>() : nullptr) particles->SetLooping(true);
  return shine;
}

SceneObject* HexTemplates::MakeWall(bool isEnemy, WallType side, engine::Vec3 position) {
  const Template& wall = isEnemy ? loaded.enemyWall : loaded.playerWall;
  // Made at a world position and without a parent; HexWalls::Build hangs it under its tile
  // afterwards.
  SceneObject* made = wall ? wall->Instantiate(position) : nullptr;
  auto* body = made ? made->GetBelow<WorldPicture>() : nullptr;
  if (body && side != WallType::Up && side != WallType::Down) {
    // Up and Down keep the template's own picture. LeftUp and RightDown lie parallel and share
    // one: an enemy wall at LeftUp gets "wall/enemy/up", the other slanted sides get "down".
    const bool rises = side == WallType::LeftUp || side == WallType::RightDown;
    body->SetPicture(std::string(isEnemy ? "wall/enemy/" : "wall/player/") + (rises ? "up" : "down"));
  }
  return made;
}

}  // namespace GameModule

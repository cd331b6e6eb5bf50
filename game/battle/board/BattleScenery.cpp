/*
 * Builds what surrounds a battle board and sets the camera's sky and fog to match. Show clears the
 * old scenery, loads the decoration and the ground plane one after the other, and then colours the
 * sky, for which it needs the ground's colour. Two scene traits turn asset entries into the
 * components that Show looks for: one holds the plane's colour, the other scatters pictures over
 * the free places round the tiles. LayGround belongs after Show, whose clearing would destroy the
 * ground as well.
 */
#include "game/battle/board/BattleScenery.h"

#include <unordered_set>

#include "engine/assets/Catalogue.h"
#include "engine/base/Dice.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/board/BoardMap.h"
#include "game/battle/board/HexCoord.h"
#include "game/battle/board/HexSides.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldPicture.h"

namespace GameModule {

using AssetsModule::SceneTemplates;
using engine::Colour;
using engine::SceneObject;
using engine::Vec3;
using ToolModule::DebugExtend;

namespace {

// The ground round a board. All that is seen of it is its colour.
struct GroundPlane final : engine::Component {
  explicit GroundPlane(Colour colour) : colour(colour) {}
  const Colour colour;
};
const SceneTemplates::Trait plane("plane", [](SceneObject& root, const engine::Asset& asset) {
  // A missing or unreadable colour falls back to a green.
  root.Add<GroundPlane>(Colour::Parse(asset.Get("colour")).value_or(Colour::Rgb(0x7ec96b)));
});

// Trees, huts and the like, where no tiles are.
class Decoration final : public engine::Component {
 public:
  explicit Decoration(std::string things) : things_(std::move(things)) {}

  // Goes over a grid larger than the board and puts a thing on some of the places that are neither
  // a tile nor next to one.
  void Surround(const BoardMap& map) {
    std::unordered_set<HexCoord> tiles;
    for (const Vec3 at : map.GetAllPos()) tiles.insert(HexCoordAt(at));
    // The same for every battle on this board. The rules' dice are not for looks.
    engine::Dice dice(tiles.size());
    // The grid reaches past the board on each side: a size of 18 by 20 gives 10 + 4 = 14 columns
    // and 26 rows each way from the middle.
    const int columns = static_cast<int>(map.mapMapSizeX / 1.7f) + kReach, rows = static_cast<int>(map.mapMapSizeZ) + 6;
    for (int q = -columns; q <= columns; ++q) {
      for (int z = -rows; z <= rows; ++z) {
        // Only every second row of a column is a hex centre: q = 1 with z = 3 gives {1, 1}, while
        // z = 2 lies between two and is dropped below.
        const HexCoord coord{q, (z - q) / 2};
        // About four in ten of the free places go on. The dice come last, so they are thrown for
        // free places only; another order would change how every board looks.
        if ((z - q) % 2 != 0 || tiles.contains(coord) || dice.Value() > kDensity) continue;
        // Whatever stands next to a tile would stand half below it.
        bool touches = false;
        for (const WallType side : HexSides::Clockwise) touches |= tiles.contains(coord + Across(side));
        if (!touches) Place(HexCentre(coord), dice);
      }
    }
  }

 private:
  static constexpr int kReach = 4;
  static constexpr float kDensity = 0.4f;

  void Place(Vec3 centre, engine::Dice& dice) {
    // Made under the decoration's own object, so it goes when Clear destroys that.
    SceneObject* thing = SceneObject::Create("Thing", &Object());
    thing->SetPosition(centre + Vec3{dice.Range(-0.4f, 0.4f), 0, dice.Range(-0.4f, 0.4f)});
    thing->SetLocalScale(dice.Range(0.8f, 1.25f));
    // Below all tiles, whose edges cover it.
    thing->Add<WorldPicture>(things_ + "/" + std::to_string(dice.RangeInclusive(1, 4)), WorldOrder::Ground);
  }

  std::string things_;
};
const SceneTemplates::Trait scenery("scenery", [](SceneObject& root, const engine::Asset& asset) {
  root.Add<Decoration>(std::string(asset.Get("things")));
});

// Takes the path by value, since a reference might not last through the wait. An empty path gives
// null.
engine::Task<SceneObject*> Make(std::string path) {
  if (path.empty()) co_return nullptr;
  const AssetsModule::Template thing =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(path);
  co_return thing->Instantiate();
}

}  // namespace

engine::Task<> BattleScenery::Show(std::string decorationPath, const DataModule::GlobalArenaInfo* arena,
                                   const BoardMap* map) {
  // Comes first, so a second battle does not keep the scenery of the one before.
  Clear();
  if (!decorationPath.empty()) DebugExtend::Log("开始生成装饰物");
  decorationObj = co_await Make(decorationPath);
  // The map is touched only if the loaded scene has a Decoration.
  if (auto* things = decorationObj ? decorationObj->Get<Decoration>() : nullptr) things->Surround(*map);
  if (!arena->arenaPlanePrefabPath.empty()) DebugExtend::Log("开始生成水平面");
  waterPlane = co_await Make(arena->arenaPlanePrefabPath);

  DebugExtend::Log("开始更换天空盒");
  // Without a sky material the sky and the fog stay off, as Clear left them.
  if (arena->arenaSkyBoxMaterialPath.empty()) co_return;
  const auto sky =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::Material>(arena->arenaSkyBoxMaterialPath);
  engine::Surroundings* surroundings = CameraManager::Instance().Surroundings();
  if (!surroundings) co_return;
  surroundings->sky = true;
  surroundings->skyPicture = sky->sprite;
  // One colour from top to bottom, unless there is a ground plane to blend with.
  surroundings->skyTop = surroundings->skyBottom = sky->Get("_BaseColor", Colour{});
  if (const auto* ground = waterPlane ? waterPlane->Get<GroundPlane>() : nullptr) {
    // From above, the ground lies before most of the sky, and before all fog.
    surroundings->skyBottom = ground->colour;
    // A third of the way from the ground's colour to the sky's: a channel of 0.2 below and 1.0
    // above gives 0.48.
    surroundings->skyTop = Lerp(ground->colour, surroundings->skyTop, 0.35f);
  }
  // Two arenas lie in blue mist.
  surroundings->fog = arena->id == "1006" || arena->id == "1010";
  // Set even without fog, as only the flag above decides whether it is seen.
  surroundings->fogDensity = 1;
  surroundings->fogColour = {31 / 255.f, 127 / 255.f, 234 / 255.f, 1};
}

void BattleScenery::LayGround(const engine::SceneTemplate& ground) {
  groundPlane = ground.Instantiate();
  // Switched off at once, so it is there but not drawn.
  groundPlane->SetActive(false);
  DebugExtend::Log("创建地面完成" + groundPlane->Name());
}

void BattleScenery::Clear() {
  for (const auto& part : {decorationObj, waterPlane, groundPlane}) {
    // Parts that were never made are empty and skipped, so this can be called at any time.
    if (part) engine::Destroy(part.Get());
  }
  if (engine::Surroundings* surroundings = CameraManager::Instance().Surroundings()) {
    // With both off, the plain background colour below is what remains.
    surroundings->sky = surroundings->fog = false;
    surroundings->background = {81 / 255.f, 93 / 255.f, 106 / 255.f, 0};
  }
}

}  // namespace GameModule

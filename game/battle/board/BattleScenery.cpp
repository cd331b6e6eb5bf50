#include "game/battle/board/BattleScenery.h"

#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

using engine::Colour;

namespace {

engine::Task<engine::SceneObject*> Place(std::string path) {
  if (path.empty()) co_return nullptr;
  const AssetsModule::Template thing =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(path);
  co_return thing->Instantiate();
}

}  // namespace

engine::Task<> BattleScenery::Show(std::string decorationPath, const DataModule::GlobalArenaInfo* arena) {
  Clear();
  decorationObj = co_await Place(decorationPath);
  waterPlane = co_await Place(arena->arenaPlanePrefabPath);
  engine::Surroundings* surroundings = CameraManager::Instance().Surroundings();
  if (!surroundings || arena->arenaSkyBoxMaterialPath.empty()) co_return;
  const auto sky = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::Material>(
      arena->arenaSkyBoxMaterialPath);
  const Colour colour = sky->Get("_BaseColor", Colour{});
  surroundings->sky = true;
  surroundings->skyPicture = sky->sprite;
  surroundings->skyTop = surroundings->skyBottom = colour;
  // Two arenas lie at the sea, and far away everything is blue.
  surroundings->fog = arena->id == "1006" || arena->id == "1010";
  surroundings->fogDensity = 1;
  surroundings->fogColour = {31 / 255.f, 127 / 255.f, 234 / 255.f, 1};
}

void BattleScenery::Clear() {
  if (decorationObj) engine::Destroy(decorationObj.Get());
  if (waterPlane) engine::Destroy(waterPlane.Get());
  if (engine::Surroundings* surroundings = CameraManager::Instance().Surroundings()) {
    surroundings->sky = surroundings->fog = false;
    surroundings->background = {81 / 255.f, 93 / 255.f, 106 / 255.f, 0};
  }
}

}  // namespace GameModule

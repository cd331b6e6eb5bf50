#pragma once

#include <string>

#include "engine/base/Registry.h"
#include "engine/base/Result.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

// Scenes of their own, which `--tool NAME` starts in place of the game, with their own folder for whatever they keep.
// Each enters itself: const DeveloperScenes::Entry editor("MapEditor", [] { ...; return engine::Result<>(); });
struct DeveloperScenes : engine::Registry<DeveloperScenes, engine::Result<> (*)()> {
  // Fails with the names that there are.
  static engine::Result<> Start(const std::string& name);
  // What most of them stand on: the tables, a new player, a camera, and panels. Steps the game until they are there.
  static engine::Result<> SetStage();
  // A layout over the whole screen, for scenes that have no panels otherwise.
  static engine::SceneObject* ShowLayout(const char* name);
};

}  // namespace GameModule

#pragma once

#include "engine/base/Registry.h"

namespace CoreModule {

// What stands in the start scene besides the game, made anew at every reload. Rooms above enter it:
//   const CoreModule::SceneParts::Entry tools("DeveloperTools", [] { ... });
struct SceneParts : engine::Registry<SceneParts, void (*)()> {};

}  // namespace CoreModule

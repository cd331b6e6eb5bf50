#pragma once

#include "engine/base/Result.h"

namespace CoreModule {

// Starts the game in the empty scene: the servers behind it, then the start scene with its launcher. Fails with one
// sentence for the player.
engine::Result<> StartGame();

// Everything that the start scene holds; run again at every reload.
void BuildStartScene();

}  // namespace CoreModule

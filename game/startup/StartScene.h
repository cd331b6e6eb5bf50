#pragma once

#include "engine/base/Result.h"

namespace CoreModule {

// Starts the game in the empty scene: the servers behind it, then the start scene with its launcher. Fails with one
// sentence for the player.
engine::Result<> StartGame();

// The servers alone, and the account that this computer offers. Data are kept where the program keeps its own.
engine::Result<> StartServers();

// What talks with them: the servers' clock, and the accounts.
void BuildConnection();

// Everything that the start scene holds; run again at every reload.
void BuildStartScene();

}  // namespace CoreModule

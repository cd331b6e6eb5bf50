#pragma once

#include "engine/scene/Component.h"

namespace CoreModule {

// The start scene's one component that brings the game up. All managers hang below its object and go with it.
class GameLauncher : public engine::Component {};

}  // namespace CoreModule

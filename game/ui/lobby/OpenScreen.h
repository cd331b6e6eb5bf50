#pragma once

#include <string_view>

#include "game/ui/framework/PanelArgs.h"

namespace UIModule {

// Opens a panel by its asset path; tells the player that it is still to come when nobody has built it yet.
void OpenScreen(std::string_view path, UIFramework::PanelArgs args = {});

}  // namespace UIModule

#pragma once

#include <string_view>

#include "game/ui/framework/PanelArgs.h"

namespace UIModule {

// Opens a panel by its asset path. One without a layout says that it comes soon.
void OpenScreen(std::string_view path, UIFramework::PanelArgs args = {});

}  // namespace UIModule

#pragma once

#include <string_view>

#include "game/ui/framework/PanelArgs.h"

namespace UIModule {

// Opens a panel by its asset path. While nobody has built it, players read what it will be: the text
// "Coming_SeasonPassPanel", or "Coming soon" without one.
void OpenScreen(std::string_view path, UIFramework::PanelArgs args = {});

}  // namespace UIModule

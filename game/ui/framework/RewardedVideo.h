#pragma once

#include <functional>
#include <string>

namespace UIFramework {

// Shows a video that earns something, and calls back once it was watched to its end; never where it was closed before.
// Then it counts for the player, under its placement. Nothing while one runs. See also AdButtonExtend.
void WatchVideo(std::string placement, std::function<void()> reward);

}  // namespace UIFramework

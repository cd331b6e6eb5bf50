#pragma once

#include <string>

#include "engine/base/Result.h"
#include "engine/render/Picture.h"

// Pictures of anything that an asset key stands for but panels: units, buildings, tiles, effects, sprites, moving
// pictures. For looking at them while they are made.

// What stands in the world stands on plain ground, as the battle's camera sees it; an effect is caught in its bloom.
engine::Result<engine::Picture> ViewThing(const std::string& key, int size = 1080);

// All keys that the game names, in sheets by family: FOLDER/figure-1.png, FOLDER/portrait-1.png ...
engine::Result<> ViewAllThings(const std::string& folder);

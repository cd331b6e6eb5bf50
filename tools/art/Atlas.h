#pragma once

#include <string>
#include <vector>

#include "tools/art/Pixels.h"
#include "tools/art/Recipes.h"

namespace art {

struct Drawn {
  Picture picture;
  std::uint64_t hash = 0;
  Pixels pixels;
};

// Packs the pictures into NAME-0.png, NAME-1.png ... below the folder and writes NAME.atlas, one line for each picture:
// name page x y width height, border left top right bottom, pivot x y (from 0 to 1, from the lower left corner).
// False when a file could not be written.
bool WriteAtlas(const std::string& folder, const std::string& name, std::vector<Drawn*> pictures);

}  // namespace art

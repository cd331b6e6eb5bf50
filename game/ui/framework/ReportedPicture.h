#pragma once

#include <string>

#include "engine/task/Task.h"

namespace engine {
class Image;
}

namespace UIFramework {

// ShowPicture for pictures whose loss the log tells in its own words: what failed, and behind it why. The image keeps
// what it shows.
engine::Task<> ShowReportedPicture(engine::Image* image, std::string path, std::string failure);

}  // namespace UIFramework

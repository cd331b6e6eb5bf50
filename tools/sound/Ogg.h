#pragma once

#include <string>

#include "tools/sound/Voices.h"

namespace sound {

// A whole Ogg Vorbis file. The same sound always gives the same bytes.
std::string ToOgg(const Stereo& sound, double quality);

}  // namespace sound

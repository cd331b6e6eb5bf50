#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/sound/Voices.h"

namespace sound {

// What a recipe asks to be played, and how the whole of it sounds.
struct Score {
  std::string name;
  std::vector<Note> notes;
  // In seconds; 0 for a sound that ends when its last note has rung out.
  double loop = 0;
  double gain = 0.7, room = 0.12;
  // Where it is faded out, in seconds; 0 lets it ring.
  double end = 0;
  // The recipe itself, to tell what changed.
  std::string text;
};

// Reads the recipes of one file; docs/content.md tells how they are written. Problems are told as "file:line: text".
std::vector<Score> ReadScores(const std::string& path, std::string_view text, std::vector<std::string>& problems);

// Plays it all, adds the room and brings it to its volume.
Stereo Perform(const Score& score);

}  // namespace sound

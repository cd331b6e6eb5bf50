#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace sound {

constexpr int kRate = 44100;

// One played note: when (in seconds), with which voice, how high (in hertz), how long the player holds it.
struct Note {
  double at = 0;
  std::string voice;
  double pitch = 440, length = 0.3, volume = 0.5;
  // From -1 (left) to 1 (right).
  double pan = 0;
  // Where a sliding voice ends, in hertz; 0 for a steady one.
  double slide = 0;
};

struct Stereo {
  std::vector<float> left, right;
};

bool HasVoice(std::string_view voice);
// Adds the note with all its ringing. In a loop, what rings past the end goes on at the start.
void Play(const Note& note, Stereo& into, bool loop);

}  // namespace sound

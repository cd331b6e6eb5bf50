#pragma once

#include <string>

#include "engine/base/Vec.h"

namespace engine {

// A movement of a figure on the board, told by rule and computed while drawing. Rules may read its length without any
// picture or graphics.
struct Clip {
  // Stand: now and then a little hop. Walk: hops from side to side. Strike: draws back, hits, returns. Fall: tips over
  // and fades. Rise: the way back up. Cast: leaps and comes down hard.
  enum class Motion { Stand, Walk, Strike, Fall, Rise, Cast };

  std::string name;
  Motion motion = Motion::Stand;
  // In seconds at speed 1.
  float length = 1;
  bool loop = true;
  // How far it swings out.
  float strength = 1;
};

// How a figure differs from one that stands still.
struct Pose {
  // In units of the board: upwards, and along the way that it faces.
  float rise = 0, advance = 0;
  // In degrees, towards where it faces.
  float lean = 0;
  float alpha = 1;
};

// Before its start a clip stands at its beginning; one that does not loop holds its end.
Pose PoseOf(const Clip& clip, float seconds);
Pose Blend(const Pose& from, const Pose& to, float t);
// One on top of the other.
Pose operator+(const Pose& a, const Pose& b);

}  // namespace engine

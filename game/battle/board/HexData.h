#pragma once

#include <string>

#include "engine/base/Vec.h"

namespace GameModule {

// A tile as a text, "q_r".
struct HexData {
  std::string key;
  // q and r are those of the key.
  bool hadSetQR = false;
  int q = 0, r = 0;

  void SetKey(engine::Vec3 worldPos);
  engine::Vec3 GetPosition();
};

}  // namespace GameModule

#pragma once

#include <deque>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Vec.h"

namespace engine {

class DrawList;
struct Camera;

// A band through points of the board, as wide as told at its two ends.
void DrawLine(DrawList& list, const Camera& camera, const std::vector<Vec3>& points, float startWidth, float endWidth,
              Colour start, Colour end);

// What something leaves behind where it flies, for a while.
class Trail {
 public:
  float seconds = 0.4f;
  // At the moving end, and where it vanishes.
  float width = 0.3f, widthAtEnd = 0;
  Colour colour, colourAtEnd{1, 1, 1, 0};

  void Update(Vec3 position, double now);
  void Clear() { points_.clear(); }
  void Draw(DrawList& list, const Camera& camera) const;

 private:
  struct Point {
    Vec3 at;
    double time;
  };
  // The newest first.
  std::deque<Point> points_;
};

}  // namespace engine

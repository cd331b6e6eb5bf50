/*
 * Draws a band through projected points, and keeps a trail of timed points that feeds it, dropping
 * from the back what is older than `seconds`.
 */
#include "engine/render/Trail.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace engine {

void DrawLine(DrawList& list, const Camera& camera, const std::vector<Vec3>& points, float startWidth, float endWidth,
              Colour start, Colour end) {
  if (points.size() < 2) return;
  // One projection about the first point serves them all, and its scale turns the widths from
  // units into pixels.
  const Projection project(camera, points.front());
  std::vector<Vec2> pixels;
  pixels.reserve(points.size());
  for (const Vec3 point : points) pixels.push_back(project(point));
  const Transform2 before = list.CurrentTransform();
  list.SetTransform({});
  const float unit = project.x.Length();
  list.Line(pixels, startWidth * unit, endWidth * unit, start, end);
  list.SetTransform(before);
}

void Trail::Update(Vec3 position, double now) {
  while (!points_.empty() && now - points_.back().time > seconds) points_.pop_back();
  // A point for every small step; the newest one always goes with the thing itself.
  if (points_.size() > 1 && Distance(points_[0].at, points_[1].at) < width * 0.3f) {
    // Moves the newest point but keeps its time; at width 0.3 another is added once it is 0.09
    // from the one before.
    points_.front() = {position, points_.front().time};
  } else {
    points_.push_front({position, now});
  }
}

void Trail::Draw(DrawList& list, const Camera& camera) const {
  std::vector<Vec3> points;
  for (const Point& point : points_) points.push_back(point.at);
  DrawLine(list, camera, points, width, widthAtEnd, colour, colourAtEnd);
}

}  // namespace engine

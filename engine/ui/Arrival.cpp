/*
 * Staggers the cells of a page: Begin stores the question, the next OnPaint answers it and starts
 * the clock, and OnTick asks for repaints until the last cell has come.
 */
#include "engine/ui/Arrival.h"

#include <algorithm>

#include "engine/base/Clock.h"

namespace engine {

namespace {

constexpr double kApart = 0.03, kSeconds = 0.2;

}  // namespace

void Arrival::Begin(SceneObject& page, Cells cells) {
  Arrival& arrival = *page.GetOrAdd<Arrival>();
  arrival.find_ = std::move(cells);
  arrival.cells_.clear();
  Changed();
}

float Arrival::Of(const SceneObject& element) const {
  const auto cell = std::find(cells_.begin(), cells_.end(), &element);
  if (cell == cells_.end()) return 1;
  // Each cell starts 0.03 after the one before: at 0.16 the third has run 0.1 of its 0.2 and
  // stands at 0.5.
  const double since = Clock::RealTime() - began_ - kApart * static_cast<double>(cell - cells_.begin());
  return Clamp01(static_cast<float>(since / kSeconds));
}

void Arrival::OnPaint(Painter& painter) {
  if (const Cells find = std::exchange(find_, {})) {
    for (const SceneObject* cell : find(Object())) cells_.push_back(cell);
    began_ = Clock::RealTime();
  }
  // Put back in OnPaintEnd, so arrivals can nest.
  outer_ = painter.arrival;
  if (!cells_.empty()) painter.arrival = this;
}

void Arrival::OnPaintEnd(Painter& painter) {
  painter.arrival = outer_;
}

void Arrival::OnTick() {
  if (cells_.empty()) return;
  Changed();
  if (Clock::RealTime() - began_ > kApart * static_cast<double>(cells_.size()) + kSeconds) cells_.clear();
}

}  // namespace engine

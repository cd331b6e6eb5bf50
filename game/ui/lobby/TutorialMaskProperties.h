#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/render/Material.h"
#include "engine/ui/Graphic.h"

namespace Wayfinch {

// Darkens the screen but for up to ten openings with round corners.
class TutorialMaskProperties : public engine::Graphic {
 public:
  // Whether a touch at this place stays here. Without it all do.
  std::function<bool(engine::Vec2)> keeps;

  // How round the corners are, from 0 to 1.
  void OpenMask(float radianRatio) { _radianRatio = radianRatio * 0.7f; }
  // What the openings show.
  void SetMask(const std::vector<engine::Rect>& targets);
  // The same for a single one that closes in from beyond the screen's edges; progress goes from 0 to 1.
  void SetMask(engine::Rect target, float progress);
  // Of the first opening; none when there is none.
  const engine::Rect* MainOpening() const { return openings_.empty() ? nullptr : &openings_.front(); }

  void OnCreated() override;
  void OnPaint(engine::Painter& painter) override { PaintMaterial(painter); }
  bool HitAt(engine::Vec2 point) const override { return !keeps || keeps(point); }

 private:
  engine::Rect Opening(engine::Rect target) const;
  void SetProperties();

  float _radianRatio = 1;
  std::vector<engine::Rect> openings_;
};

}  // namespace Wayfinch

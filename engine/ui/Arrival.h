#pragma once

#include <functional>
#include <vector>

#include "engine/ui/UiPart.h"

namespace engine {

// Lets the cells of a page rise into their places and fade in, one after another. Only their picture moves: each can be
// touched where it will stand, from the first moment on.
class Arrival : public UiPart {
 public:
  // In the order in which they come. Asked once everything has its place.
  using Cells = std::function<std::vector<SceneObject*>(SceneObject& page)>;
  static void Begin(SceneObject& page, Cells cells);

  // How far a cell has come, from 0 to 1; 1 for everything else.
  float Of(const SceneObject& element) const;

  void OnPaint(Painter& painter) override;
  void OnPaintEnd(Painter& painter) override;
  void OnTick() override;

 private:
  // Until the next frame is painted.
  Cells find_;
  // Only compared.
  std::vector<const SceneObject*> cells_;
  double began_ = 0;
  const Arrival* outer_ = nullptr;
};

}  // namespace engine

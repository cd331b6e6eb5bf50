#pragma once

#include "engine/scene/Component.h"

namespace engine {

class DrawList;

// A component that draws behind the panels while it is active: the board with its units, the map of a city.
class StagePainter : public Component {
 public:
  // In pixels from the lower left corner of the screen, until the list is told another transform.
  virtual void Paint(DrawList& list) = 0;
  // Whether the picture would differ from the last one.
  virtual bool HasChanged() const { return true; }

  void OnEnabled() override;
  void OnDisabled() override;

  // --- For the frame
  static bool AnyHasChanged();
  static void PaintAll(DrawList& list);

 protected:
  // Higher orders lie on top.
  explicit StagePainter(int order = 0) : order_(order) {}

 private:
  int order_;
};

}  // namespace engine

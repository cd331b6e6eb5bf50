#pragma once

#include <string>

#include "engine/base/Vec.h"
#include "engine/scene/Component.h"

namespace GameModule {

// Lets the player turn a model on a panel by dragging it sideways. It needs a HitArea.
class ModelRotateBehaviour : public engine::Component {
 public:
  // The card whose model it is; some models turn about their own axis.
  void Init(std::string id) { _id = std::move(id); }
  bool isRotateSelf() const;

  // Degrees a second for each pixel.
  float rotationSpeed = 100;

  void OnTick() override;

 private:
  bool isRotating = false;
  engine::Vec2 initialMousePosition;
  std::string _id;
};

}  // namespace GameModule

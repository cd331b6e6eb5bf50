#pragma once

#include "engine/scene/SceneObject.h"

namespace UIModule {

// An element that follows something in the world. UIHUDManager places it.
class IHUDElement {
 public:
  engine::Ref<engine::SceneObject> Target;
  // Above it, in units of the screen.
  float YOffset = 0;
  // The element itself, and the area in which it is placed.
  engine::Ref<engine::SceneObject> ElementRect, LayerRect;

  virtual void Init(engine::SceneObject* target, float yOffset) = 0;

 protected:
  ~IHUDElement() = default;
};

}  // namespace UIModule

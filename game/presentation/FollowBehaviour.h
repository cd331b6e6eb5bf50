#pragma once

#include "engine/scene/SceneObject.h"

namespace GameModule {

// Keeps a pooled object where another one is, and returns it to its pool when that ends or returns to its own. Rests
// until it is told whom to follow, and again when its object is switched off.
class FollowBehaviour : public engine::Component {
 public:
  void InitInfo(engine::SceneObject* follow);

  void OnCreated() override;
  void OnTick() override;
  void OnDisabled() override;

 private:
  engine::Life<engine::SceneObject> followTransform;
};

}  // namespace GameModule

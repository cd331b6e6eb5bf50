#pragma once

#include <functional>

#include "engine/base/Callbacks.h"
#include "engine/scene/SceneObject.h"

namespace UtilsModule {

// Tells when its object goes; see SceneObjectExtend::OnDestroy.
class RegisterOnSceneObject : public engine::Component {
 public:
  engine::Callbacks<> onDestroy;
  void OnDestroyed() override { onDestroy(); }
};

namespace SceneObjectExtend {
// True when it changed something.
inline bool SetActiveLight(engine::SceneObject& object, bool active) {
  if (object.ActiveSelf() == active) return false;
  object.SetActive(active);
  return true;
}
inline void OnDestroy(engine::SceneObject& object, std::function<void()> callback) {
  object.GetOrAdd<RegisterOnSceneObject>()->onDestroy.Add(std::move(callback));
}
}  // namespace SceneObjectExtend

}  // namespace UtilsModule

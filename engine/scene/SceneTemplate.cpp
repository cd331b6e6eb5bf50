/*
 * Makes scene objects by running a stored function anew for each copy, then names the result and,
 * if asked, places it in the world.
 */
#include "engine/scene/SceneTemplate.h"

#include "engine/scene/Scene.h"

namespace engine {

SceneTemplate SceneTemplate::Of(std::string name, std::function<void(SceneObject&)> build) {
  return {name, [name, build = std::move(build)](SceneObject* parent, bool active) {
            SceneObject* object = SceneObject::Create(name, parent, active);
            build(*object);
            return object;
          }};
}

SceneObject* SceneTemplate::Instantiate(SceneObject* parent, bool active) const {
  const Scene::Assembly assembly;
  SceneObject* object = make_(parent, active);
  // Replaces whatever name make_ gave the root.
  if (object) object->SetName(name_);
  return object;
}

SceneObject* SceneTemplate::Instantiate(Vec3 position, Quat rotation, SceneObject* parent, bool active) const {
  // Outlasts the one inside the call below, so the hooks still wait while position and rotation
  // are set.
  const Scene::Assembly assembly;
  SceneObject* object = Instantiate(parent, active);
  if (object) {
    object->SetPosition(position);
    object->SetRotation(rotation);
  }
  return object;
}

}  // namespace engine

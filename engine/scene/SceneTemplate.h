#pragma once

#include <functional>
#include <string>

#include "engine/scene/SceneObject.h"

namespace engine {

// What copies of an object are made from: a tile, an effect, a panel's cell. Shared and never changed.
class SceneTemplate {
 public:
  // Makes one copy; null when that is impossible.
  using Make = std::function<SceneObject*(SceneObject* parent, bool active)>;
  SceneTemplate(std::string name, Make make) : name_(std::move(name)), make_(std::move(make)) {}
  // From what gives a new object its components and children.
  static SceneTemplate Of(std::string name, std::function<void(SceneObject& root)> build);

  const std::string& Name() const { return name_; }

  // Components get their hooks when the whole copy stands. It is named like the template.
  SceneObject* Instantiate(SceneObject* parent = nullptr, bool active = true) const;
  // At this place in the world, which the first hooks already see.
  SceneObject* Instantiate(Vec3 position, Quat rotation = {}, SceneObject* parent = nullptr, bool active = true) const;

 private:
  std::string name_;
  Make make_;
};

}  // namespace engine

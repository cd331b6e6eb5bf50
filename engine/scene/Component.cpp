/*
 * Switches a component on or off and names its class; a changed flag goes through UpdateActive,
 * which decides whether hooks run.
 */
#include "engine/scene/Component.h"

#include "engine/base/ClassName.h"
#include "engine/scene/Scene.h"

namespace engine {

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  UpdateActive();
}

bool Component::ActiveAndEnabled() const {
  return enabled_ && Alive() && object_->ActiveInTree();
}

std::string Component::TypeName() const {
  return std::string(SimpleName(ClassName(*this)));
}

}  // namespace engine

#include "engine/scene/Component.h"

#include <cxxabi.h>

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
  return PlainTypeName(typeid(*this));
}

std::string PlainTypeName(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                    std::free);
  std::string name = status == 0 ? full.get() : type.name();
  name = name.substr(0, name.find('<'));
  const auto colon = name.rfind(':');
  return colon == std::string::npos ? name : name.substr(colon + 1);
}

}  // namespace engine

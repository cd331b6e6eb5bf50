// Names of classes at run time, for object names, keys and error texts: "DataModule.PlayerCoreData".
#pragma once

#include <string_view>
#include <typeinfo>

namespace engine {

std::string_view ClassName(const std::type_info& type);

template <class T>
std::string_view ClassName() {
  return ClassName(typeid(T));
}
// The class that the object really has, if it has virtual methods.
template <class T>
std::string_view ClassName(const T& object) {
  return ClassName(typeid(object));
}

// Without the namespace and without template arguments: "PlayerCoreData".
constexpr std::string_view SimpleName(std::string_view className) {
  className = className.substr(0, className.find('<'));
  return className.substr(className.rfind('.') + 1);
}

}  // namespace engine

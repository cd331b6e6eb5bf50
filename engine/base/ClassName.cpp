/*
 * Turns a type's mangled name into a dotted one on first use and keeps it; the returned view stays
 * good because the map's elements do not move when it grows.
 */
#include "engine/base/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>
#include <mutex>
#include <typeindex>

#include "engine/base/Text.h"

namespace engine {

std::string_view ClassName(const std::type_info& type) {
  static std::mutex mutex;
  static std::unordered_map<std::type_index, std::string> names;
  const std::lock_guard lock(mutex);
  std::string& name = names[type];
  if (name.empty()) {
    char* plain = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    name = ReplaceAll(ReplaceAll(plain ? plain : type.name(), "(anonymous namespace)::", ""), "::", ".");
    std::free(plain);
  }
  return name;
}

}  // namespace engine

#pragma once

#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace engine {

// The files that come with the program and are only read; see Program::ShippedFolder.
class Shipped {
 public:
  static std::string Path(std::string_view name);
  static Result<std::string> Read(std::string_view name);
};

}  // namespace engine

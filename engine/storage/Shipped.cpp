#include "engine/storage/Shipped.h"

#include <filesystem>

#include "engine/storage/Files.h"

namespace engine {

std::string Shipped::Path(std::string_view name) {
  static const std::string folder = [] {
    std::error_code error;
    return (std::filesystem::read_symlink("/proc/self/exe", error).parent_path() / "assets/").string();
  }();
  return folder + std::string(name);
}

Result<std::string> Shipped::Read(std::string_view name) {
  return Files::Read(Path(name));
}

}  // namespace engine

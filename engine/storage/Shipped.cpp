/*
 * Puts the shipped folder in front of a name and reads the resulting path through Files.
 */
#include "engine/storage/Shipped.h"

#include "engine/platform/Program.h"
#include "engine/storage/Files.h"

namespace engine {

std::string Shipped::Path(std::string_view name) {
  return Program::ShippedFolder() + "/" + std::string(name);
}

Result<std::string> Shipped::Read(std::string_view name) {
  return Files::Read(Path(name));
}

}  // namespace engine

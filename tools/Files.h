// For all programs that run while building: whole files in and out, and a stable hash to tell what changed.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace tools {

// False when the file cannot be read.
bool ReadFile(const std::string& path, std::string& text);
// Empty when the file cannot be read.
std::string ReadFile(const std::string& path);
// Leaves a file alone that already holds the text, so that nothing that stands on it is built anew. Otherwise writes
// beside it and renames, so that nobody reads half of it. False when it cannot be written.
bool WriteIfChanged(const std::string& path, std::string_view text);

constexpr std::uint64_t Hash(std::string_view text, std::uint64_t hash = 0xcbf29ce484222325) {
  for (const char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 0x100000001b3;
  return hash;
}
std::string HexOf(std::uint64_t value);

}  // namespace tools

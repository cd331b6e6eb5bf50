// Whole files in and out for the programs that run while building, and a stable hash to tell what changed.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace tools {

// False when the file cannot be read.
bool ReadFile(const std::string& path, std::string& content);
// Empty when the file cannot be read.
std::string ReadFile(const std::string& path);
// Writes beside the file and renames, so that nobody reads half of it, and makes missing folders. A file that already
// holds the text is left alone, so that nothing that stands on it is built anew. False when it cannot be written.
bool WriteFile(const std::string& path, std::string_view text);

constexpr std::uint64_t Hash(std::string_view text, std::uint64_t hash = 0xcbf29ce484222325) {
  for (const char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 0x100000001b3;
  return hash;
}
std::string HexOf(std::uint64_t value);

}  // namespace tools

// Whole files in and out, and a stable hash to tell what changed.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace art {

// Empty when the file cannot be read.
std::string ReadFile(const std::string& path);
// Writes beside the file and renames, so that nobody reads half of it; leaves a file alone that already holds the text.
bool WriteFile(const std::string& path, std::string_view text);

constexpr std::uint64_t Hash(std::string_view text, std::uint64_t hash = 0xcbf29ce484222325) {
  for (const char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 0x100000001b3;
  return hash;
}
std::string HexOf(std::uint64_t value);

}  // namespace art

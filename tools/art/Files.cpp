/*
 * Reads whole files and replaces them by renaming a finished copy over them, which WriteFile skips
 * when ReadFile returns the same text.
 */
#include "tools/art/Files.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace art {

std::string ReadFile(const std::string& path) {
  // Opened at its end, so that tellg gives the length to reserve.
  std::ifstream in(path, std::ios::binary | std::ios::ate);
  if (!in) return {};
  std::string text(static_cast<std::size_t>(in.tellg()), '\0');
  in.seekg(0);
  in.read(text.data(), static_cast<std::streamsize>(text.size()));
  return text;
}

// The folder must exist already: without it the stream does not open, and the failed flush gives
// false.
bool WriteFile(const std::string& path, std::string_view text) {
  std::error_code error;
  if (std::filesystem::file_size(path, error) == text.size() && !error && ReadFile(path) == text) return true;
  const std::string beside = path + "." + std::to_string(getpid());
  {
    std::ofstream out(beside, std::ios::binary);
    out.write(text.data(), static_cast<std::streamsize>(text.size()));
    if (!out.flush()) return false;
  }
  std::filesystem::rename(beside, path, error);
  return !error;
}

std::string HexOf(std::uint64_t value) {
  char text[17];
  std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(value));
  return text;
}

}  // namespace art

/*
 * Reads whole files and replaces them by renaming a finished copy over them, after WriteIfChanged
 * has compared the old content through ReadFile.
 */
#include "tools/Files.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace tools {

bool ReadFile(const std::string& path, std::string& text) {
  std::ifstream in(path, std::ios::binary);
  if (!in) return false;
  text.assign(std::istreambuf_iterator<char>(in), {});
  return true;
}

std::string ReadFile(const std::string& path) {
  std::string text;
  ReadFile(path, text);
  return text;
}

bool WriteIfChanged(const std::string& path, std::string_view text) {
  std::error_code error;
  // A file of another length is told apart without reading it; a missing one sets the error and is
  // written.
  if (std::filesystem::file_size(path, error) == text.size() && !error && ReadFile(path) == text) return true;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  // The process number keeps two programs writing the same path from sharing one unfinished file.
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
  // Sixteen digits and the closing zero: 255 gives 00000000000000ff.
  char text[17];
  std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(value));
  return text;
}

}  // namespace tools

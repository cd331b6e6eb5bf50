#include "tools/Files.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

namespace tools {

bool ReadFile(const std::string& path, std::string& content) {
  std::error_code none;
  if (std::filesystem::is_directory(path, none)) return false;
  std::ifstream in(path, std::ios::binary | std::ios::ate);
  if (!in) return false;
  content.resize(static_cast<std::size_t>(in.tellg()));
  in.seekg(0);
  return static_cast<bool>(in.read(content.data(), static_cast<std::streamsize>(content.size())));
}

std::string ReadFile(const std::string& path) {
  std::string content;
  return ReadFile(path, content) ? content : std::string();
}

bool WriteFile(const std::string& path, std::string_view text) {
  std::string old;
  if (ReadFile(path, old) && old == text) return true;
  std::error_code error;
  const std::filesystem::path folder = std::filesystem::path(path).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder, error);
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

}  // namespace tools

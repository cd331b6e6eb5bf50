/*
 * Walks the system's and the user's font folders with their subfolders and gathers the files whose
 * ending, in capitals or not, is that of a TrueType or OpenType font or collection.
 */
#include "engine/text/InstalledFonts.h"

#include <cstdlib>
#include <filesystem>

#include "engine/base/Text.h"

namespace engine {

std::vector<std::string> InstalledFonts() {
  namespace fs = std::filesystem;
  std::vector<fs::path> folders{"/usr/share/fonts", "/usr/local/share/fonts"};
  if (const char* home = std::getenv("HOME")) {
    folders.push_back(fs::path(home) / ".local/share/fonts");
    folders.push_back(fs::path(home) / ".fonts");
  }
  std::vector<std::string> fonts;
  for (const auto& folder : folders) {
    // Folders that cannot be read hold no fonts for us.
    std::error_code error;
    const auto options = fs::directory_options::skip_permission_denied;
    // A missing folder sets the error at once, and an error midway ends this folder only; the next
    // one is still walked.
    for (fs::recursive_directory_iterator it(folder, options, error), end; !error && it != end; it.increment(error)) {
      const std::string kind = Lower(it->path().extension().string());
      if (kind == ".ttf" || kind == ".otf" || kind == ".ttc") fonts.push_back(it->path().string());
    }
  }
  std::sort(fonts.begin(), fonts.end());
  return fonts;
}

}  // namespace engine

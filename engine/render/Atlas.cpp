/*
 * Reads the index of an atlas line by line into a map of sprites and makes a texture object for
 * each page up to the highest one named. Sprites of a page share its texture, and the first bad
 * line ends the loading with a failure.
 */
#include "engine/render/Atlas.h"

#include <fstream>
#include <sstream>

#include "engine/render/Texture.h"

namespace engine {

Result<std::unique_ptr<Atlas>> Atlas::Load(const std::string& path) {
  const auto fail = [&](const std::string& why) { return Failure{path + ": " + why}; };
  std::ifstream file(path);
  if (!file) return fail("cannot be opened");

  const std::string stem = path.substr(0, path.rfind('.'));
  std::vector<std::shared_ptr<Texture>> pages;
  auto atlas = std::make_unique<Atlas>();
  std::string line;
  // Remarks and empty lines are counted too, so the number matches what an editor shows.
  for (int number = 1; std::getline(file, line); ++number) {
    if (line.empty() || line[0] == '#') continue;
    std::istringstream words(line);
    std::string name;
    std::size_t page = 0;
    Sprite sprite;
    words >> name >> page >> sprite.x >> sprite.y >> sprite.width >> sprite.height >> sprite.left >> sprite.top >>
        sprite.right >> sprite.bottom >> sprite.pivot.x >> sprite.pivot.y;
    // The limit also catches a negative page, which wraps to a huge unsigned value and would keep
    // the loop below adding pages.
    if (!words || page > 99) return fail("line " + std::to_string(number) + " is not a sprite");
    while (pages.size() <= page) pages.push_back(Texture::FromFile(stem + "-" + std::to_string(pages.size()) + ".png"));
    sprite.texture = pages[page];
    // emplace leaves an existing entry as it is and reports false, which reveals a repeated name.
    if (!atlas->sprites_.emplace(name, sprite).second) {
      return fail("line " + std::to_string(number) + ": \"" + name + "\" is there twice");
    }
  }
  return atlas;
}

const Sprite* Atlas::Find(std::string_view name) const {
  const auto found = sprites_.find(name);
  return found == sprites_.end() ? nullptr : &found->second;
}

}  // namespace engine

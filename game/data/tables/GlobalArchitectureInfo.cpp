/*
 * Builds template paths for a building from one column that lists its variants between semicolons.
 * GetPath picks a variant by position, GetAllPath walks the list and skips blank pieces.
 */
#include "game/data/tables/GlobalArchitectureInfo.h"

#include "engine/base/Text.h"

namespace DataModule {

std::string GlobalArchitectureInfo::GetPath(bool play, int index) const {
  const auto variants = engine::Split(prefabPath, ';');
  if (index < 0 || static_cast<std::size_t>(index) >= variants.size()) return {};
  std::string path(variants[static_cast<std::size_t>(index)]);
  path += play ? "_Blue" : "_Red";
  // Index 1 of "a;b" on the player's side gives "b_Blue_New.prefab", or "b_Blue.prefab" in row
  // 1001.
  if (id != "1001") path += "_New";
  return path + ".prefab";
}

std::vector<std::string> GlobalArchitectureInfo::GetAllPath(bool play) const {
  std::vector<std::string> paths;
  for (const auto variant : engine::Split(prefabPath, ';'))
    if (!engine::IsBlank(variant)) paths.push_back(std::string(variant) + (play ? "_Blue.prefab" : "_Red.prefab"));
  return paths;
}

}  // namespace DataModule

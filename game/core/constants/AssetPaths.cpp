/*
 * Picks asset paths by the player's art variant, asking ABTestManager on every call. An answer is
 * therefore only right once Init has run; before that the old art is chosen.
 */
#include "game/core/constants/AssetPaths.h"

#include "game/core/abtest/ABTestManager.h"

namespace StrConstants {

std::string PathInArt(std::string_view oldArt, std::string_view newArt) {
  return std::string(SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest() ? newArt : oldArt);
}

// Swaps the folder and puts "New" before the rest: "SpriteUI/Bar.prefab" becomes
// "NewSpriteUI/NewBar.prefab", both under the same parent folder. A path that was already
// converted no longer starts with the old folder and comes back unchanged, so a second call does
// no harm.
std::string ArtVisualAssetPaths::GetCoreGameSpriteUIPath(std::string_view path) {
  if (!SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest() || !path.starts_with(CoreGameSpriteUiFolder)) {
    return std::string(path);
  }
  const std::string_view file = path.substr(CoreGameSpriteUiFolder.size());
  // A name that has the prefix keeps it single: "NewBar.prefab" stays "NewBar.prefab". The prefix
  // goes in front of all that follows the folder, so for "Boss/Bar.prefab" it would land on
  // "Boss", not on "Bar".
  return CoreGameNewSpriteUiFolder + (file.starts_with("New") ? "" : "New") + std::string(file);
}

}  // namespace StrConstants

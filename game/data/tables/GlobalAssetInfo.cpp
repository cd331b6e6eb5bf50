/*
 * Picks the icon and background paths of a resource, with the art flag asked before the level or
 * the columns of the old art.
 */
#include "game/data/tables/GlobalAssetInfo.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

std::string GlobalAssetInfo::IconSpritePath(int level) const {
  if (IsOn(TableFlag::ArtVisualV1IsBTest)) return NewIcon;
  if (level == -1) return defaultIconPath;
  const auto icons = engine::Split(iconPath, ';');
  // The level is clamped to the list: for "a;b;c" level 7 gives "c" and level -3 gives "a".
  return std::string(icons[static_cast<std::size_t>(std::clamp(level, 0, static_cast<int>(icons.size()) - 1))]);
}

std::string GlobalAssetInfo::IconSpinePath(int) const {
  return IsOn(TableFlag::ArtVisualV1IsBTest) ? NewIcon : iconPath;
}

std::string GlobalAssetInfo::BgIconPath() const {
  const std::string frame = ThingFrame(RareLevel());
  // ThingFrame is empty for a rarity outside 0 to 3; the row's own background then stands in.
  return frame.empty() ? iconBGPath : frame;
}

const std::string& GlobalAssetInfo::DefaultIconPath() const {
  return IsOn(TableFlag::ArtVisualV1IsBTest) ? NewIcon : defaultIconPath;
}

}  // namespace DataModule

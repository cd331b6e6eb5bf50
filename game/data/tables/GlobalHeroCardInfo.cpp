/*
 * Finds the badge and the level icons of a card from its columns.
 */
#include "game/data/tables/GlobalHeroCardInfo.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace DataModule {

std::string GlobalHeroCardInfo::TypeIconPath() const {
  constexpr std::pair<std::string_view, const char*> kSigns[] = {
      {"barracks", "02CoreGameBundle/Sprites/icon_BF_kp_10.png"},
      {"resources", "02CoreGameBundle/Sprites/icon_BF_kp_11.png"},
      {"defense", "02CoreGameBundle/Sprites/icon_BF_kp_9.png"}};
  for (const auto& [kind, sign] : kSigns) {
    if (kind == type) return sign;
  }
  // A kind not in the list has no badge.
  return {};
}

std::string GlobalHeroCardInfo::GetIconPath(int level) const {
  if (level == -2) return showModelPath;
  if (level == -1) return iconPath;
  auto icons = engine::Split(iconPath, ';');
  // Blank pieces go first, so they take up no level: in "a;;b" level 2 is "b", level 9 also "b"
  // and level 0 "a". The empty check must precede the clamp, whose upper bound would otherwise be
  // 0, below its lower bound 1.
  std::erase_if(icons, engine::IsBlank);
  if (icons.empty()) return {};
  return std::string(icons[static_cast<std::size_t>(std::clamp(level, 1, static_cast<int>(icons.size())) - 1)]);
}

}  // namespace DataModule

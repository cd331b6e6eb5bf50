#include "game/data/tables/GlobalHeroCardInfo.h"

#include <algorithm>

#include "engine/base/Text.h"

namespace DataModule {

std::string GlobalHeroCardInfo::TypeIconPath() const {
  const char* number = type == "barracks" ? "10" : type == "resources" ? "11" : type == "defense" ? "9" : nullptr;
  return number ? std::string("02CoreGameBundle/Sprites/icon_BF_kp_") + number + ".png" : std::string();
}

std::string GlobalHeroCardInfo::GetIconPath(int level) const {
  if (level == -2) return showModelPath;
  if (level == -1) return iconPath;
  auto icons = engine::Split(iconPath, ';');
  std::erase_if(icons, engine::IsBlank);
  if (icons.empty()) return {};
  return std::string(icons[static_cast<std::size_t>(std::clamp(level, 1, static_cast<int>(icons.size())) - 1)]);
}

}  // namespace DataModule

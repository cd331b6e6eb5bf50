#include "game/data/tables/IGlobalAssetsInfo.h"

namespace DataModule {

int IGlobalAssetsInfo::RareLevel() const {
  return static_cast<int>(engine::ParseEnum<DataModule::RareLevel>(RarityText()).value_or(DataModule::RareLevel::R));
}

const std::string& IGlobalAssetsInfo::NoText() {
  static const std::string none;
  return none;
}

std::string IGlobalAssetsInfo::ThingFrame(int rareLevel) {
  if (rareLevel < 0 || rareLevel > 3) return {};
  return "SpritesBundle/Brackenfall/bmp_BF_js_djk_" + std::to_string(rareLevel + 1) + ".png";
}

std::string IGlobalAssetsInfo::CardFrame(int rareLevel) {
  static constexpr int numbers[] = {9, 3, 4, 5};
  if (rareLevel < 0 || rareLevel > 3) return {};
  return "02CoreGameBundle/Sprites/HeroCardPanel/bmp_BF_kp_wzd_" + std::to_string(numbers[rareLevel]) + ".png";
}

}  // namespace DataModule

/*
 * Looks up the name, colour and effect paths of a rarity in one constant table. The getters go
 * through LookOf, which checks the range, so a new rarity needs its row in the table and no change
 * in the getters.
 */
#include "game/meta/cards/RareLevelManager.h"

#include "engine/base/Errors.h"
#include "game/core/tools/StringTool.h"

namespace GameModule {

using engine::Colour;

namespace {

// The name is a localization key. Light and buff are the ends of two asset names that differ for
// the same rarity, such as Violet and Purple for the epic one, so neither can stand for the other.
struct Look {
  const char* name;
  Colour colour;
  const char *light, *buff;
};
constexpr Look kCommon{"Hex_RareLevel_Common", Colour::Rgb(0x72ff78), "Green", "Green"};
// In the order of RareLevel.
constexpr Look kLooks[] = {kCommon,
                           {"Hex_RareLevel_Rare", Colour::Rgb(0x72f3ff), "Blue", "Blue"},
                           {"Hex_RareLevel_Epic", Colour::Rgb(0xf772ff), "Violet", "Purple"},
                           {"Hex_RareLevel_Legendary", Colour::Rgb(0xfed709), "Gold", "Yellow"},
                           kCommon,
                           kCommon};

const Look& LookOf(DataModule::RareLevel rareLevel) {
  const auto place = static_cast<std::size_t>(rareLevel);
  // A negative value becomes a huge one in the unsigned cast, so this one comparison catches both
  // ends.
  if (place >= std::size(kLooks)) throw engine::ArgumentOutOfRange("rareLevel");
  return kLooks[place];
}

}  // namespace

std::string RareLevelManager::GetRareName(DataModule::RareLevel rareLevel) const {
  return ToolModule::StringTool::GetLocalization(LookOf(rareLevel).name);
}

Colour RareLevelManager::GetRareColor(DataModule::RareLevel rareLevel) const {
  return LookOf(rareLevel).colour;
}

std::string RareLevelManager::GetLightPath(DataModule::RareLevel rareLevel) {
  return std::string("EffectsBundle/Spine/UpgraderCardPanel_Spine_") + LookOf(rareLevel).light;
}

std::string RareLevelManager::GetBuffPath(DataModule::RareLevel rareLevel) {
  // Epic gives "EffectsBundle/Effects/MagicBuff" + "Purple" + ".prefab"; the light path bears no
  // extension.
  return std::string("EffectsBundle/Effects/MagicBuff") + LookOf(rareLevel).buff + ".prefab";
}

}  // namespace GameModule

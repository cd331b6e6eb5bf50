#include "game/meta/maincity/CityLand.h"

#include "game/core/constants/ConfigIds.h"
#include "game/data/records/PositionKey.h"

namespace GameModule {

std::array<std::string, 6> CityLand::Around(std::string_view key) {
  // Keys step by 1.73 to the side: the way must be counted from the key, not from the place before it was rounded.
  constexpr float kAside = 1.7320508f;
  const engine::Vec3 from = DataModule::FromPositionKey(key);
  const auto at = [&](float x, float z) { return DataModule::ToPositionKey({from.x + x, from.y, from.z + z}); };
  return {at(-kAside, 1), at(0, 2), at(kAside, 1), at(kAside, -1), at(0, -2), at(-kAside, -1)};
}

bool CityLand::IsRegion(std::string_view tileType) {
  return tileType == StrConstants::TileType::TileNatureMountains || tileType == StrConstants::TileType::TileNatureLake;
}

}  // namespace GameModule

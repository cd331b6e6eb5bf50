/*
 * Turns a tile's position into its text key and back. The position first goes through GetKey, so
 * reading a key gives the position as keyed, which may differ from the one passed in.
 */
#include "game/data/records/PositionKey.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/tools/GenerateHexTool.h"
#include "game/core/tools/StringTool.h"

namespace DataModule {

std::string ToPositionKey(engine::Vec3 position) {
  const engine::Vec3 key = ToolModule::GenerateHexTool::GetKey(position);
  return engine::NumberText(key.x) + "_" + engine::NumberText(key.y) + "_" + engine::NumberText(key.z);
}

engine::Vec3 FromPositionKey(std::string_view key) {
  const std::vector<std::string_view> parts = engine::Split(key, '_');
  // Missing parts count as 0 and extra ones are ignored: "3_4" gives (3, 4, 0).
  const auto at = [&](std::size_t i) { return i < parts.size() ? ToolModule::StringTool::ToFloat(parts[i]) : 0; };
  return {at(0), at(1), at(2)};
}

}  // namespace DataModule

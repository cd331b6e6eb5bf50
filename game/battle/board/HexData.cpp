/*
 * Turns a world position into a "q_r" key and a key back into a position.
 */
#include "game/battle/board/HexData.h"

#include "engine/base/Text.h"
#include "game/battle/board/HexManager.h"
#include "game/core/tools/StringTool.h"

namespace GameModule {

void HexData::SetKey(engine::Vec3 worldPos) {
  const HexCoord coord = HexCoordAt(worldPos);
  q = coord.q;
  r = coord.r;
  hadSetQR = true;
  key = std::to_string(q) + "_" + std::to_string(r);
}

engine::Vec3 HexData::GetPosition() {
  // The key is parsed once at most, so changing it by hand later has no effect unless hadSetQR is
  // cleared.
  if (!std::exchange(hadSetQR, true)) {
    const auto parts = engine::Split(key, '_');
    q = ToolModule::StringTool::ToInt(parts.at(0));
    r = ToolModule::StringTool::ToInt(parts.size() > 1 ? parts[1] : "");
  }
  return HexManager::GetWorldPositionFromQR(q, r);
}

}  // namespace GameModule

/*
 * Converts between world positions and axial coordinates, ignoring height on the way in and
 * returning 0 for it on the way out.
 */
#include "game/battle/board/HexCoord.h"

#include <cmath>

namespace GameModule {
namespace {

// From a tile's centre to its corner; from the centre to an edge it is 1.
constexpr float kCornerDistance = 3.4641016f / 3;

}  // namespace

HexCoord HexCoordAt(engine::Vec3 position) {
  const float x = position.x / kCornerDistance, z = position.z / kCornerDistance;
  const float column = x * 0.6666667f, row = z * 0.57735026f + x * -0.33333334f, third = -column - row;
  double q = std::nearbyint(static_cast<double>(column));
  double r = std::nearbyint(static_cast<double>(row));
  const double s = std::nearbyint(static_cast<double>(third));
  // The three rounded values must sum to 0; if not, the one rounded furthest is derived from the
  // others. 0.45, 0.35 and -0.8 round to 0, 0 and -1, so q becomes 1.
  if (q + r + s != 0) {
    const double dq = std::abs(q - column), dr = std::abs(r - row), ds = std::abs(s - third);
    if (dq > dr && dq > ds) {
      q = -r - s;
    } else if (dr > ds) {
      r = -q - s;
    }
  }
  return {static_cast<std::int32_t>(q), static_cast<std::int32_t>(r)};
}

engine::Vec3 HexCentre(HexCoord coord) {
  const float q = static_cast<float>(coord.q), r = static_cast<float>(coord.r);
  return {kCornerDistance * 1.5f * q, 0, (q * 0.5f + r) * (kCornerDistance * 1.7320508f)};
}

}  // namespace GameModule

// The march from above: tiles, buildings, walls, and the ways of some units.
#pragma once

#include "engine/base/Result.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "tests/game/pathfinding/March.h"

namespace kit {

// Keeps a reference to the march, which must therefore outlive the picture. The trails are sized
// once, so the units must keep their number and order from then on.
class MarchPicture {
 public:
  explicit MarchPicture(const March& march) : march_(march), trails_(march.units.size()) {}

  // Notes where everybody stands.
  void Note() {
    for (std::size_t unit = 0; unit < trails_.size(); ++unit) trails_[unit].push_back(Place(unit));
  }

  // Draws the tiles first, then trails and units over them, so that later shapes cover earlier
  // ones. A failure to set up the graphics is handed back to the caller, as is the result of
  // writing the image.
  engine::Result<> Save(const std::string& path) {
    using engine::Colour;
    auto graphics = engine::Graphics::Offscreen(800, 1400);
    if (!graphics) return engine::Failure{graphics.Error()};
    engine::DrawList list;
    // One unit of the world is 36 pixels and its origin lies at (400, 680), so the point (5, 5)
    // comes to (580, 860).
    list.SetTransform({{36, 0}, {0, 36}, {400, 680}});
    list.SetSteadyScale(36);
    for (int index = 0; index < march_.board.Count(); ++index) {
      const HexNode& tile = march_.board.At(index);
      const engine::Vec2 centre{tile.WorldCenter.x, tile.WorldCenter.z};
      const Colour colour = Colour::Rgb(tile.IsEnemyHex ? 0xad4638 : 0x3577b4, tile.HasArchitecture ? 1 : .45f);
      std::vector<engine::DrawList::Corner> corners;
      for (int corner = 0; corner < 6; ++corner) {
        const float angle = static_cast<float>(corner) * engine::kPi / 3;
        corners.push_back({centre + engine::Vec2{std::cos(angle), std::sin(angle)} * 1.12f, {}, colour});
      }
      // Six corners make four triangles that share corner 0, so no centre point is needed.
      constexpr std::uint32_t fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5};
      list.Triangles(nullptr, corners, fan);
      for (int side = 0; side < kHexSides; ++side) {
        if (tile.Walls[side] == HexWallState::None) continue;
        // Turned by a quarter, along runs parallel to the side. The stroke reaches half a unit to
        // either way from its middle.
        const engine::Vec2 out = Outwards(static_cast<WallType>(side)), along{-out.y, out.x};
        const engine::Vec2 wall[] = {centre + out * .9f - along * .5f, centre + out * .9f + along * .5f};
        const Colour stone = Colour::Rgb(tile.Walls[side] == HexWallState::Enemy ? 0xffd5c8 : 0xbfe3ff);
        list.Line(wall, .14f, .14f, stone, stone);
      }
    }
    for (std::size_t unit = 0; unit < trails_.size(); ++unit) {
      const Colour colour = Colour::Rgb(march_.units[unit].camp == HexMoveCamp::Enemy ? 0xf19a86 : 0x6fb7ee);
      // March gives the camps out by turns, so units 0 and 1 of every ten are one of each. With
      // 400 units that makes 80 trails.
      if (unit % 10 < 2) list.Line(trails_[unit], .05f, .05f, colour.WithAlpha(.3f), colour);
      const engine::Vec2 at = Place(unit);
      // A square of .28 with corners rounded by half its width is a circle around the unit.
      list.FillRound({at.x - .14f, at.y - .14f, .28f, .28f}, .14f, colour);
    }
    (*graphics)->Begin(Colour::Rgb(0x3a2b52));
    (*graphics)->Draw(list);
    (*graphics)->End();
    return (*graphics)->Read().Save(path);
  }

 private:
  engine::Vec2 Place(std::size_t unit) const {
    const engine::Vec3 position = march_.units[unit].mover->Object().Position();
    return {position.x, position.z};
  }

  const March& march_;
  std::vector<std::vector<engine::Vec2>> trails_;
};

}  // namespace kit

#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

#include "BuildPaths.h"
#include "tests/game/pathfinding/MarchPicture.h"

// The sanitizers bring their own.
#ifndef BF_SANITIZE
namespace {

long allocations = 0;

}  // namespace

void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
  std::free(memory);
}
#endif

namespace {

using namespace GameModule;
using engine::Clock;

TEST(March, NobodyCrossesALivingEnemyWall) {
  Clock::Reset();
  kit::March march(400, 90, 3);
  std::vector<engine::Vec3> before(march.units.size());
  kit::MarchPicture picture(march);
  int crossings = 0;
  for (int frame = 0; frame < 3600; ++frame) {
    Clock::Advance(1 / 60.);
    for (std::size_t i = 0; i < before.size(); ++i) before[i] = march.units[i].mover->Object().Position();
    march.Frame();
    if (frame % 10 == 0 && frame < 900) picture.Note();
    for (std::size_t i = 0; i < before.size(); ++i) {
      const auto& unit = march.units[i];
      const HexCoord from = HexCoordAt(before[i]), to = HexCoordAt(unit.mover->Object().Position());
      if (from == to) continue;
      for (int side = 0; side < kHexSides; ++side) {
        const WallType out = static_cast<WallType>(side);
        if (from + Across(out) != to) continue;
        const HexWallState enemy = WallOf(OtherCamp(unit.camp));
        const bool wall =
            march.board.ReadWall({from, out}) == enemy || march.board.ReadWall({to, Opposite(out)}) == enemy;
        crossings += wall;
      }
    }
  }
  EXPECT_EQ(crossings, 0);
  EXPECT_GT(march.arrivals, 400);
  EXPECT_GT(march.fallenWalls, 5);
#ifndef BF_SANITIZE  // The graphics driver leaks.
  const engine::Result<> saved = picture.Save(BF_BUILD_DIR "/march.png");
  EXPECT_TRUE(saved) << saved.Error();
#endif
}

#ifndef BF_SANITIZE
TEST(March, ASteadyMarchAllocatesNothing) {
  Clock::Reset();
  kit::March march(400, 60, 4);
  const auto seconds = [&](int count) {
    for (int frame = 0; frame < 60 * count; ++frame) {
      Clock::Advance(1 / 60.);
      if (frame % 6 == 0) march.ChangeATile();
      march.Frame();
    }
  };
  seconds(30);
  const long warm = allocations;
  seconds(10);
  EXPECT_EQ(allocations - warm, 0);
}
#endif

}  // namespace

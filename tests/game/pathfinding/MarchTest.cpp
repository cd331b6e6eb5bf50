/*
 * Lets hundreds of units march for simulated minutes and checks two things: that nobody steps
 * through a hostile wall, and that a march that has warmed up takes no more memory from the heap.
 * The clock is reset before a march is built and advanced ahead of every frame, because the frame
 * number decides which camp steps.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <new>

#include "BuildPaths.h"
#include "tests/game/pathfinding/Crossings.h"
#include "tests/game/pathfinding/MarchPicture.h"

// The sanitizers bring their own.
#ifndef BF_SANITIZE
namespace {

long allocations = 0;

}  // namespace

void* operator new(std::size_t size) {
  // The array form of new ends up here as well by default. Memory comes from malloc, so both forms
  // of delete below have to hand it to free.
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
  kit::MarchPicture picture(march);
  kit::Crossings crossings;
  for (int frame = 0; frame < 3600; ++frame) {
    Clock::Advance(1 / 60.);
    march.Frame();
    // Ninety notes from the first fifteen seconds are enough for the trails.
    if (frame % 10 == 0 && frame < 900) picture.Note();
    for (std::size_t i = 0; i < march.units.size(); ++i) {
      crossings.Note(i, march.units[i].mover->Object().Position(), march.units[i].camp);
    }
  }
  EXPECT_EQ(crossings.count, 0);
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
  // The first thirty seconds let containers grow to their lasting size. The ten that count still
  // hold 100 tile changes, so rebuilding is measured along with walking.
  const long warm = allocations;
  seconds(10);
  EXPECT_EQ(allocations - warm, 0);
}
#endif

}  // namespace

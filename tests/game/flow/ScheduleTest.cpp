// When each side's units and the buildings get their share of time.
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSchedule.h"
#include "game/battle/units/RoleBehaviour.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;

// Checks which frames the schedule gives to enemies, players and buildings. Counted entities write
// down the current frame number whenever they are updated, and the test compares these lists after
// nine ticks. It then resets the schedule to see how one long frame is handled.
class Schedule : public BoardTest {};

template <class Base>
class Counted final : public Base {
 public:
  std::vector<int>* frames = nullptr;
  int* frame = nullptr;
  void MyUpdate() override {
    // Written down before the throw, so a failing update still counts as a turn.
    frames->push_back(*frame);
    if (fails) throw std::runtime_error("fails each time");
  }
  bool fails = false;
};

TEST_F(Schedule, SidesTakeTurns) {
  int frame = 0;
  std::vector<int> player, enemy, buildings;
  auto& registry = BattleRegistry::Instance();
  const auto add = [&]<class T>(T* entity, auto& list, std::vector<int>& frames) {
    // Both pointers must be set before the first tick, as MyUpdate follows them unchecked.
    entity->frames = &frames;
    entity->frame = &frame;
    list.Add(*entity);
    return entity;
  };
  const auto make = [] { return engine::SceneObject::Create("entity"); };
  std::vector<int> failing;
  add(make()->Add<Counted<RoleBehaviour>>(), registry.Roles(true), enemy);
  add(make()->Add<Counted<RoleBehaviour>>(), registry.Roles(false), player);
  add(make()->Add<Counted<RoleBehaviour>>(), registry.Roles(false), failing)->fails = true;
  add(make()->Add<Counted<ArchitectureBehaviour>>(), registry.Architectures(true), buildings);

  BattleSchedule schedule;
  for (frame = 1; frame <= 9; ++frame) schedule.Tick(1 / 60.f);
  EXPECT_EQ(enemy, (std::vector<int>{2, 4, 6, 8}));
  EXPECT_EQ(player, (std::vector<int>{3, 5, 7, 9}));
  // An entity that throws keeps its turns and does not cost its neighbour any.
  EXPECT_EQ(failing, player);
  EXPECT_EQ(buildings, (std::vector<int>{3, 6, 9}));

  // However long a frame was, nobody makes up for it.
  for (auto* frames : {&enemy, &player, &buildings}) frames->clear();
  schedule.Reset();
  schedule.Tick(0);
  // Half a second spans fifteen turns of a side at the pace above, yet each list gets one.
  schedule.Tick(0.5f);
  for (auto* frames : {&enemy, &player, &buildings}) EXPECT_EQ(frames->size(), 1u);
  // The registry is shared and its entities point at this test's local variables, so they must not
  // stay behind.
  registry.Roles(true).Clear();
  registry.Roles(false).Clear();
  registry.Architectures(true).Clear();
}

}  // namespace

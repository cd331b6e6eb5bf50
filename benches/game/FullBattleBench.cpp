/*
 * Builds a battle up to five barracks, or as far as twenty tiles bring it, runs it for a minute,
 * and reports how many units stand and how long one more step takes. Without a world or a started
 * battle the list of figures stays empty.
 */
#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/storage/Settings.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/core/tools/CheatManager.h"
#include "tests/game/board/BoardWorld.h"

// A battle under high pressure, a minute long: each barracks brings ten units a second, and nobody dies.
BENCH(HighPressure) {
  using namespace GameModule;
  const auto handler = engine::Log::SetHandler([](auto...) {});
  engine::Program::SetDevelopment(true);
  std::vector<bench::Figure> figures;
  if (kit::BoardWorld::Open()) {
    const kit::BoardWorld world;
    CheatManager::Instance().SetHighPressureScene(true);
    if (world.StartBattle()) {
      const auto barracks = [] {
        int count = 0;
        for (const bool isEnemy : {false, true}) {
          auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
          // A roleID longer than one character makes a barracks; an empty or one-character one
          // adds 0.
          for (int i = 0; i < buildings.Count(); ++i) count += buildings[i]->PropertyTemp->roleID.size() > 1;
        }
        return count;
      };
      for (int tiles = 0; tiles < 20 && barracks() < 5; ++tiles) SampleScenes::BuildOnLand(1);
      world.Seconds(60);
      const auto units = [](bool isEnemy) { return BattleRegistry::Instance().Roles(isEnemy).Count(); };
      if (!CoreGameManager::Gaming) return {{"the battle has ended", 1, "", 0}};
      // Ten a second make 600 units for each barracks, 3000 for five; 550 and 2700 lie a little
      // below. Braces evaluate in order, so the units are counted before the timed steps move the
      // battle on.
      figures = {{"after a minute: units", double(units(false) + units(true)), "", 2700, 0, true},
                 {"after a minute: units for each barracks", double(units(false) + units(true)) / barracks(), "", 550,
                  0, true},
                 {"after a minute: a frame", bench::MedianMicros([&] { world.Step(); }, 5) / 1000, "ms", 16}};
    }
    CheatManager::Instance().SetHighPressureScene(false);
  }
  engine::Program::SetDevelopment(false);
  engine::Settings::Shared().DeleteAll();
  engine::Log::SetHandler(handler);
  return figures;
}

/*
 * Measures building a battle board and telling all its tiles that one has opened. If the test
 * world cannot be opened, no figures are returned.
 */
#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "game/battle/board/GenerateHexBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "tests/game/board/BoardWorld.h"

// The largest boards have some two hundred tiles.
BENCH(Board) {
  using namespace kit;
  // Keeps the earlier log handler, which is put back at the end.
  const auto before = engine::Log::SetHandler([](auto...) {});
  std::vector<bench::Figure> figures;
  if (BoardWorld::Open()) {
    BoardWorld world;
    auto* maps = engine::SceneObject::Create("Maps")->Add<GenerateHexBehaviour>();
    CoreGameManager::NowPlayEdArenaID = "1015";
    maps->UseMap(DataModule::MapType::PolygonMap, "PolygonArena_1315");
    const auto generate = [&] {
      maps->Generate(GameType::PVP).Forget();
      // Generate's task is not awaited; these four steps give it frames to run in, and their cost
      // is part of the figure.
      for (int frame = 0; frame < 4; ++frame) BoardWorld::Step();
    };
    generate();
    const double generation = bench::MedianMicros(
        [&] {
          // A board already stands from the call before, so it is ended first; this is timed too.
          BoardWorld::Board().EndGame();
          generate();
        },
        1, 15);
    const auto tiles = std::to_string(BoardWorld::Board().allHexObjBehaviour.size());
    figures.push_back({"a new board of " + tiles + " tiles", generation / 1000, "ms", 5});

    // A board half of which is opened; one more tile.
    BoardWorld::Seconds(2);
    CoreGameManager::Gaming = true;
    for (const bool isEnemy : {false, true}) {
      for (int opened = 0; opened < 50; ++opened) {
        // Opens the first tile that can be opened and leaves the loop at once, then asks for the
        // tiles anew, since opening one can change which are open to choose. That makes at most 50
        // for each side.
        for (const auto& hex : BoardWorld::Board().StayHexes(isEnemy)) {
          if (!hex->canOpen) continue;
          hex->OpenHex(isEnemy);
          break;
        }
        BoardWorld::Seconds(0.5);
      }
    }
    // The list must not be empty here, as back() needs an element.
    HexBehaviour* last = BoardWorld::Board().HasHexes(false).back().Get();
    figures.push_back(
        {"one tile opens, all others hear of it",
         bench::MedianMicros(
             [&] { EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::HasHexOpen, last); }, 1,
             101) /
             1000,
         "ms", 0.5});
  }
  engine::Log::SetHandler(before);
  return figures;
}

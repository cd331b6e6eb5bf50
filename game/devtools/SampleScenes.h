#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace GameModule {

// What a player would first have to reach, for --view: some scenes by name, and any panel, opened with the arguments
// behind its name: ConfirmPanel["Really?", "There is no way back.", "Yes", true].
class SampleScenes {
 public:
  static bool Has(std::string_view name);
  // "Battle, March, ...": the scenes by name.
  static std::string Names();
  // Fills the empty scene and lets so many seconds of the game pass; without a number, as many as show it best.
  static engine::Result<> Show(std::string_view name, std::optional<double> seconds);

  // The tables, and a new player.
  static engine::Result<> LoadPlayer();
  // A battle with all that is seen of it, but without the rest of the game. Steps the game until it runs.
  static engine::Result<> StartBattle(bool isWeeklyClash = false);
  // Opens so many tiles of each side, wherever they may be opened, and lets them build.
  static void BuildOnLand(int tiles);
  // The buildings that stand now do nothing more, and whom they have trained is gone.
  static void StopBuildings();
};

}  // namespace GameModule

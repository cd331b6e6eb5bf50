#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Result.h"

// What the command line asks for.
struct Options {
  bool help = false;
  // No window and no sound; time is stepped and the picture is drawn off-screen.
  bool headless = false;
  // Ends after so much game time.
  std::optional<double> seconds;
  // How large all is that is drawn without a window; a pixel for each unit of the panels.
  int width = 1080, height = 2220;
  // The last frame goes into this PNG file.
  std::string picture;
  // The player's folder; empty for the desktop's usual place.
  std::string data;
  // A file of local test flags.
  std::string flags;
  std::optional<std::uint64_t> seed;
  std::string language;
  // Shows the developers' tools.
  bool developer = false;
  // Ways to play that are switched off for players.
  std::vector<std::string> modes;
  // A developers' scene in place of the game.
  std::string tool;
  // Draws one panel, unit, building or effect instead of starting the game, or all of them into a folder.
  std::string view, viewAll;

  static engine::Result<Options> Parse(const std::vector<std::string>& words);
  static std::string Help();
};

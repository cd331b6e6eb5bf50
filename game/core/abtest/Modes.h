#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"

namespace SDKModule {

// The ways to play that are switched off for players: names and plain booleans. Developers turn them on from the start
// with `--mode NAME`, tests set the boolean itself. Whoever has one enters it beside its boolean:
//
//   bool BattleModes::stakes = false;
//   const SDKModule::Modes::Entry entry("Stakes", BattleModes::stakes);
class Modes {
 public:
  struct Entry {
    Entry(const char* name, bool& on);
    const bool* on;
  };

  // Fails with the names that there are.
  static engine::Result<> TurnOn(std::string_view name);
  // Null when there is none.
  static bool* Find(std::string_view name);
  // By their names' order.
  static std::vector<std::string> Names();
};

}  // namespace SDKModule

#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace SDKModule {

// The ways to play that are switched off for players: names and plain booleans. Developers turn them on from the start
// with `--mode NAME`, tests set the boolean itself. Whoever has one enters it beside its boolean:
//
//   bool BattleModes::stakes = false;
//   const SDKModule::Modes::Entry entry("Stakes", BattleModes::stakes);
class Modes {
 public:
  // What is read only while the game starts can't be switched in a running one.
  enum class Read { Always, AtStart };
  struct Entry {
    Entry(const char* name, bool& on, Read read = Read::Always);
    const bool* on;
  };
  struct Mode {
    bool* on;
    Read read;
  };

  // Fails with the names that there are.
  static engine::Result<> TurnOn(std::string_view name);
  static const std::map<std::string, Mode, std::less<>>& All();
};

}  // namespace SDKModule

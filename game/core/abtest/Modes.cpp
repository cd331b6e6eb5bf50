/*
 * Keeps a register of named modes, each pointing to a boolean that its owner holds. Static Entry
 * objects fill the register while the program starts, and TurnOn later looks a name up and sets
 * the boolean through the pointer. Code that asks for a mode reads its own boolean and never needs
 * the register.
 */
#include "game/core/abtest/Modes.h"

#include <vector>

#include "engine/base/Text.h"

namespace SDKModule {

// A local static is made at its first use, so it exists even when an Entry in another source file
// is constructed before anything here. The transparent std::less<> lets find take a string_view
// without building a string.
static std::map<std::string, Modes::Mode, std::less<>>& Entered() {
  static std::map<std::string, Modes::Mode, std::less<>> all;
  return all;
}

Modes::Entry::Entry(const char* name, bool& on, Read read) : on(&on) {
  // Stores the address, so the boolean has to live as long as the register. A name entered twice
  // keeps only the later boolean.
  Entered()[name] = {&on, read};
}

engine::Result<> Modes::TurnOn(std::string_view name) {
  const auto found = All().find(name);
  if (found == All().end()) {
    std::vector<std::string> names;
    for (const auto& [known, mode] : All()) names.push_back(known);
    const std::string said = "There is no mode \"" + std::string(name) + "\"";
    // With \"Stakes\" as the sole entry, asking for \"Stake\" fails with: There is no mode
    // "Stake", only Stakes. The names come sorted, since the map is.
    return engine::Failure{said + (names.empty() ? "." : ", only " + engine::Join(names, ", ") + ".")};
  }
  *found->second.on = true;
  return {};
}

const std::map<std::string, Modes::Mode, std::less<>>& Modes::All() {
  return Entered();
}

}  // namespace SDKModule

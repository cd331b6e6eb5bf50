#include "game/core/abtest/Modes.h"

#include <map>

#include "engine/base/Text.h"

namespace SDKModule {
namespace {

std::map<std::string, bool*, std::less<>>& All() {
  static std::map<std::string, bool*, std::less<>> all;
  return all;
}

}  // namespace

Modes::Entry::Entry(const char* name, bool& on) : on(&on) {
  All()[name] = &on;
}

engine::Result<> Modes::TurnOn(std::string_view name) {
  const auto found = All().find(name);
  if (found == All().end()) {
    const std::string said = "There is no mode \"" + std::string(name) + "\"";
    return engine::Failure{said + (All().empty() ? "." : ", only " + engine::Join(Names(), ", ") + ".")};
  }
  *found->second = true;
  return {};
}

bool* Modes::Find(std::string_view name) {
  const auto found = All().find(name);
  return found == All().end() ? nullptr : found->second;
}

std::vector<std::string> Modes::Names() {
  std::vector<std::string> names;
  for (const auto& [name, on] : All()) names.push_back(name);
  return names;
}

}  // namespace SDKModule

#include "game/presentation/WorldThing.h"

#include <utility>
#include <vector>

namespace GameModule {
namespace {

// In the order in which they were switched on, with gaps where one was switched off.
std::vector<WorldThing*> things;
std::size_t gaps = 0;

}  // namespace

std::span<WorldThing* const> WorldThing::All() {
  if (std::exchange(gaps, 0) > 0) {
    std::erase(things, nullptr);
    for (std::size_t i = 0; i < things.size(); ++i) things[i]->place_ = i;
  }
  return things;
}

void WorldThing::OnEnabled() {
  place_ = things.size();
  things.push_back(this);
}

void WorldThing::OnDisabled() {
  things[place_] = nullptr;
  // Where nothing is painted, nobody else closes them.
  if (++gaps > things.size() / 2) All();
}

}  // namespace GameModule

#include "game/presentation/WorldThing.h"

#include <vector>

namespace GameModule {
namespace {

std::vector<WorldThing*> things;

}  // namespace

std::span<WorldThing* const> WorldThing::All() {
  return things;
}

void WorldThing::OnEnabled() {
  place_ = things.size();
  things.push_back(this);
}

void WorldThing::OnDisabled() {
  things[place_] = things.back();
  things[place_]->place_ = place_;
  things.pop_back();
}

}  // namespace GameModule

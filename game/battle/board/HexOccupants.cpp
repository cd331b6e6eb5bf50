/*
 * Keeps one list of units for each side and counts changes, so that a caller can compare versions
 * instead of lists.
 */
#include "game/battle/board/HexOccupants.h"

#include <algorithm>

namespace GameModule {
namespace {

bool Erase(std::vector<HexOccupants::Occupant>& list, int instanceId) {
  return std::erase_if(list, [&](const auto& occupant) { return occupant.instanceId == instanceId; }) > 0;
}

}  // namespace

// A unit already listed keeps its place and its role.
bool HexOccupants::Add(int instanceId, bool player, EntityBase& role) {
  auto& list = List(player);
  if (std::any_of(list.begin(), list.end(), [&](const auto& known) { return known.instanceId == instanceId; })) {
    return false;
  }
  list.push_back({instanceId, &role});
  ++version_;
  return true;
}

bool HexOccupants::Remove(int instanceId, bool player) {
  const bool removed = Erase(List(player), instanceId);
  version_ += removed;
  return removed;
}

// Leaves the other list before joining this one; a full move raises the version by two.
bool HexOccupants::ChangeCamp(int instanceId, bool player, EntityBase& role) {
  const bool removed = Erase(List(!player), instanceId);
  version_ += removed;
  return Add(instanceId, player, role) || removed;
}

}  // namespace GameModule

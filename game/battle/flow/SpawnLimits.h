#pragma once

#include <limits>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace GameModule {

class ArchitectureBehaviour;
class RoleBehaviour;

// Against which limits a new unit counts.
struct BattleSpawnOptions {
  bool CountInMainPopulation = false;
  // A row of GlobalBattleExtraLimitChannelInfo, and how many of its places the unit takes; none for an empty id or a
  // cost below 1.
  std::string ExtraLimitChannelId;
  int ExtraLimitCost = 0;
  // A legendary barracks keeps one unit of its kind alive, and has reserved its place.
  bool CountForLegendaryLimit = false;
};

// How many units a side may have, and which barracks wait for room. A unit keeps to the side for which it was counted,
// wherever it is taken.
class SpawnLimits {
 public:
  static SpawnLimits& Instance();

  static constexpr int kMostUnits = 100, kMostUnitsUnderPressure = 1200;
  // For developers: nothing is counted.
  static inline bool ignored = false;
  static int MaxRoleCount() { return ignored ? kMostUnitsUnderPressure : kMostUnits; }

  bool CanSpawnRole(bool isEnemy) const;
  bool CanSpawnRole(bool isEnemy, const BattleSpawnOptions& options) const;
  // Whether a unit may come now, for which a place may have been reserved; says why not.
  bool Admits(bool isEnemy, const BattleSpawnOptions& options) const;
  int GetAvailableSlots(bool isEnemy) const;
  // How many units with these options may come; on places that barracks have reserved too, but not on a channel's.
  int RoomFor(bool isEnemy, const BattleSpawnOptions& options) const;
  // Barracks reserve before their units appear; each unit that comes takes one place back.
  void ReserveRoleSlot(bool isEnemy, int count = 1) { sides_[isEnemy].reserved += count; }
  void ReleaseReservedSlot(bool isEnemy, int count = 1);
  // The same for one unit with these options, also in its channel, where the channel's row allows it.
  void ReserveSpawnQuota(bool isEnemy, const BattleSpawnOptions& options);
  void ReleaseReservedSpawnQuota(bool isEnemy, const BattleSpawnOptions& options);

  int RoleCount(bool isEnemy) const { return sides_[isEnemy].count; }
  // What the screen shows.
  int DisplayedRoleCount(bool isEnemy) const;
  void NotifyRoleCountChanged(bool isEnemy) const;

  // --- Legendary units by their ids, each side no more than it has barracks for them. One counts from the moment in
  // which his barracks reserves his place until he falls, or doesn't come.
  bool CanSpawnLegendaryUnit(std::string_view roleID, bool isEnemy) const;
  void AddLegendaryBarracks(const std::string& roleID, bool isEnemy) { ++sides_[isEnemy].legendaryBarracks[roleID]; }
  void RemoveLegendaryBarracks(const std::string& roleID, bool isEnemy);
  void ReserveLegendaryUnit(const std::string& roleID, bool isEnemy, int count = 1) {
    if (count > 0) sides_[isEnemy].legendaryUnits[roleID] += count;
  }
  void ReleaseLegendaryUnit(std::string_view roleID, bool isEnemy, int count = 1);
  void RemoveLegendaryUnit(const std::string& roleID, bool isEnemy);

  // --- Barracks that cannot spawn now. When there is room again, one of them hears OnCanSpawnRole.
  void RegisterWaitingBarracks(ArchitectureBehaviour& barracks);
  void UnregisterWaitingBarracks(const ArchitectureBehaviour& barracks);

  // --- For the registry of units: what a unit takes and gives back.
  void Take(RoleBehaviour& unit, const BattleSpawnOptions& options);
  void GiveBack(RoleBehaviour& unit);

 private:
  using Counts = std::map<std::string, int, std::less<>>;
  struct Side {
    int count = 0, reserved = 0;
    Counts channels, reservedChannels, legendaryUnits, legendaryBarracks;
    std::vector<engine::Ref<ArchitectureBehaviour>> waiting;
  };

  // What units have left of a channel; reserved places count as left.
  int ChannelCapacity(const std::string& channelId, bool isEnemy) const;
  int UnreservedCapacity(const std::string& channelId, bool isEnemy) const;
  void TrySpawnFromWaitingBarracks(bool isEnemy);
  void Release(bool isEnemy, ArchitectureBehaviour& barracks);

  Side sides_[2];
};

}  // namespace GameModule

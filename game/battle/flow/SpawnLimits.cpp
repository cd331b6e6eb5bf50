/*
 * Keeps the books on how many units each side has and may still get. A barracks reserves a place
 * first, Take turns the reservation into a counted unit, and GiveBack returns the place and wakes
 * a waiting barracks. Main population, extra channels and legendary units are counted separately,
 * and a unit can fall under several of them at once. Questions asked before reserving subtract
 * reserved places, while Admits, asked when a unit arrives, does not. All of it starts from zero
 * with each battle.
 */
#include "game/battle/flow/SpawnLimits.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalBattleExtraLimitChannelInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"

namespace GameModule {

using DataModule::RareLevel;

namespace {

// A new battle assigns a fresh value to the same object, so references from Instance() stay valid
// while their counts are reset.
PerBattle<SpawnLimits> limits;

int CountOf(const std::map<std::string, int, std::less<>>& counts, std::string_view id) {
  // Looks up without inserting, so asking about an unknown id leaves no empty entry behind.
  const auto found = counts.find(id);
  return found == counts.end() ? 0 : found->second;
}

// False for one that was not there.
bool Lower(std::map<std::string, int, std::less<>>& counts, std::string_view id, int by) {
  const auto found = counts.find(id);
  if (found == counts.end()) return false;
  // An entry never stays at zero or below: 2 lowered by 3 is erased, and CountOf then reads it as
  // 0.
  if ((found->second -= by) <= 0) counts.erase(found);
  return true;
}

// From 1 on; 0 for what has none.
int RarityOf(const ArchitectureBehaviour& barracks) {
  // Relies on SSSR being the highest real rarity; the enumerator with value 0 gives 1, and
  // whatever lies beyond SSSR ranks last.
  return barracks.rareLevel > RareLevel::SSSR ? 0 : static_cast<int>(barracks.rareLevel) + 1;
}

bool Charges(const BattleSpawnOptions& options) {
  // The test for a positive cost also keeps the division in RoomFor from dividing by zero.
  return !options.ExtraLimitChannelId.empty() && options.ExtraLimitCost > 0;
}

}  // namespace

SpawnLimits& SpawnLimits::Instance() {
  return *limits;
}

// --- Places

bool SpawnLimits::CanSpawnRole(bool isEnemy) const {
  // Reserved places count as taken: 95 units and 5 reservations fill the limit of 100.
  return ignored || sides_[isEnemy].count + sides_[isEnemy].reserved < kMostUnits;
}

bool SpawnLimits::CanSpawnRole(bool isEnemy, const BattleSpawnOptions& options) const {
  if (options.CountInMainPopulation && !CanSpawnRole(isEnemy)) return false;
  return !Charges(options) || UnreservedCapacity(options.ExtraLimitChannelId, isEnemy) >= options.ExtraLimitCost;
}

bool SpawnLimits::Admits(bool isEnemy, const BattleSpawnOptions& options) const {
  // Reservations are left out, since the arriving unit may be the one a place was reserved for.
  // With 95 units and 5 reservations CanSpawnRole refuses, yet this admits. The channel below is
  // treated likewise.
  const int count = sides_[isEnemy].count;
  if (options.CountInMainPopulation && !ignored && count >= kMostUnits) {
    engine::Log::Warning(engine::Format("尝试创建超过上限的单位！当前计数: {0}, 上限: {1}", count, kMostUnits));
    return false;
  }
  if (!Charges(options)) return true;
  const int available = ChannelCapacity(options.ExtraLimitChannelId, isEnemy);
  if (available >= options.ExtraLimitCost) return true;
  engine::Log::Warning(
      engine::Format("尝试创建超过扩展额度通道上限的单位！channel={0}, currentAvailable={1}, required={2}",
                     options.ExtraLimitChannelId, available, options.ExtraLimitCost));
  return false;
}

int SpawnLimits::GetAvailableSlots(bool isEnemy) const {
  if (ignored) return std::numeric_limits<int>::max();
  // Count and reservations together can exceed the limit, hence the floor at 0.
  return std::max(kMostUnits - sides_[isEnemy].count - sides_[isEnemy].reserved, 0);
}

int SpawnLimits::RoomFor(bool isEnemy, const BattleSpawnOptions& options) const {
  int room = std::numeric_limits<int>::max();
  if (options.CountInMainPopulation && !ignored) room = std::max(kMostUnits - sides_[isEnemy].count, 0);
  if (Charges(options)) {
    // Rounds down to whole units: 7 free channel places at a cost of 2 make room for 3. If neither
    // limit applies, the result stays the largest int.
    room = std::min(room, UnreservedCapacity(options.ExtraLimitChannelId, isEnemy) / options.ExtraLimitCost);
  }
  return room;
}

void SpawnLimits::ReleaseReservedSlot(bool isEnemy, int count) {
  int& reserved = sides_[isEnemy].reserved;
  reserved = std::max(reserved - count, 0);
}

void SpawnLimits::ReserveSpawnQuota(bool isEnemy, const BattleSpawnOptions& options) {
  if (options.CountInMainPopulation) ReserveRoleSlot(isEnemy);
  if (!Charges(options)) return;
  const auto* row =
      DataModule::DataManager::GlobalInfo->globalBattleExtraLimitChannelInfoDic.Find(options.ExtraLimitChannelId);
  // A channel without a row, or one whose row forbids it, gets no reservation. The release need
  // not check this again, because Lower ignores an id that is not there.
  if (!row || !row->ReservationEnabled()) return;
  sides_[isEnemy].reservedChannels[options.ExtraLimitChannelId] += options.ExtraLimitCost;
}

void SpawnLimits::ReleaseReservedSpawnQuota(bool isEnemy, const BattleSpawnOptions& options) {
  if (options.CountInMainPopulation) ReleaseReservedSlot(isEnemy);
  if (Charges(options)) Lower(sides_[isEnemy].reservedChannels, options.ExtraLimitChannelId, options.ExtraLimitCost);
}

int SpawnLimits::DisplayedRoleCount(bool isEnemy) const {
  // While limits are ignored Take does not raise the count, so the number shown comes from the
  // registry.
  return ignored ? BattleRegistry::Instance().Roles(isEnemy).Count() : sides_[isEnemy].count;
}

void SpawnLimits::NotifyRoleCountChanged(bool isEnemy) const {
  using StrConstants::Events;
  EventModule::EventManager::Instance().TriggerEvent(
      isEnemy ? Events::EnemyRoleCountChange : Events::PlayerRoleCountChange, DisplayedRoleCount(isEnemy));
}

// A channel without a row has no limit.
int SpawnLimits::ChannelCapacity(const std::string& channelId, bool isEnemy) const {
  const auto& rows = DataModule::DataManager::GlobalInfo->globalBattleExtraLimitChannelInfoDic;
  const auto* row = rows.Find(channelId);
  if (!row) return std::numeric_limits<int>::max();
  return std::max(row->MaxCount() - CountOf(sides_[isEnemy].channels, channelId), 0);
}

int SpawnLimits::UnreservedCapacity(const std::string& channelId, bool isEnemy) const {
  // For a channel without a row nothing is ever reserved, so its unlimited capacity passes through
  // unchanged.
  return std::max(ChannelCapacity(channelId, isEnemy) - CountOf(sides_[isEnemy].reservedChannels, channelId), 0);
}

// --- Units

void SpawnLimits::Take(RoleBehaviour& unit, const BattleSpawnOptions& options) {
  Side& side = sides_[unit.isEnemy];
  if (options.CountInMainPopulation && !ignored) {
    // The reservation becomes a unit and the sum stays the same: 40 units with 5 reserved become
    // 41 with 4.
    side.reserved = std::max(side.reserved - 1, 0);
    side.count = std::min(side.count + 1, kMostUnits);
    // The unit remembers that it was counted. GiveBack goes by this and not by ignored, which may
    // have been switched in the meantime.
    unit.isCountedInRoleLimit = true;
    NotifyRoleCountChanged(unit.isEnemy);
  }
  if (Charges(options)) {
    Lower(side.reservedChannels, options.ExtraLimitChannelId, options.ExtraLimitCost);
    side.channels[options.ExtraLimitChannelId] += options.ExtraLimitCost;
    // Channel and cost are kept on the unit so that GiveBack returns exactly what was taken.
    unit.extraLimitChannelId = options.ExtraLimitChannelId;
    unit.extraLimitCost = options.ExtraLimitCost;
  }
  if (options.CountForLegendaryLimit) unit.hasLegendaryLimitOwner = true;
}

void SpawnLimits::GiveBack(RoleBehaviour& unit) {
  // The side that counted the unit gets the place back, even if the unit has changed sides since.
  const bool owner = unit.limitsOwnerIsEnemy;
  const bool counted = std::exchange(unit.isCountedInRoleLimit, false);
  if (counted) {
    sides_[owner].count = std::max(sides_[owner].count - 1, 0);
    NotifyRoleCountChanged(owner);
  }
  if (unit.extraLimitCost > 0) {
    // The cost is set to 0 as it is returned, so a second call gives nothing back twice.
    Lower(sides_[owner].channels, unit.extraLimitChannelId, std::exchange(unit.extraLimitCost, 0));
  }
  // Comes last, so that the barracks it wakes already finds the main place and the channel places
  // free.
  if (counted) TrySpawnFromWaitingBarracks(owner);
}

// --- Legendary units

bool SpawnLimits::CanSpawnLegendaryUnit(std::string_view roleID, bool isEnemy) const {
  const Side& side = sides_[isEnemy];
  // An id without barracks compares 0 with 0 and is refused. One barracks allows one unit, and the
  // next only after that one is released or removed.
  return ignored || CountOf(side.legendaryUnits, roleID) < CountOf(side.legendaryBarracks, roleID);
}

void SpawnLimits::RemoveLegendaryBarracks(const std::string& roleID, bool isEnemy) {
  Lower(sides_[isEnemy].legendaryBarracks, roleID, 1);
}

void SpawnLimits::ReleaseLegendaryUnit(std::string_view roleID, bool isEnemy, int count) {
  // A count below 1 is ignored, since lowering by a negative number would raise it. Unlike
  // RemoveLegendaryUnit, this wakes no barracks.
  if (count > 0) Lower(sides_[isEnemy].legendaryUnits, roleID, count);
}

void SpawnLimits::RemoveLegendaryUnit(const std::string& roleID, bool isEnemy) {
  // If no such unit was counted, no place has become free and nobody is woken.
  if (!Lower(sides_[isEnemy].legendaryUnits, roleID, 1)) return;
  if (!CanSpawnLegendaryUnit(roleID, isEnemy) || !CanSpawnRole(isEnemy)) return;
  for (const auto& barracks : sides_[isEnemy].waiting) {
    if (barracks && !barracks->isDead && barracks->rareLevel == RareLevel::SSSR && barracks->RoleId() == roleID) {
      // Must leave the loop here, because Release erases from the very list that is being walked.
      return Release(isEnemy, *barracks);
    }
  }
}

// --- Barracks

void SpawnLimits::RegisterWaitingBarracks(ArchitectureBehaviour& barracks) {
  auto& waiting = sides_[barracks.isEnemy].waiting;
  // A barracks stands in the list once, and asking again does not cost it its position.
  if (std::find(waiting.begin(), waiting.end(), &barracks) == waiting.end()) waiting.emplace_back(&barracks);
}

void SpawnLimits::UnregisterWaitingBarracks(const ArchitectureBehaviour& barracks) {
  std::erase_if(sides_[barracks.isEnemy].waiting, [&](const auto& known) { return known == &barracks; });
}

// Legendary ones come first, as long as their unit may live; then the rarest, of equals the one that waits longest.
void SpawnLimits::TrySpawnFromWaitingBarracks(bool isEnemy) {
  auto& waiting = sides_[isEnemy].waiting;
  if (waiting.empty() || !CanSpawnRole(isEnemy)) return;
  // Has to come before the loop, which dereferences each entry without checking it.
  std::erase_if(waiting, [](const auto& barracks) { return !barracks || barracks->isDead; });
  ArchitectureBehaviour* next = nullptr;
  for (const auto& barracks : waiting) {
    const bool legendary = barracks->rareLevel == RareLevel::SSSR;
    // A legendary barracks whose unit still lives is passed over but keeps waiting.
    if (legendary && (barracks->RoleId().empty() || !CanSpawnLegendaryUnit(barracks->RoleId(), isEnemy))) continue;
    // The strict comparison keeps the earlier of two equals, and registration appends at the end,
    // so that is the one waiting longer.
    if (!next || RarityOf(*barracks) > RarityOf(*next)) next = barracks.Get();
  }
  if (next) Release(isEnemy, *next);
}

void SpawnLimits::Release(bool isEnemy, ArchitectureBehaviour& barracks) {
  // Removed before it is called, so that a barracks which registers again from within
  // OnCanSpawnRole stays in the list.
  std::erase_if(sides_[isEnemy].waiting, [&](const auto& known) { return known == &barracks; });
  barracks.OnCanSpawnRole();
}

}  // namespace GameModule

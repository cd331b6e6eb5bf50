#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/tables/Enums.h"

namespace DataModule {
struct GlobalRoleInfo;
}

namespace GameModule {

// A unit that fell and may be called back.
struct DeadUnitInfo {
  const DataModule::GlobalRoleInfo* row = nullptr;
  bool isEnemy = false;
  int cardLevel = 1;
  DataModule::RareLevel rareLevel = DataModule::RareLevel::R;
  std::string cardId;
  DataModule::CardFettersType fetterType = DataModule::CardFettersType::Null;
  DataModule::AtkWayType atkWayType = DataModule::AtkWayType::Null;
  bool hasBeenRevived = false;
};

// The fallen units of a side in this battle, by their numbers. Their order counts: a new one goes into the place that
// became free last, and else to the end.
class DeadPool {
 public:
  static DeadPool& Of(bool isEnemy);

  struct Entry {
    int instanceId;
    DeadUnitInfo unit;
  };

  // Nothing for a number that is there already.
  void Add(int instanceId, DeadUnitInfo unit);
  void Remove(int instanceId);
  int Count() const { return count_; }
  // Present entries in order; free places are none.
  const std::vector<std::optional<Entry>>& Entries() const { return entries_; }
  DeadUnitInfo* Find(int instanceId);

 private:
  std::vector<std::optional<Entry>> entries_;
  // The last one is used next.
  std::vector<std::size_t> free_;
  int count_ = 0;
};

}  // namespace GameModule

#pragma once

#include "engine/base/Callbacks.h"
#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"

namespace Pipwork {

// Counts what waits for the player: BadgeManager::Instance().SetBadgeCount(BadgeName::UpgradeReward, 1). Red dots bound
// to the node, or to one above it, show it.
class BadgeManager : public ToolModule::ManagerBase<BadgeManager> {
 public:
  static constexpr const char* Root = "root";

  // "root/" and the names, one below the other.
  static std::string GetPath(const std::vector<std::string>& parts);

  // Reads the tree.
  engine::Task<> Init() override;

  // All for leaves.
  void SetBadgeCount(std::string_view badgeName, int num);
  void AddBadge(std::string_view badgeName);
  // Not below 0.
  void SubBadge(std::string_view badgeName);
  // Of any node; 0 for one that there is not.
  int GetBadgeNodeNumber(std::string_view badgeName) const;

  // Called with the new count whenever this very name is set here; not for what comes from nodes below.
  template <class... C>
  engine::CallbackToken RegisterBadgeCountChangeAction(std::string_view key, C... callback) {
    return onBadgeCountChangeAction[key].Add(callback...);
  }
  template <class... C>
  void UnRegisterBadgeCountChangeAction(std::string_view key, C... callback) {
    if (auto* actions = onBadgeCountChangeAction.Find(key)) actions->Remove(callback...);
  }

 private:
  void InviteToSignIn(bool invites);

  engine::OrderedMap<std::string, engine::Callbacks<int>> onBadgeCountChangeAction;
};

}  // namespace Pipwork

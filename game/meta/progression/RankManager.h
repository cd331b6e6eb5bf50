#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct RankItemData;
}

namespace GameModule {

// The list of ranks: 99 generated opponents and the player, by trophies.
class RankManager : public ToolModule::ManagerBase<RankManager> {
 public:
  // Brings the lobby's page for ranks when its tab is shown. Another rank of the player has other opponents.
  engine::Task<> Init() override;

  // With new opponents, who suit the player's rank.
  void UpdateRankInfo();
  // Takes over the player's trophies and name; the place in the list stays.
  void UpdatePlayerRankInfo();
  void RankInfoSort();
  // From 0 on; 0 also for a list without the player.
  int GetPlayerRankIndex() const;
  void ChangeHeadShot(const std::string& id);
  // Any of the opponents; none where there are none.
  const DataModule::RankItemData* RandomEnemyInfo() const;

 private:
  void ShowAlliancePanel();
  void HideAlliancePanel();
  static DataModule::RankItemData* Player();
};

}  // namespace GameModule

#pragma once

#include <string>
#include <string_view>

#include "engine/base/Vec.h"
#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct UserArenaData;
}
namespace UIFramework {
class UIPanel;
}

namespace GameModule {

// What comes with the arenas: a card to choose when one opens, a reward when one is complete, and the artifacts.
class ArenaProgressManager : public ToolModule::ManagerBase<ArenaProgressManager> {
 public:
  // Arenas pay for themselves, on a road of their own, instead of the trophy road; see Modes.
  static bool arenaRoad;

  // Brings the records of older versions up to date.
  engine::Task<> Init() override;

  // The lobby shows that an arena has opened; the screens that tell of it wait for that.
  bool arenaProgressAnimationIng = false;
  void BeginAnimation() { arenaProgressAnimationIng = true; }
  void AnimationEnd() { arenaProgressAnimationIng = false; }
  // The same, and whoever waits for the end of the feast goes on.
  void EndCelebration(const std::string& arenaId);

  // The screen, if any, that shows what is claimed here.
  engine::Ref<UIFramework::UIPanel> panel;
  void PanelUpdateInfo() const;
  // Seconds until the arenas' road is filled anew; its lines wait for it.
  float ProgressScrollNowTime = 0;

  // --- Rewards
  // None for an id that no arena has.
  DataModule::UserArenaData* GetArenaData(std::string_view arenaId) const;
  // What there is to choose from, as a reward text; blank or with "S" in front for nothing.
  const std::string& GetArenaProgressRewardCofig(std::string_view arenaId) const;
  // The entry that was chosen; empty without one.
  std::string GetArenaChainProgressRewardCofig(std::string_view arenaId) const;
  bool GetArenaIsChainProgressReward(std::string_view arenaId) const;
  // Gives the entry that the player has chosen, once for each arena.
  void GetArenaProgressReward(const std::string& entry, std::string_view arenaId);
  // What reaching an arena pays: the arena before it promises that.
  struct ArriveReward {
    int coins = 0, gems = 0;
    // The chest's row; empty for none.
    std::string chestId;
  };
  static ArriveReward GetArriveReward(std::string_view arenaId);
  // Once for each arena; over when its chest has been opened.
  static engine::Task<> ClaimArriveReward(std::string arenaId, engine::Vec3 coinPlace, engine::Vec3 gemPlace);
  // In some arena that is open.
  bool HasArenaUnlockNoChainProgressReward() const;
  bool HasArenaCollectAllTrophyNoChainCompleteReward() const;
  // The first arena with something of both to claim, from 1 on; 0 without one.
  int GetArenaStayChainReward() const;

  // The road of arenas begins at what is to be claimed.
  void ShowArenaProgressPanel();
  // Tells of the arena that opened last; over when it shows.
  engine::Task<> ShowUnLockArenaTipPanel();

  // --- Artifacts
  bool ArtifactsIsUnLock() const;
  // They once opened earlier: whoever knows them keeps them.
  void TryMigrateArtifactsUnlockV1GrandfatherState();

  // The balance of trophies follows from the arenas.
  void ArenaProgressPlayerTrophyRefreshSync();

 private:
  void MigrateRanks();
  // Where there is nothing to choose, nothing waits.
  void CheckArenaProgressBool();
};

}  // namespace GameModule

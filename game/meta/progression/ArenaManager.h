#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobalArenaInfo;
struct UserArenaData;
}  // namespace DataModule

namespace GameModule {

// The ladder of arenas. Each fills with trophies of its own; a full one opens the next.
class ArenaManager : public ToolModule::ManagerBase<ArenaManager> {
 public:
  // The player's rank follows the trophies that he has now.
  engine::Task<> Init() override;

  static constexpr int ArenaCount = 15, MaxDanNumber = 15;
  int GetUnLockArenaCount() const;
  // The last one that is open.
  const DataModule::GlobalArenaInfo& GetNowPlayArenaInfo() const;
  DataModule::UserArenaData& GetNowArenaData() const;
  // True once for each arena.
  bool IsFirstEntryArena(std::string_view arenaId);
  // Counts a battle of the arena that is played.
  void AddNowPlayArenaGameCount();
  int GetNowPlayArenaGameCount() const;
  // Trophies that came, whatever they were for.
  void RecordWonTrophyCount(int count, bool isCheat);

  // --- One arena, by its id. It must exist.
  bool GetArenaIsUnLock(std::string_view arenaId) const;
  bool GetArenaIsCollectAllTrophy(std::string_view arenaId) const;
  bool GetArenaIsGetCompleteReward(std::string_view arenaId) const;
  // Whatever the arenas before it are like.
  void UnLockArena(const std::string& arenaId);
  int GetArenaTrophyNumber(std::string_view arenaId) const;
  // Never below 0; a complete arena keeps its trophies.
  void ChangeArenaTrophy(const std::string& arenaId, int change, bool isCheat);

  // --- Battles cost nothing, and a win pays coins up to a daily limit.
  // What is shown as the stake.
  int GetNoBetBetAmount(std::string_view arenaId) const;
  int GetNoBetVictoryGold(std::string_view arenaId) const;
  // What can still be won today.
  std::string GetDailyNoBetGoldString(std::string_view arenaId) const;
  void ApplyNoBetVictoryGold(int amount);
};

}  // namespace GameModule

#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"
#include "game/meta/progression/RewardConfig.h"

namespace DataModule {
struct FundData;
struct FundIAPInfo;
}  // namespace DataModule

namespace GameModule {

// The funds, and the passes of the season and the city: rewards for what the player does anyway. So much activity
// reaches a level, and each level brings something on every track that the player has. A track is known by its key: the
// store product that opens it, or FundItem::kFree.
class FundManager : public ToolModule::ManagerBase<FundManager> {
 public:
  using FundType = DataModule::FundType;

  struct FundLevelData {
    int Level = 0;
    // Activity from the beginning on.
    int Need = 0;
    // By the track's key; none where the level brings nothing.
    engine::OrderedMap<std::string, std::string> allReward;

    // To be shown and given; the season's banner in it is that of today. Empty where the level brings nothing.
    RewardConfig GetReward(std::string_view track) const;
  };
  using Levels = engine::OrderedMap<int, FundLevelData>;

  engine::Task<> Init() override;
  bool hadInit = false;

  // --- Activity and levels
  // Records ask for it while they are made ready; such activity counts once all of them are.
  void AddActivity(FundType type, int value);
  engine::OrderedMap<FundType, int> addActivityCache;
  // A battle brought the season's pass forward; there is a limit to that by the day, see SeasonManager.
  void AddPassPoints(int points);

  int GetActivity(FundType type) const;
  // Since the last level that was reached, and from there to the next one; 1 when there is none.
  int GetCurrentLevelActivity(FundType type) const;
  int GetActivityToNextLevel(FundType type) const;
  int GetFundLevel(FundType type) const;
  int GetMaxLevel(FundType type) const { return static_cast<int>(GetLevels(type).size()); }
  // In their order; empty before the start.
  const Levels& GetLevels(FundType type) const;
  // None for a level that the fund does not have.
  const FundLevelData* GetLevelData(FundType type, int level) const { return GetLevels(type).Find(level); }
  const FundLevelData* GetMaxLevelData(FundType type) const { return GetLevelData(type, GetMaxLevel(type)); }
  std::shared_ptr<DataModule::FundData> GetFundData(FundType type) const;
  const DataModule::FundIAPInfo* GetFundIAPInfo(FundType type) const;

  // --- Claims
  // Levels of all bought tracks that wait for the player.
  int GetCanClaimCount(FundType type) const;
  bool GetIsCanClaim(FundType type) const { return GetCanClaimCount(type) > 0; }
  // Once for each level of a bought track; whoever offers it has seen that the level is reached. What the season's pass
  // gives flies from the cell.
  void ClaimFundRewards(FundType type, std::string_view iapID, int level, const engine::SceneObject* cell = nullptr);
  void UpdateRedDot(FundType type) const;
  // The city's page leads to its pass; a city without one doesn't tell of its gifts.
  bool cityShowsPass = true;
  void UpdateAllRedDot() const;

  // --- Screens
  // The funds with a tab each; on top the one that is named, else the first with something to claim. The panel gets the
  // shown fund's record, its `const Levels*`, the `const std::vector<FundType>*` of the tabs, and the placement.
  void ShowPassPanel151(std::optional<FundType> defaultFundType, std::string_view placement);
  void ShowPassPanel(std::vector<FundType> fundTypes, FundType defaultFundType, std::string_view placement);
  // With the pass's record, its `const Levels*` and the placement.
  void ShowSeasonPassPanel(std::string_view placement);
  // Another tab: an open panel's UpdateInfo gets the record and the `const Levels*`.
  void UpdatePanelType(FundType type);
  void UpdatePanel();
  FundType CurrentShowFundType() const { return currentShowFundType; }
  static std::string GetFundPanelPath();
  static std::string GetSeasonPassPanelPath();

 private:
  void ReadLevels();
  void GameStarted();
  void GetReward(const RewardConfig& rewards, const engine::SceneObject* cell) const;

  engine::OrderedMap<FundType, Levels> levelDataDict;
  std::vector<FundType> allFundTypes;
  FundType currentShowFundType = FundType::AbilityFund;
};

}  // namespace GameModule

#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Vec.h"
#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobalTrophyProgressInfo;
struct TrophyProgressRewardData;
}  // namespace DataModule

namespace GameModule {

// The trophy road: a long row of gifts, each of which opens at so many trophies. The player's record has an entry for
// each of its steps (TrophyProgressRewardData).
class TrophyProgressManager : public ToolModule::ManagerBase<TrophyProgressManager> {
 public:
  using Step = std::shared_ptr<DataModule::TrophyProgressRewardData>;

  // Makes the entries, and pays what the training ground promised.
  engine::Task<> Init() override;

  static std::string GetTrophyProgressPanelPath();
  void ShowTrophyProgressPanel();
  // Somebody has claimed something.
  void RefreshPanel();

  // What counts for a step: the most trophies ever, in the old art those of now.
  static int ReachedTrophies();

  // --- What there is to claim
  bool HasClaimableReward() const { return GetFirstClaimableIndex() >= 0; }
  // -1 without one.
  int GetFirstClaimableIndex() const;
  int GetClaimableRewardCount() const;
  // How far the player has come, from 0 to 1.
  float GetCurrentProgressPercent() const;

  // --- Steps. None, and -1, for ids that the road doesn't have.
  Step GetRewardDataByIndex(int index) const;
  Step GetRewardDataByConfigId(std::string_view id) const;
  // The step that stands for an arena.
  Step GetRewardDataByArenaId(std::string_view arenaId) const;
  int GetRewardIndexByArenaId(std::string_view arenaId) const;

  // --- Claims. Each gives once, and all that belongs together is saved together; whether the step was reached the
  // caller has looked at. Coins, gems and what is in the chest. They fly from these places, then the chest opens; over
  // when it is closed and everybody has heard of the claim.
  static engine::Task<> ClaimNormalReward(Step step, engine::Vec3 coins, engine::Vec3 gems);
  // Emotes.
  void ClaimExpressionReward(const Step& step);
  void ClaimTrainingReward(const Step& step);
  // Gives the card that was chosen, once for each step.
  void ClaimCardReward(const std::string& entry, std::string_view configId);
  // The row whose new feature is told of at this one; none for nothing. The artifacts are told of where they open,
  // whatever row has them.
  static const DataModule::GlobalTrophyProgressInfo* GetUnlockFunctionDisplayConfig(
      const DataModule::GlobalTrophyProgressInfo& row);
  // What the training ground pays; empty for nothing.
  static std::string BuildTrainingRewardString(const DataModule::GlobalTrophyProgressInfo& row);

 private:
  void MakeSteps();
  void AddTraining();
  void Claimed(const Step& step);
};

}  // namespace GameModule

#pragma once

#include <memory>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/TrophyProgressItemComponents.h"

namespace DataModule {
struct GlobalTrophyProgressInfo;
struct TrophyProgressRewardData;
}  // namespace DataModule
namespace engine {
class SkeletalData;
}
namespace UIModule {

class RewardItemUI;

// A step of the trophy road, of any kind: it shows what its row has. The list uses it again for other steps.
class TrophyProgressItem : public TrophyProgressItemComponents {
 public:
  using Step = std::shared_ptr<DataModule::TrophyProgressRewardData>;
  using TrophyProgressItemComponents::Show;

  void Show(Step rewardData, int index);
  // As it was before the last victory, by which the bar then grows.
  void ShowBeforeVictory();
  engine::Task<> PlayAutoUnlockFlow();

  void OnButtonExtendBtnClaimCompleteRewardClicked() override;
  void OnButtonExtendRewardRootClicked() override;
  void OnButtonExtendBtnRewardOneClicked() override;
  void OnButtonExtendBtnRewardTwoClicked() override;
  void OnButtonExtendBtnRewardThereClicked() override;
  void OnButtonExtendBackgroundClicked() override;

 private:
  using Row = DataModule::GlobalTrophyProgressInfo;

  void UpdateUI();
  bool IsTraining() const;
  int PreviousRequire() const;
  int TrophiesBeforeVictory() const;
  // Where the marker stands, as a share of the bar.
  float MarkerShare() const;

  // The bar, with so many trophies.
  void ShowBar(int trophies, bool bubble);
  void UpdateProgressBar();
  void UpdateNormalReward();
  void UpdateCardReward();
  // The old art marks the card that was tapped, the new one the first, wherever the tap was.
  void SelectCardReward(int index);
  void UpdateExpressionReward();
  void UpdateFeature();

  Step _rewardData;
  const Row* _row = nullptr;
  int _index = 0;
  bool isUnlocked_ = false, _isPlayingAutoUnlockFlow = false;
  // The emotes that are shown, or about to be.
  std::string _lastExpressionConfig;
};

}  // namespace UIModule

#pragma once

#include "game/ui/bindings/UnLockArenaTipPanelComponents.h"

namespace DataModule {
struct GlobalArenaInfo;
}

namespace UIModule {

// Greets the player in a new arena; opened with its row. The button hands over what reaching it pays, then one of three
// cards is chosen. Once all of that is done it closes, and those who wait for the end of the feast go on.
class UnLockArenaTipPanel : public UnLockArenaTipPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBtnClaimClicked() override;

 private:
  // What there is to take, from the trophy road or, by the older rules, from the arenas themselves.
  struct Pay {
    std::string coins, gems, chest;
    // Gifts to choose from.
    std::string choice;
  };
  enum class RewardPreviewType { None, HeroReward, UnlockFunction };

  Pay Offered() const;
  bool IsAllClaimed() const;
  RewardPreviewType ShowPreview(const Pay& pay);
  void PlayEnterAnimation(RewardPreviewType preview);
  engine::Task<> Claim();
  void CloseWhenClaimed();

  const DataModule::GlobalArenaInfo* arenaInfo = nullptr;
};

}  // namespace UIModule

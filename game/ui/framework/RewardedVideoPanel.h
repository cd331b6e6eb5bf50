#pragma once

#include "engine/task/Waits.h"
#include "game/ui/bindings/RewardedVideoPanelComponents.h"

namespace UIModule {

// There is no network that could send a video: one of the game's own heroes takes its place for a few seconds.
class RewardedVideoPanel : public RewardedVideoPanelComponents {
 public:
  // Where it was asked for, and what to call once it has been watched.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBtnCloseClicked() override;

 private:
  void ShowHero();
  void Tell();

  engine::CancelSource showing_;
  // The advert's own id, whom it shows, and since when.
  std::string advert_, hero_;
  double begun_ = 0;
};

}  // namespace UIModule

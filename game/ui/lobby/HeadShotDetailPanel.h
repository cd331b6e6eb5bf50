#pragma once

#include "game/ui/bindings/HeadShotDetailPanelComponents.h"

namespace UIModule {

// Who the player is: name, portrait, banner, rank, and how the battles went. A new name holds when the panel closes.
class HeadShotDetailPanel : public HeadShotDetailPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnHideAnimationComplete() override;

  void OnCreated() override;
  void OnButtonExtendChangeAvatarClicked() override;
  void OnButtonExtendChangeBannerClicked() override;

 private:
  void HeadShotClick(const std::string& id);
  // The old art's portraits to choose from.
  void OpenHead();
  void RefreshBannerByPlayerData();
  void ShowRank();
  void UpdateBasicDataText();
};

}  // namespace UIModule

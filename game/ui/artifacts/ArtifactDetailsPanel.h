#pragma once

#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/ArtifactDetailsPanelComponents.h"

namespace UIModule {

// All about one artifact, with which it is opened; here it gains levels and goes into battle.
class ArtifactDetailsPanel : public ArtifactDetailsPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;

  void OnButtonExtendEquipClicked() override;
  void OnButtonExtendUpgradeClicked() override;
  void OnButtonExtendStarUpgradeClicked() override;

 private:
  void EventUpdateUI();
  void UpdateView();
  void RefreshForgingList();
  void RefreshUpgrade();
  // Of the live record; false when there is none.
  bool TryRebindUserData();

  ArtifactLook::Artifact userData;
  // The level-up that runs brings the trait of this level; -1 for none.
  int _pendingTraitUnlockLevel = -1;
};

}  // namespace UIModule

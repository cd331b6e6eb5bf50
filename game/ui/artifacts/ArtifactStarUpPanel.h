#pragma once

#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/ArtifactStarUpPanelComponents.h"

namespace UIModule {

// Copies become stars. Opened with the artifact.
class ArtifactStarUpPanel : public ArtifactStarUpPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;

  void OnButtonExtendStarUpClicked() override;

 private:
  void EventUpdateUI();
  void RefreshView();
  bool TryRebindPropData();
  // Whole stars, and the slots of the one in progress.
  static std::string BuildStarLevelText(int starLevel);
  engine::Task<> RefreshAfterFlash();

  ArtifactLook::Artifact _propData;
  // What was won flashes; nothing else changes until it has.
  UIFramework::TapGuard starAnim_;
};

}  // namespace UIModule

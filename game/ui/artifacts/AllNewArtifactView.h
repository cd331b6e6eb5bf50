#pragma once

#include <vector>

#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/AllNewArtifactViewComponents.h"

namespace UIModule {

// The artifacts' tab in the old art by the newer rules: the equipped one above, all of them below.
class AllNewArtifactView : public AllNewArtifactViewComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;

  void OnButtonExtendArtifactIConClicked() override;
  void OnButtonExtendStarupgradeButtonClicked() override;
  void OnButtonExtendSummonBtnClicked() override;

 private:
  void RefreshEquipArtifact();
  void RefreshArtifactList(bool resetScrollPosition);

  std::vector<ArtifactLook::Artifact> _artifactDataList;
  ArtifactLook::Artifact _equipUserPropData;
  std::string _lastEquipPropId;
  bool _playEquipSwitchAnim = false, isOld_ = false;
};

}  // namespace UIModule

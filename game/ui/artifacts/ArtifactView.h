#pragma once

#include <string>

#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/ArtifactViewComponents.h"

namespace UIModule {

// The artifacts' tab in the old art by the older rules: one artifact is chosen below and shown above, where it gains
// levels and goes into battle.
class ArtifactView : public ArtifactViewComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;

  void OnButtonExtendBtnUseClicked() override;
  void OnButtonExtendBtnUpgradeClicked() override;
  void OnButtonExtendSummonBtnClicked() override;

 private:
  void OnUpdateCrystalNum();
  void UpdatePropElements();
  void RefreshPropElementsAndTopUI();
  void UpdatePropTopUI(const std::string& id);
  void SyncPropItemLight();
  void PopIcon(bool floats);

  std::string _nowPropId;
};

}  // namespace UIModule

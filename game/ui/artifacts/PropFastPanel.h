#pragma once

#include <string>

#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/PropFastPanelComponents.h"

namespace DataModule {
struct GlobalPropRareLevelInfo;
}

namespace UIModule {

// The equipped artifact, opened from beside a deck. There is a layout for each set of rules, and the old art's, which
// takes copies and crystals for a level under all of them.
class PropFastPanel : public PropFastPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  void OnButtonExtendArtifactIConBGClicked() override;
  void OnButtonExtendArtifactIConClicked() override;
  void OnButtonExtendStarupgradeButtonClicked() override;
  void OnButtonExtendBtnUpgradeClicked() override;
  void OnButtonExtendBtnReplaceClicked() override;

 private:
  bool HasTraits() const { return ObjectForgeList() != nullptr; }
  void EventUpdateView();
  void UpdateView();
  void ShowLook();
  const char* LogName() const;
  // A line of the log about the artifact that is shown.
  std::string Report(std::string_view what) const;
  void ShowIcon(const std::string& path);
  void ShowGround(const DataModule::GlobalPropRareLevelInfo* look, std::string_view rareLevel);
  void ShowEffects(int level);
  void ShowStars();
  void RefreshUpgrade();
  void ShowDetails();
  engine::Task<> Replace();

  ArtifactLook::Artifact _equipUserPropData;
};

}  // namespace UIModule

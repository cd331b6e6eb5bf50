#pragma once

#include <optional>
#include <string>

#include "engine/tween/Tween.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/ArtifactEntryRefreshPanelComponents.h"

namespace DataModule {
struct GlobalArtifactsForgeInfo;
}

namespace UIModule {

// One trait of an artifact is forged anew, for gems each time, until the player has chosen between the old one and the
// new one. Opened with the artifact, the trait's id, which may be empty, and the level of its place.
class ArtifactEntryRefreshPanel : public ArtifactEntryRefreshPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectImgBg()); }
  engine::Task<> Show(PanelArgs args) override;
  // Not before the choice.
  void Hide() override;

  void OnButtonExtendBtnForgingClicked() override;
  void OnButtonExtendKeepClicked() override;
  void OnButtonExtendBotEntryClicked() override;
  void OnButtonExtendBtnReplaceClicked() override;
  void OnButtonExtendIntroduceClicked() override;
  void OnButtonExtendBtnCloseClicked() override;
  void OnButtonExtendBackgroundClicked() override;

 private:
  void UpdateUI(bool showNewEntryContent);
  void ShowEntry(engine::Image* ground, engine::Image* icon, engine::Label* text,
                 const DataModule::GlobalArtifactsForgeInfo* trait);
  engine::Task<> HandleForgingAsync();
  // A light runs across the new trait, and it appears.
  engine::Task<> PlayBotEntryReveal();
  bool IsForging() const { return !newEntryId.empty(); }
  void SelectEntry(std::optional<bool> selectNew);

  ArtifactLook::Artifact data;
  std::string entryId, newEntryId;
  int forgingLevel = 0;
  // True for the new one.
  std::optional<bool> isNewEntrySelected;
  UIFramework::TapGuard reveal_;
  engine::Tween fade_;
};

}  // namespace UIModule

#pragma once

#include <memory>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/ArtifactLoopItemComponents.h"

namespace DataModule {
struct UserPropData;
}

namespace UIModule {

// One artifact of the collection, by the rules in force. A tap shows all about it.
class ArtifactLoopItem : public ArtifactLoopItemComponents {
 public:
  using Artifact = std::shared_ptr<DataModule::UserPropData>;

  // The one that goes into battle stands out; its mark pops in when it was just chosen.
  void InitItem(Artifact data, bool isSelected, bool playSwitchAnim);
  const Artifact& Data() const { return userData; }

  void OnDisabled() override { _upgradePromptTween.Kill(); }
  void OnButtonExtendQualityBgClicked() override;

 private:
  void RefreshPitchOnState(bool isSelected, bool playSwitchAnim);
  void RefreshLockedGrayEffect(bool isLocked);
  void RefreshQualitySprites();
  void RefreshUpgradeProgress();
  void StartUpgradePrompt();
  void StopUpgradePrompt();

  Artifact userData;
  engine::Tween _pitchOnTween, _upgradePromptTween;
};

}  // namespace UIModule

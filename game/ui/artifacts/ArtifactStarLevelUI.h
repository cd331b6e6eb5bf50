#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/ArtifactStarLevelUIComponents.h"

namespace engine {
class Image;
}

namespace UIModule {

// The stars of an artifact: five of six slots each.
class ArtifactStarLevelUI : public ArtifactStarLevelUIComponents {
 public:
  static constexpr int StarCount = 5, SlotsPerStar = 6, MaxLevel = StarCount * SlotsPerStar;

  // With showNextTier the slot that comes next pulses.
  void SetStarLevel(int level, bool showNextTier);
  // Flashes the slot that came on top of the old level; over when it has.
  engine::Task<> PlayStarUpgradeAnim(int oldLevel);
  void StopNextTierTween();
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // Of "CurrentLevel", "NextLevel" and "StarUpgrade", counted from 0 over all stars.
  engine::Image* Slot(const char* kind, int number) const;

  engine::Ref<engine::Image> _nextTierImg;
  engine::Tween _nextTierSeq;
};

}  // namespace UIModule

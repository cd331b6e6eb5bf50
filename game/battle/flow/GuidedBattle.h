#pragma once

#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/TrainingGroundManager.h"

// Battles that teach something, whichever of the two kinds they are.
namespace GameModule::GuidedBattle {

inline bool IsPlayed() {
  return TrainingGroundManager::IsCurrentTrainingGame || OldPlayerFeatureGuideManager::IsCurrentGuideGame;
}

// None outside of a guided battle.
inline const FixedHexLayout* Layout() {
  const auto& training = TrainingGroundManager::CurrentLayout;
  const auto& guide = OldPlayerFeatureGuideManager::CurrentLayout;
  return training ? &*training : guide ? &*guide : nullptr;
}

}  // namespace GameModule::GuidedBattle

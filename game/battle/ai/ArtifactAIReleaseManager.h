#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Finds the moment, and the place, for the opponent's artifact: every half second each kind of artifact is told by a
// formula of its own what it would be worth now. Before a new use comes, the old one goes anyway.
class ArtifactAIReleaseManager : public ToolModule::ManagerBase<ArtifactAIReleaseManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // While the opponent has a use left.
  void Consider(float deltaTime);

 private:
  void Step();

  float sinceStep_ = 0;
};

}  // namespace GameModule

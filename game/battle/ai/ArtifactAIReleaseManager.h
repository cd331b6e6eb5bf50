#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Vec.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Finds the moment, and the place, for the opponent's artifact: every half second each kind of artifact is told by a
// formula of its own what it would be worth now. Before a new use comes, the old one goes anyway.
class ArtifactAIReleaseManager : public ToolModule::ManagerBase<ArtifactAIReleaseManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Where to fire, if now is the moment; artifacts that reach the whole board have no place.
  struct Moment {
    std::optional<engine::Vec3> place = {};
  };
  // For a side with this artifact and this many opened tiles.
  static std::optional<Moment> FindMoment(std::string_view id, int openHexCount, bool isEnemy = true);

  // While the opponent has a use left.
  void Consider(float deltaTime);

 private:
  void Step();

  float sinceStep_ = 0;
};

}  // namespace GameModule

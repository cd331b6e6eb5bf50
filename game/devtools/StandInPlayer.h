#pragma once

#include "engine/scene/Component.h"
#include "game/battle/ai/HexStrategyController.h"

namespace GameModule {

// Plays the player's side by the rules by which the opponent plays its own: tiles, and the artifact.
class StandInPlayer final : public engine::Component {
 public:
  // Seconds between two tiles.
  float pause = 3;
  // Always, not only sometimes.
  bool minesFirst = false;
  // What it prefers to open.
  AIType Type() const { return strategy_.aiType; }

  void OnTick() override;

 private:
  void OpenTile();
  void FireArtifact();
  bool IsAttacked() const;

  HexStrategyController strategy_;
  float seconds_ = 0, sinceTile_ = 0, sinceLook_ = 0, artifactFrom_ = 0;
  int uses_ = 0;
};

}  // namespace GameModule

#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "game/battle/ai/HexStrategyController.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

// Plays the player's side by the rules by which the opponent plays its own: tiles, and the artifact.
class StandInPlayer final : public engine::Component {
 public:
  // Seconds between two tiles.
  float pause = 3;
  // Always, not only sometimes.
  bool minesFirst = false;
  // Tiles of this kind in the first half minute and any later, or always the cheapest; else as the opponent chooses.
  std::optional<DataModule::HexType> firstHexes;
  bool cheapest = false;
  // What it prefers to open.
  AIType Type() const { return strategy_.aiType; }

  void OnTick() override;

 private:
  void OpenTile();
  HexBehaviour* ChooseByHabit(int coins) const;
  void FireArtifact();
  bool IsAttacked() const;

  HexStrategyController strategy_;
  float seconds_ = 0, sinceTile_ = 0, sinceLook_ = 0, artifactFrom_ = 0;
  int uses_ = 0;
};

}  // namespace GameModule

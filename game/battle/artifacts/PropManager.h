#pragma once

#include <optional>

#include "engine/base/Vec.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

// The artifacts that are carried into battles.
class PropManager : public ToolModule::ManagerBase<PropManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Both sides' artifacts are made ready.
  void StartGame() {}

  // Whose artifacts raise the dead in this battle.
  bool playerHasNecroBook = false, enemyHasNecroBook = false;

  // By the newer rules a side may fire its artifact once more at each of these numbers of opened tiles.
  static constexpr int flipChargeThresholds[] = {5, 15, 30};
  // Fires the opponent's, at a place if it is one that is aimed.
  void EnemyTriggerProp(std::string_view propID, std::optional<engine::Vec3> releasePos = {}) {}
  // What the opponent's own artifact makes of the second of its values; 0 for one that it doesn't carry.
  float GetEnemyPropValue2(std::string_view propID) const { return 0; }

  // What the traits of the player's artifact add for a faction, from 0 to 1. Nobody carries one yet.
  float GetEquippedArtifactTraitPercent(DataModule::CardFettersType fettersType,
                                        DataModule::ArtifactTraitAttrType attrType) const {
    return 0;
  }
};

}  // namespace GameModule

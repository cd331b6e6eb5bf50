#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

// The artifacts that are carried into battles.
class PropManager : public ToolModule::ManagerBase<PropManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Whose artifacts raise the dead in this battle.
  bool playerHasNecroBook = false, enemyHasNecroBook = false;

  // What the traits of the player's artifact add for a faction, from 0 to 1. Nobody carries one yet.
  float GetEquippedArtifactTraitPercent(DataModule::CardFettersType fettersType,
                                        DataModule::ArtifactTraitAttrType attrType) const {
    return 0;
  }
};

}  // namespace GameModule

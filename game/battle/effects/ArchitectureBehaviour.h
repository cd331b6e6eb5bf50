#pragma once

#include "game/battle/effects/EntityBase.h"
#include "game/data/tables/ArchitecturePropertyTemp.h"

namespace GameModule {

// A building of the battle's board.
class ArchitectureBehaviour : public EntityBase {
 public:
  // None for a main tower.
  std::optional<DataModule::ArchitecturePropertyTemp> PropertyTemp;

  ArchitectureBehaviour* AsArchitecture() override { return this; }
  std::string_view UnitId() const override {
    return PropertyTemp ? std::string_view(PropertyTemp->id) : std::string_view();
  }
  int Hp() const override { return PropertyTemp ? PropertyTemp->hp : 0; }
  int MaxHp() const override { return PropertyTemp ? PropertyTemp->maxHp : 0; }

  // The unit that a barracks trains.
  std::string_view RoleId() const { return PropertyTemp ? std::string_view(PropertyTemp->roleID) : std::string_view(); }
  // There is room again for a unit that a barracks waited with.
  virtual void OnCanSpawnRole() {}
  // The battle is decided: nothing more comes of it, so its ring goes.
  virtual void RecycleSpawnProgressHudForBattleEnd() {}
};

}  // namespace GameModule

#pragma once

#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

// What the units of a faction have in common, beside what the number of its cards gives them. Units without a kind of
// their own are plain members of these.

class TerranBehaviour : public RoleBehaviour {};

// Fast, and faster still when hurt; hard on buildings.
class OrcsBehaviour : public RoleBehaviour {
 public:
  void Init(const SpawnOrder& order) override;
  void OnHealthChangeTalentTrigger() override;

 protected:
  void InitFaction() override;
  int DamageOf(int attackNum) override;

 private:
  bool raging_ = false;
};

// May rise again where it fell.
class UndeadBehaviour : public RoleBehaviour {
 public:
  void Dead(DeadType deadType) override;

 protected:
  void InitFaction() override;

 private:
  engine::Task<> Rise();

  bool CanRevival = false;
};

class MachineBehaviour : public RoleBehaviour {
 protected:
  void InitFaction() override;
};

}  // namespace GameModule

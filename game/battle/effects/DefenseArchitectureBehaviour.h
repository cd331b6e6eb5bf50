#pragma once

#include "engine/tween/Tween.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

// A tower that shoots the nearest enemy unit in reach.
class DefenseArchitectureBehaviour : public ArchitectureBehaviour {
 public:
  void Init(const BuildOrder& order) override;
  void MyUpdate() override;
  void Wound(const Hit& hit) override;
  void FindTarget(float range) override;
  EntityBase* CurrentTarget() const override { return target_.Get(); }

  std::optional<float> GetStat(Stat stat) const override;
  bool SetStat(Stat stat, float value) override;

 protected:
  void PerformLogic() override;
  // Aims at its target for so many seconds, and shoots.
  engine::Task<> AtkLogic(float secondsToAim);
  // A stone also without a target, at the place.
  void Fire(EntityBase* target, engine::Vec3 place, int damage);
  // Its bow or its arm turns to a place, and lets go after so many seconds.
  virtual void ShowAim(engine::Vec3 place, float seconds);
  // Of the next shot.
  virtual int ShotDamage();
  void DropFarTarget(float range);

  engine::Life<EntityBase> target_, attacker_;
  AssetsModule::Template BulletRes;
  // What turns, and how it moves for a shot.
  engine::Ref<engine::SceneObject> arm_;
  engine::Sequence shot_;

 private:
  bool IsCatapult() const { return UnitId() == BattleDeck::CatapultsId; }
  void Vampire();
  engine::Task<> LoadMissile(std::string path);

  // The arrow or stone on the arm.
  engine::Ref<engine::SceneObject> ammunition_;
  // Of the stones that it throws.
  float catapultExploseRange_ = 0;
  // Nobody was there: it looks again soon.
  bool idle_ = false;
};

}  // namespace GameModule

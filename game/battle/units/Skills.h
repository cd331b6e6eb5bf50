#pragma once

#include <string>
#include <string_view>

#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/effects/KeptHit.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/units/FactionBehaviours.h"
#include "game/battle/units/SkillHold.h"
#include "game/battle/units/UnitSpawner.h"

namespace GameModule {

// What the skills of many kinds of units do alike. Their tasks wait with Living(), so they end when the unit falls.
namespace Skills {

// By the effect's name; without a scale it keeps its own.
void Show(std::string_view effect, engine::Vec3 place, float scale = 0);
// Goes with the unit, until that falls.
void ShowOn(RoleBehaviour& unit, std::string_view effect, float seconds, float scale = 0);
// By its name.
engine::Task<AssetsModule::Template> LoadMissile(std::string name);

// So many times the unit's attack, cut to what is whole, or rounded and at least 1.
int Power(const RoleBehaviour& unit, float factor);
int PowerRounded(const RoleBehaviour& unit, float factor);

// Opposing units that can be aimed at, the nearest first; all of them below 0.
Targets Foes(const RoleBehaviour& unit, engine::Vec3 centre, float radius, int most = -1);
// Its friends, the nearest first.
Targets Friends(const RoleBehaviour& unit, float radius, int most = -1);

// Looks straight at a point of the ground.
void Face(RoleBehaviour& unit, engine::Vec3 point);
// Where to go for somebody, who may fly or hide below the ground: at the unit's own height.
engine::Vec3 PlaceAt(const RoleBehaviour& unit, engine::Vec3 target);
// Seconds from the beginning of a swing to its first hit, and to its last.
float FirstHit(const RoleBehaviour& unit);
float LastHit(const RoleBehaviour& unit);
// Plays its own movement for skills. Returns when that will be over.
double PlayClip(RoleBehaviour& unit);
// Waits for that.
engine::Task<> Until(RoleBehaviour& unit, double time);

// A figure of the skill's form above 0.
float FormNumber(const RoleBehaviour& unit, const char* name, float otherwise);
std::string FormText(const RoleBehaviour& unit, const char* name, const char* otherwise);

// One missile of a skill. Who lives on blood heals when it hits.
void HealOnHit(RoleBehaviour& unit, BulletBehaviour& bullet);
template <class T = BulletBehaviour>
T* Shoot(RoleBehaviour& unit, const AssetsModule::Template& missile, EntityBase* target, int damage) {
  T* bullet = BulletBehaviour::LaunchAs<T>(missile, unit.Place(), UnitSpawner::ShotOf(unit, target, damage));
  if (bullet) HealOnHit(unit, *bullet);
  return bullet;
}

// What a unit does to those whom it meets on its way. Blows of its own skill are twice as hard now and then, by its
// chance for that; those of newer talents are the same for everybody.
struct PathDamage {
  int damage;
  bool mayBeHard = true;
};
// Straight to a place, through everybody, each of whom is struck once. Switch the driver off meanwhile.
engine::Task<> Dash(RoleBehaviour& unit, engine::Vec3 place, float seconds, float hitRadius, PathDamage blow);
// Its usual way past somebody and a little further, striking alike. Not longer than until then.
engine::Task<> RunPast(RoleBehaviour& unit, engine::Vec3 target, PathDamage blow, double until);
// In one leap. Switch the driver off meanwhile.
float LeapSeconds(engine::Vec3 from, engine::Vec3 to);
engine::Task<> Leap(RoleBehaviour& unit, engine::Vec3 place);

// Takes a unit out of sight, with its bar and its shadow, as long as one of these lives.
class Vanished {
 public:
  explicit Vanished(RoleBehaviour& unit);
  ~Vanished();
  Vanished(const Vanished&) = delete;
  Vanished& operator=(const Vanished&) = delete;

 private:
  // Its figure must be seen again in its next life.
  engine::Ref<RoleBehaviour> unit_;
};

}  // namespace Skills

// A kind whose blows don't land while its skill runs.
template <class Faction>
class SkillAlone : public Faction {
 public:
  void AtkCallBack(int attackNum) override {
    if (!this->Skilling || !this->HasSkill()) Faction::AtkCallBack(attackNum);
  }
};

// A kind that strikes for its skill: the next hit is the skill itself, be it of that swing or of one that was already
// on its way.
template <class Faction>
class SkillInHit : public Faction {
 public:
  void AtkCallBack(int attackNum) override {
    if (this->isDead) return;
    if (!this->Skilling || !this->HasSkill()) return Faction::AtkCallBack(attackNum);
    // What still goes on makes a hold of its own first.
    const std::shared_ptr<SkillHold> hold = swing_.lock();
    StrikeSkill();
    if (hold) hold->Release();
  }

 protected:
  virtual void StrikeSkill() = 0;

  engine::Task<> SwingForSkill(float secondsToHit) {
    const auto hold = std::make_shared<SkillHold>(*this);
    swing_ = hold;
    co_await engine::Seconds(secondsToHit, this->Living());
    AtkCallBack(this->PropertyTemp->attack);
  }

 private:
  std::weak_ptr<SkillHold> swing_;
};

}  // namespace GameModule

// Skeleton archers, skeleton giants and snipers, whose skill is a shot of its own.
#include "game/battle/effects/CatapultsBulletBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Many arrows, one after the other.
class SkeletonArcherBehaviour final : public SkillInHit<UndeadBehaviour> {
  void EmitSkill() override {
    EntityBase* target = BattleSearch::GetNearObj(isEnemy, Place(), true, false, PropertyTemp->atkRange);
    // Nobody in range costs nothing: the skill stays ready instead of starting its interval.
    if (!target) return KeepSkillReady();
    skillTarget = target;
    SwingForSkill(Skills::LastHit(*this)).Forget();
    TurnTo(target->Place());
    SetAnimation(Clip::Attack, Clip::Idle);
  }

  void StrikeSkill() override { Volley().Forget(); }

  engine::Task<> Volley() {
    SkillHold hold(*this);
    // The target is asked before each arrow, so the volley stops when it is gone. Ten arrows take
    // half a second, and a SkillNumber below 1 shoots none.
    for (int left = static_cast<int>(SkillNumber); left > 0 && skillTarget; --left) {
      Skills::Shoot(*this, BulletRes, skillTarget.Get(), PropertyTemp->attack);
      co_await engine::Seconds(0.05, Living());
    }
  }

  engine::Life<EntityBase> skillTarget;
};

// A stone, farther than he strikes.
class SkeletonGiantBehaviour final : public UndeadBehaviour {
  void EmitSkill() override { SkeletonGiantSkill().Forget(); }

  engine::Task<> SkeletonGiantSkill() {
    if (SkillNumber <= 0) co_return;
    engine::Life<EntityBase> target =
        BattleSearch::GetNearObj(isEnemy, Place(), true, false, 2 * PropertyTemp->atkRange);
    if (!target) {
      KeepSkillReady();
      co_return;
    }
    SkillHold hold(*this);
    TurnTo(target->Place());
    SetAnimation(Clip::Attack, Clip::Idle);
    // Loaded before the wait for the hit, so the stone is at hand when the arm comes round.
    const auto stone = co_await Skills::LoadMissile("StoneBall");
    co_await engine::Seconds(Skills::LastHit(*this), Living());
    // Loading and swinging take time. If the target has gone by then, a second search with other
    // terms, tied to no place, finds a new one for the stone already in hand.
    if (!target) target = BattleSearch::GetNearObj(isEnemy, {}, false, true, -1);
    if (!target) co_return;
    // The factor loses its fraction: 2.9 doubles the attack.
    Skills::Shoot<CatapultsBulletBehaviour>(*this, stone, target.Get(),
                                            PropertyTemp->attack * static_cast<int>(SkillNumber));
  }
};

// One shot, twice as far as the others.
class SniperRoleBehaviour final : public TerranBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    emitSkiing = false;
    TerranBehaviour::Init(order);
  }

 private:
  void EmitSkill() override { SniperSkill().Forget(); }

  // Sends the skill shot through the ordinary attack: it sets the target, loads the bullet, raises
  // emitSkiing and calls Atk with the higher power. RemoteAtkCallBackLogic then sees the flag and
  // swaps the bullet.
  engine::Task<> SniperSkill() {
    EntityBase* target = BattleSearch::GetNearestRoleTarget(Place(), isEnemy, 2 * PropertyTemp->atkRange);
    if (!target) {
      KeepSkillReady();
      co_return;
    }
    roleTarget = target;
    TargetType = GameModule::TargetType::Role;
    bulletPro = co_await Skills::LoadMissile("BulletPro");
    // Raised after the load, so an ordinary shot fired meanwhile is not taken for the skill's and
    // given a bullet that is not there yet.
    emitSkiing = true;
    Atk(Skills::Power(*this, SkillNumber));
  }

  void RemoteAtkCallBackLogic(int attack, const AssetsModule::Template& bulletRes) override {
    // Reads and clears the flag in one step, so a single shot gets the special bullet.
    const bool skill = std::exchange(emitSkiing, false);
    TerranBehaviour::RemoteAtkCallBackLogic(attack, skill ? bulletPro : bulletRes);
    // The skill's target may stand up to twice as far as he normally shoots, so he looks for one
    // within his own range again. There may be none.
    if (skill) roleTarget = BattleSearch::GetNearestRoleTarget(Place(), isEnemy, PropertyTemp->atkRange);
  }

  bool emitSkiing = false;
  AssetsModule::Template bulletPro;
};

const RoleTypes::Entry skeletonArcher("1013", AddRole<SkeletonArcherBehaviour>),
    skeletonGiant("1017", AddRole<SkeletonGiantBehaviour>), sniper("1016", AddRole<SniperRoleBehaviour>);

}  // namespace
}  // namespace GameModule

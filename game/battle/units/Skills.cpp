/*
 * Building blocks from which unit skills are put together: effects, choice of targets, damage
 * figures, movement and the numbers of a card's form. The movements are tasks that wait with the
 * unit's Living(), so they end with its life, and the clean-up sits in destructors. Dash and Leap
 * move the object by tween, while RunPast sets a target that the unit's own tick walks to, which
 * works only while the unit is Skilling. Dash and RunPast strike along the way through a PathBlow
 * fed each frame.
 */
#include "game/battle/units/Skills.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/json/JsonValue.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/PathBlow.h"
#include "game/meta/cards/ResolvedGoldSkillVariant.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;
using Clip = RoleBehaviour::Clip;

namespace {

constexpr float kLeapHeight = 5;

std::string EffectPath(std::string_view name) {
  return "EffectsBundle/Effects/" + std::string(name);
}

// For each whom the unit meets on its way.
auto BlowsOf(RoleBehaviour& unit, Skills::PathDamage blow) {
  // The roll is made on each call, so each one struck has its own chance of a hard blow: critObb
  // 0.25 is compared as 25, and 40 damage becomes 80. The unit is held by reference and must
  // outlive the function.
  return [&unit, blow] {
    const float chance = blow.mayBeHard ? unit.PropertyTemp->critObb * 100 : 0;
    const bool isHard = chance > 0 && chance > static_cast<float>(engine::Dice::Shared().Range(0, 100));
    return unit.BlowOf(isHard ? blow.damage * 2 : blow.damage);
  };
}

engine::JsonValue Parameter(const RoleBehaviour& unit, const char* name) {
  // Without a form, or with text that can't be parsed, the value is empty and FormNumber and
  // FormText fall back to the caller's default.
  if (!unit.CurrentGoldSkillVariant) return {};
  const auto all = engine::JsonValue::Parse(unit.CurrentGoldSkillVariant->ParamJson);
  return all ? (*all)[name] : engine::JsonValue();
}

}  // namespace

// --- What is seen

void Skills::Show(std::string_view effect, Vec3 place, float scale) {
  AssetsModule::EffectManager::Instance().ShowEffect(EffectPath(effect), place, {scale, scale, scale});
}

void Skills::ShowOn(RoleBehaviour& unit, std::string_view effect, float seconds, float scale) {
  const double until = engine::Clock::GameTime() + seconds;
  // The loop asks this function whether to stop. It holds a Life because the unit may be gone
  // before the time is up.
  AssetsModule::EffectManager::Instance().ShowLoopEffect(EffectPath(effect), &unit.Object(),
                                                         [until, owner = engine::Life<RoleBehaviour>(&unit)] {
                                                           return !owner || owner->isDead ||
                                                                  engine::Clock::GameTime() >= until;
                                                         },
                                                         {scale, scale, scale});
}

// The name is taken by value, since the task can outlast the caller's string.
engine::Task<AssetsModule::Template> Skills::LoadMissile(std::string name) {
  co_return co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      "02CoreGameBundle/Prefabs/CoreGame/Bullet/" + name);
}

// --- Whom it meets, and how hard

int Skills::Power(const RoleBehaviour& unit, float factor) {
  // Cuts the fraction and may give 0, unlike PowerRounded: 0.3 of 9 is 2 here and 3 there, and 0.3
  // of 1 is 0 here and 1 there.
  return static_cast<int>(factor * static_cast<float>(unit.PropertyTemp->attack));
}

int Skills::PowerRounded(const RoleBehaviour& unit, float factor) {
  return std::max(1, engine::RoundToInt(factor * static_cast<float>(unit.PropertyTemp->attack)));
}

Targets Skills::Foes(const RoleBehaviour& unit, Vec3 centre, float radius, int most) {
  // Those who can't be seen are left out before the nearest are picked, so they don't use up
  // places in the count.
  return Targets::Around(centre, radius, unit.isEnemy, BattleSpatialTargetMask::Roles).Seen().Nearest(centre, most);
}

Targets Skills::Friends(const RoleBehaviour& unit, float radius, int most) {
  return Targets::Allies(unit.Place(), radius, unit.isEnemy).Without(&unit).Nearest(unit.Place(), most);
}

// --- How it moves

void Skills::Face(RoleBehaviour& unit, Vec3 point) {
  const Vec3 way = unit.GetXZDirection(point);
  // A point at the unit's own place gives no direction, and the unit then keeps the way it faces.
  if (way.SquaredLength() > 0) unit.Object().SetRotation(engine::Quat::Look(way));
}

Vec3 Skills::PlaceAt(const RoleBehaviour& unit, Vec3 target) {
  return {target.x, unit.Place().y, target.z};
}

float Skills::FirstHit(const RoleBehaviour& unit) {
  return unit.attackDamageDelay.count > 0 ? unit.attackDamageDelay.seconds[0] : 0;
}

float Skills::LastHit(const RoleBehaviour& unit) {
  float sum = 0;
  // The delays run from one hit to the next, so the last hit falls at their sum: 0.3, 0.2 and 0.2
  // give 0.7.
  for (const float delay : unit.attackDamageDelay) sum += delay;
  return sum;
}

double Skills::PlayClip(RoleBehaviour& unit) {
  unit.SetAnimation(Clip::Skill, Clip::Idle, true);
  // A point in game time, not a length; Until waits for it, however much the skill has done in
  // between.
  return engine::Clock::GameTime() + unit.ClipLength(Clip::Skill);
}

engine::Task<> Skills::Until(RoleBehaviour& unit, double time) {
  const double left = time - engine::Clock::GameTime();
  if (left > 0) co_await engine::Seconds(left, unit.Living());
}

engine::Task<> Skills::Dash(RoleBehaviour& unit, Vec3 place, float seconds, float hitRadius, PathDamage blow) {
  Face(unit, place);
  unit.SetAnimation(Clip::Run, true);
  PathBlow path(unit.Place(), hitRadius, unit.isEnemy);
  const engine::Tween move = engine::MoveTo(&unit.Object(), place, seconds);
  while (move.IsActive()) {
    co_await engine::NextFrame(unit.Living());
    // The last argument tells the path that the move is over, so the final stretch is handed on
    // together with that news.
    path.MoveTo(unit.Place(), BlowsOf(unit, blow), !move.IsActive());
  }
  unit.SetAnimation(Clip::Idle, true);
}

engine::Task<> Skills::RunPast(RoleBehaviour& unit, Vec3 target, PathDamage blow, double until) {
  constexpr float kNear = 2, kThrough = 3.5f, kBeyond = 2, kArrived = 0.25f, kHitRadius = 1;
  // A target exactly where the unit stands gives no direction, so it runs straight ahead.
  const Vec3 ahead = target == unit.Place() ? unit.Object().Forward() : unit.GetXZDirection(target);
  const bool isNear = Distance(target, unit.Place()) <= kNear;
  // A target 5 away is overrun by 2, which makes 7. One within 2 would give too short a run, so
  // the goal is then 3.5 from the unit itself.
  const Vec3 goal = isNear ? unit.Place() + ahead * kThrough : target + ahead * kBeyond;
  struct Anchor {
    engine::Ref<engine::SceneObject> object = engine::SceneObject::Create("SkillPathfindingTarget");
    // Also runs when the task is ended in the middle of a wait, so no anchor stays behind in the
    // scene.
    ~Anchor() {
      if (object) engine::Destroy(object.Get());
    }
  };
  const Anchor anchor;
  anchor.object->SetPosition(HexManager::ClampToBoard(unit.Place(), {goal.x, 0, goal.z}));
  // FollowSkill walks there on the unit's ticks; this task only watches and strikes.
  unit.SetSkillPathfindingTarget(anchor.object.Get());
  unit.SetAnimation(Clip::Run, true);
  PathBlow path(unit.Place(), kHitRadius, unit.isEnemy);
  // At the board's edge it may be there already, and whoever runs on and on must not do so within one frame.
  do {
    co_await engine::NextFrame(unit.Living());
    path.MoveTo(unit.Place(), BlowsOf(unit, blow));
  } while (engine::Clock::GameTime() < until && Distance(unit.Place(), anchor.object->Position()) > kArrived);
  // Let go before the anchor is destroyed at the end of the task.
  unit.SetSkillPathfindingTarget(nullptr);
}

// By the length of the arc.
float Skills::LeapSeconds(Vec3 from, Vec3 to) {
  constexpr int kPieces = 12;
  constexpr float kSecondsForUnit = 0.04f, kShortest = 0.01f;
  float length = 0;
  Vec3 last = from;
  for (int i = 1; i <= kPieces; ++i) {
    const float t = static_cast<float>(i) / kPieces;
    // The height follows a parabola with its top in the middle, where 4 * 5 * 0.5 * 0.5 makes 5. A
    // leap on the spot is thus 10 long and takes 0.4 seconds.
    const Vec3 point = Lerp(from, to, t) + Vec3{0, 4 * kLeapHeight * t * (1 - t), 0};
    length += Distance(last, point);
    last = point;
  }
  return std::max(kShortest, length * kSecondsForUnit);
}

engine::Task<> Skills::Leap(RoleBehaviour& unit, Vec3 place) {
  const float seconds = LeapSeconds(unit.Place(), place);
  engine::JumpTo(&unit.Object(), place, kLeapHeight, 1, seconds);
  co_await engine::Seconds(seconds, unit.Living());
  // The wait and the tween may not end in the same frame, so the landing place is set exactly.
  unit.Object().SetPosition(place);
}

Skills::Vanished::Vanished(RoleBehaviour& unit) : unit_(&unit) {
  unit.SetVisualHidden(true);
  unit.SetSkillVisualHidden(true);
}

Skills::Vanished::~Vanished() {
  if (!unit_) return;
  unit_->SetVisualHidden(false);
  // The figure is shown again in any case, but health bar and shadow only for a living unit, as
  // death has removed them.
  if (!unit_->isDead && !unit_->hadRecycle) unit_->SetSkillVisualHidden(false);
}

// --- Its form

float Skills::FormNumber(const RoleBehaviour& unit, const char* name, float otherwise) {
  const float value = static_cast<float>(Parameter(unit, name).ToDouble());
  // Zero and negative numbers count as not given, so a form can't set a value to 0.
  return value > 0 ? value : otherwise;
}

std::string Skills::FormText(const RoleBehaviour& unit, const char* name, const char* otherwise) {
  std::string text = Parameter(unit, name).ToText();
  return text.empty() ? otherwise : text;
}

void Skills::HealOnHit(RoleBehaviour& unit, BulletBehaviour& bullet) {
  if (unit.PropertyTemp->vampireObb <= 0) return;
  // The bullet may land after the unit is gone, hence the Life instead of a plain reference.
  bullet.AddCallBack([healed = engine::Life<RoleBehaviour>(&unit)] {
    if (healed) healed->Vampire();
  });
}

}  // namespace GameModule

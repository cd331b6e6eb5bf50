// Older talents that act in one step: they raise a figure of their owner, or change the blow that is on its way.
#include <algorithm>

#include "engine/base/Dice.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/LegacyTalent.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using DataModule::AtkWayType;
using DataModule::BasePropertyTemp;
using DataModule::CardFettersType;

namespace {

// So many of a hundred rolls, cut to what is whole.
bool Rolls(float share) {
  // The comparison is strict, so a share of 0.25 needs a roll below 25, and a share of 0 fails on
  // a roll of 0.
  return static_cast<float>(engine::Dice::Shared().Range(0, 100)) < share * 100;
}

// Whole numbers grow by whole numbers.
int Share(float number, float share) {
  // The cast cuts toward zero: 15 at 0.1 gives 1, and 5 at 0.1 gives nothing, so a small figure
  // may not grow at all.
  return static_cast<int>(number * share);
}

// Null is allowed and is no tower. A building counts only when it has its figures and their type
// is "defense", so a true answer also means that AsArchitecture and PropertyTemp can be used
// without another test.
bool IsTower(EntityBase* entity) {
  const ArchitectureBehaviour* building = entity ? entity->AsArchitecture() : nullptr;
  return building && building->PropertyTemp && building->PropertyTemp->type == "defense";
}
// Null and buildings fail here even if the faction fits, which lets callers pass EnemyTarget
// untested.
bool IsUnitOf(EntityBase* entity, CardFettersType faction) {
  return entity && entity->AsRole() && entity->fetterType == faction;
}
bool IsUnitOrTowerOf(EntityBase* entity, CardFettersType faction) {
  return IsUnitOf(entity, faction) || (IsTower(entity) && entity->fetterType == faction);
}
float HpShare(const EntityBase& entity) {
  // Without a maximum the owner counts as full. That avoids a division by zero and keeps the
  // talents for weakened owners from starting.
  return entity.MaxHp() < 1 ? 1 : static_cast<float>(entity.Hp()) / static_cast<float>(entity.MaxHp());
}

// Gives a pointer into the owner's own figures, so writing through it changes the owner. It is
// null for a unit or building without figures, and for whatever is neither.
BasePropertyTemp* FiguresOf(EntityBase& entity) {
  if (RoleBehaviour* unit = entity.AsRole()) return unit->PropertyTemp ? &*unit->PropertyTemp : nullptr;
  ArchitectureBehaviour* building = entity.AsArchitecture();
  return building && building->PropertyTemp ? &*building->PropertyTemp : nullptr;
}

// --- Figures of the owner

void QiangGong(LegacyEvent& event, float value) {
  // The raise starts from the attack as it is now, so repeated events build on one another: 100 at
  // 0.5 becomes 150, then 225.
  const auto raise = [&](int& attack) { attack += Share(static_cast<float>(attack), value); };
  if (RoleBehaviour* unit = event.Source.AsRole()) {
    raise(unit->PropertyTemp->attack);
  } else if (ArchitectureBehaviour* tower = event.Source.AsArchitecture(); tower && tower->PropertyTemp) {
    raise(tower->PropertyTemp->attack);
  }
}
// A share of what the owner has. Nobody comes with any, and no card learns one of the four.
template <float BasePropertyTemp::*chance>
void RaiseChance(LegacyEvent& event, float value) {
  // The figure is picked at compile time, so one body serves four rows of the table. It
  // multiplies: 0.2 at 0.5 becomes 0.3, while a figure of 0 stays 0.
  if (BasePropertyTemp* figures = FiguresOf(event.Source)) figures->*chance += figures->*chance * value;
}
// Raises the maximum first and then fills the owner up to it, so any wound is healed as well: 400
// of 1000 at 0.5 becomes 1500 of 1500. For a unit bornMaxHp must follow, or it would still hold
// the old maximum.
void XuePo(LegacyEvent& event, float value) {
  BasePropertyTemp* figures = FiguresOf(event.Source);
  if (!figures) return;
  figures->maxHp += Share(static_cast<float>(figures->maxHp), value);
  figures->hp = figures->maxHp;
  if (RoleBehaviour* unit = event.Source.AsRole()) unit->bornMaxHp = figures->maxHp;
}
void ChengFang(LegacyEvent& event, float value) {
  if (event.Source.AsArchitecture()) XuePo(event, value);
}
void JiXing(LegacyEvent& event, float value) {
  if (RoleBehaviour* unit = event.Source.AsRole()) unit->RaiseStat(Stat::MoveSpeed, value, true);
}
void HouPaiShuChu(LegacyEvent& event, float value) {
  // The same change as JiXing with its sign turned, so a positive value slows the owner.
  JiXing(event, -value);
}
void TiaoWang(LegacyEvent& event, float value) {
  // IsTower has already made sure of the building and its figures, hence the unguarded chain.
  if (IsTower(&event.Source)) event.Source.AsArchitecture()->PropertyTemp->range *= 1 + value;
}
void YingYanSuoDing(LegacyEvent& event, float value) {
  RoleBehaviour* unit = event.Source.AsRole();
  // The right-hand assignment runs first, and bornAtkRange then takes its result, so the two end
  // up equal: a range of 4 at 0.25 makes both 5.
  if (unit) unit->bornAtkRange = unit->PropertyTemp->atkRange *= 1 + value;
}
void AnYingFuJi(LegacyEvent& event, float value) {
  if (RoleBehaviour* unit = event.Source.AsRole()) unit->StartStealth(value);
}

// --- Blows that are stronger against some

void RaiseIf(bool holds, LegacyEvent& event, float value) {
  // Callers work out the condition before the call, so it has to cope with a missing target by
  // itself. The extra damage is cut to a whole number: 55 at 0.1 gains 5, not 5.5.
  if (holds) event.ValueNumber += static_cast<float>(Share(event.ValueNumber, value));
}
// Swords against buildings.
void PoHuaiZhe(LegacyEvent& event, float value) {
  // IsRole speaks of the one that is hit, AsRole of the owner; the first must be false and the
  // second must hold.
  RaiseIf(!event.IsRole && event.Source.AsRole() && event.Source.atkWayType == AtkWayType::Melee, event, value);
}
// Bows against units.
void LieShou(LegacyEvent& event, float value) {
  // The owner is not asked to be a unit, so a building whose atkWayType is Remote gains too.
  RaiseIf(event.IsRole && event.Source.atkWayType == AtkWayType::Remote, event, value);
}
void WangLingLieShou(LegacyEvent& event, float value) {
  RaiseIf(IsUnitOf(&event.Source, CardFettersType::Orcs) && IsUnitOf(event.EnemyTarget, CardFettersType::Undead), event,
          value);
}
void KongJuZhiYuan(LegacyEvent& event, float value) {
  RaiseIf(IsUnitOf(&event.Source, CardFettersType::Undead) && IsUnitOf(event.EnemyTarget, CardFettersType::Terran),
          event, value);
}
void JiXieKeXing(LegacyEvent& event, float value) {
  // Towers count on the target's side here; in YeShouShaShou they count on the owner's side
  // instead.
  RaiseIf(
      IsUnitOf(&event.Source, CardFettersType::Terran) && IsUnitOrTowerOf(event.EnemyTarget, CardFettersType::Machine),
      event, value);
}
void YeShouShaShou(LegacyEvent& event, float value) {
  RaiseIf(
      IsUnitOrTowerOf(&event.Source, CardFettersType::Machine) && IsUnitOf(event.EnemyTarget, CardFettersType::Orcs),
      event, value);
}
// Whoever stands alone.
void RuoDianDongXi(LegacyEvent& event, float value) {
  // Unlike RaiseIf this keeps fractions: 55 at 0.1 becomes about 60.5.
  if (event.EnemyTarget && BattleSearch::IsLoneUnit(*event.EnemyTarget)) event.ValueNumber *= 1 + value;
}
// The farther, the harder, up to the value.
void YuanJuSheJi(LegacyEvent& event, float value) {
  if (!event.EnemyTarget) return;
  // Ten units of distance are worth a full 1. With a value of 0.5, a target 3 away adds 0.3, and
  // from 5 onward the cap of 0.5 holds.
  event.ValueNumber *= 1 + std::min(value, Distance(event.EnemyTarget->Place(), event.Source.Place()) / 10);
}
// At least half of what the target has left.
void ShengMingWaJie(LegacyEvent& event, float value) {
  const bool rolled = static_cast<float>(engine::Dice::Shared().Range(0, 100)) <= value * 100;
  if (!rolled || !event.EnemyTarget) return;
  // This sets a floor and adds nothing to a blow that is already above it. Against 900 left, a
  // blow of 200 becomes 450 and one of 600 stays.
  event.ValueNumber =
      std::max(event.ValueNumber, static_cast<float>(Share(static_cast<float>(event.EnemyTarget->Hp()), 0.5f)));
}
void ShenJingChongJi(LegacyEvent& event, float value) {
  // IsRole and AsRole must both hold. The dice are thrown only once there is such a target.
  RoleBehaviour* target = event.IsRole && event.EnemyTarget ? event.EnemyTarget->AsRole() : nullptr;
  if (target && Rolls(value)) target->Dizzy(1);
}
// Somebody else feels a part of it.
void ZhenDangBoRen(LegacyEvent& event, float value) {
  if (!event.EnemyTarget) return;
  EntityBase* other =
      BattleSearch::GetNearObj(event.Source.isEnemy, event.Source.Place(), true, true, 0, event.EnemyTarget);
  // The part is taken from the damage as it stands when this talent runs, with earlier changes in
  // it: 80 at 0.25 passes on 20. The first target's damage is not lessened by that.
  if (other) other->Wound(event.Source.BlowOf(Share(event.ValueNumber, value)));
}

// --- Blows that it takes

void JianGu(LegacyEvent& event, float value) {
  EntityBase* attacker = event.EnemyTarget;
  // A building counts as shooting whatever its atkWayType says. Without a known attacker nothing
  // is taken off.
  const bool shot = attacker && (attacker->AsArchitecture() || attacker->atkWayType == AtkWayType::Remote);
  if (shot) event.ValueNumber -= static_cast<float>(Share(event.ValueNumber, value));
}
// Fliers are hard to hit from the ground.
void KongZhongYouShi(LegacyEvent& event, float value) {
  const bool fromGround = event.EnemyTarget && (event.EnemyTarget->IsLandRole() || IsTower(event.EnemyTarget));
  // The chance to be missed grows by points and not by a share, so it also rises from 0. Ground
  // units and towers count as attackers here; other buildings do not.
  if (event.Source.AsRole() && !event.Source.IsLandRole() && fromGround) event.ValueNumber2 += value;
}
void BuQuBaoLei(LegacyEvent& event, float value) {
  if (HpShare(event.Source) < 0.3f) event.ValueNumber *= 1 + value;
}
void ShenShengBiHu(LegacyEvent& event, float value) {
  // Health is tested first, so no dice are thrown at half health or above. Once the damage is 0, a
  // later talent that adds a share of it still leaves 0.
  if (HpShare(event.Source) < 0.5f && Rolls(value)) event.ValueNumber = 0;
}
void JingJiFanJia(LegacyEvent& event, float value) {
  // Half of the damage as it stands now goes back, cut to a whole number: 61 returns 30. The
  // owner's own damage stays as it was.
  if (Rolls(value) && event.EnemyTarget) event.EnemyTarget->Wound(event.Source.BlowOf(Share(event.ValueNumber, 0.5f)));
}

// Turns a plain function into a talent type of its own. The function is a template argument, so
// the object holds no more than LegacyTalent does, and Value from the row is handed over at the
// call.
template <void (*act)(LegacyEvent& event, float value)>
struct OneStep final : LegacyTalent {
  void HandleEvent(LegacyEvent& event) override { act(event, Value); }
};
template <void (*act)(LegacyEvent& event, float value)>
constexpr auto Step = LegacyTalents::Make<OneStep<act>>;

// The keys lack the last digit of the id, so an id such as 20053 belongs to 2005 and gets XuePo. A
// new function needs a row here to be reachable by id.
const LegacyTalents::Entry entries[] = {{"1000", Step<PoHuaiZhe>},
                                        {"1001", Step<LieShou>},
                                        {"1002", Step<JianGu>},
                                        {"1003", Step<KongZhongYouShi>},
                                        {"1004", Step<WangLingLieShou>},
                                        {"1005", Step<KongJuZhiYuan>},
                                        {"1006", Step<JiXieKeXing>},
                                        {"1007", Step<YeShouShaShou>},
                                        {"2000", Step<QiangGong>},
                                        {"2001", Step<RaiseChance<&BasePropertyTemp::missObb>>},
                                        {"2002", Step<RaiseChance<&BasePropertyTemp::critObb>>},
                                        {"2003", Step<RaiseChance<&BasePropertyTemp::vampireObb>>},
                                        {"2004", Step<RaiseChance<&BasePropertyTemp::damageReduceObb>>},
                                        {"2005", Step<XuePo>},
                                        {"2006", Step<JiXing>},
                                        {"2007", Step<ChengFang>},
                                        {"2008", Step<TiaoWang>},
                                        {"30001", Step<ShenShengBiHu>},
                                        {"30002", Step<JingJiFanJia>},
                                        {"30004", Step<BuQuBaoLei>},
                                        {"30012", Step<YingYanSuoDing>},
                                        {"30013", Step<YuanJuSheJi>},
                                        {"30021", Step<ShengMingWaJie>},
                                        {"30023", Step<RuoDianDongXi>},
                                        {"30024", Step<AnYingFuJi>},
                                        {"30051", Step<ZhenDangBoRen>},
                                        {"30052", Step<ShenJingChongJi>},
                                        {"30064", Step<HouPaiShuChu>}};

// --- Those that remember

// Hit after hit on the same target is harder.
struct SiWangJuJiao final : LegacyTalent {
  void HandleEvent(LegacyEvent& event) override {
    // The remembered damage replaces that of the new blow, whatever it was. With 100 at first and
    // a value of 0.5, the next hits on the same target do 150 and 225. The test for an empty last_
    // keeps two blows without a target from counting as a run.
    if (last_ && last_ == event.EnemyTarget) event.ValueNumber = damage_ * (1 + Value);
    last_ = event.EnemyTarget;
    // Stored after the raise, which is what lets it build up. After a change of target this is the
    // plain damage of the new blow, and the run starts over.
    damage_ = event.ValueNumber;
  }
  engine::Life<EntityBase> last_;
  float damage_ = 0;
};

struct ZhanDouKuangRe final : LegacyTalent {
  void HandleEvent(LegacyEvent& event) override {
    constexpr int kMost = 10;
    RoleBehaviour* unit = event.Source.AsRole();
    // The count is not set back, so there are at most ten raises for as long as this object lives.
    if (!unit || count_ >= kMost) return;
    ++count_;
    // Taken from bornAttack, which grows along with it, so the steps widen: 100 at 0.5 goes to
    // 150, 225 and 337.
    const int more = Share(static_cast<float>(unit->bornAttack), Value);
    unit->bornAttack += more;
    unit->PropertyTemp->attack += more;
    // The blow under way gets the same amount, so the raise counts from this hit on and not from
    // the next.
    event.ValueNumber += static_cast<float>(more);
  }
  int count_ = 0;
};

struct LieShaChongCi final : LegacyTalent {
  void HandleEvent(LegacyEvent& event) override {
    constexpr int kMost = 2;
    // The count goes up on every call, but only its values 0 and 1 pass, which makes two raises.
    if (count_++ < kMost) JiXing(event, Value);
  }
  int count_ = 0;
};

// Strikes faster while it is weak.
struct YuXueFenZhan final : LegacyTalent {
  void HandleEvent(LegacyEvent& event) override {
    RoleBehaviour* unit = event.Source.AsRole();
    // Goes on only when the owner crosses the half, in either direction. So each Lend is followed
    // by a TakeBack before the next Lend, and repeated hits on a weak owner do not stack. Exactly
    // half is not weak.
    if (!unit || (HpShare(*unit) < 0.5f) == isWeak_) return;
    isWeak_ = !isWeak_;
    if (!isWeak_) return unit->TakeBack(Stat::AttackSpeed, this);
    // A value of 0.2 lends a factor of 1.25, which shortens the time between strikes by a fifth.
    // The value must stay below 1. Passing this marks the loan, so that TakeBack finds the same
    // one.
    unit->Lend(Stat::AttackSpeed, 1 / (1 - Value), this);
    AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/MagicBuffRed", unit->Place());
  }
  bool isWeak_ = false;
};

// These keep memory between events, so each needs its own object; Make creates a new one at every
// call.
const LegacyTalents::Entry remembering[] = {{"30014", LegacyTalents::Make<SiWangJuJiao>},
                                            {"30022", LegacyTalents::Make<LieShaChongCi>},
                                            {"30053", LegacyTalents::Make<YuXueFenZhan>},
                                            {"30054", LegacyTalents::Make<ZhanDouKuangRe>}};

}  // namespace
}  // namespace GameModule

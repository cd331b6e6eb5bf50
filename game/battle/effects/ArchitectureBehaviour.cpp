/*
 * Runs a building in battle: its working period, its hits, its death and the figures that others
 * change. Start makes the right class, enters it in its side's registry and calls Init, which
 * fills PropertyTemp and starts the clocks; without info PropertyTemp stays empty, and the stat
 * methods then refuse. MyUpdate advances logicTime_, which stands still during a pause, and calls
 * PerformLogic when a period since FrontTime is over. Wound leads through TakeDamage to Dead,
 * which sets isDead; after that work, hits and stat changes stop, and OnDestroyed clears what is
 * left.
 */
#include "game/battle/effects/ArchitectureBehaviour.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/platform/Desktop.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/SynergyEffectManager.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/presentation/EffectManager.h"
#include "game/ui/battle/UIHUDManager.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelArgs.h"

namespace GameModule {

using DataModule::CardFettersType;
using engine::Clock;
using EventModule::EventManager;
using SDKModule::ABTestManager;
using StrConstants::Events;
using StrConstants::Units;

namespace {

// The first work is counted in seconds, the towers' period in milliseconds like spawnTime, and the
// coin interval in seconds again.
constexpr float kFirstWork = 2, kLeastPeriodOfTowers = 1000;
constexpr double kSynergyCoinInterval = 5;
constexpr float kMostReduced = 0.95f, kShortestRange = 0.1f;

}  // namespace

ArchitectureBehaviour* ArchitectureBehaviour::Start(engine::SceneObject& model, const BuildOrder& order) {
  const auto* type = ArchitectureTypes::Find(order.info ? std::string_view(order.info->type) : "main");
  if (!type) {
    engine::Log::Error("No class has entered itself for buildings of the type " + order.info->type);
    return nullptr;
  }
  ArchitectureBehaviour* building = (*type)(model);
  // The side has to be known first: it picks the registry, and Init reads it for the synergies and
  // events.
  building->isEnemy = order.isEnemy;
  BattleRegistry::Instance().Architectures(order.isEnemy).Add(*building);
  building->Init(order);
  return building;
}

void ArchitectureBehaviour::OnCreated() {
  const float size = Object().LocalScale().x;
  engine::ScaleTo(&Object(), size + 0.1f, 0.2f).OnComplete([this, size] { engine::ScaleTo(&Object(), size, 0.1f); });
}

void ArchitectureBehaviour::Init(const BuildOrder& order) {
  hex = order.hex;
  cardId = order.cardId;
  cardLevel = order.cardLevel;
  rareLevel = order.rareLevel;
  fetterType = order.fetterType;
  atkWayType = order.atkWayType;
  initEnd_ = true;
  // All clocks start together, so that neither the first period nor the first coin counts time
  // from before the building stood.
  logicTime_ = lastRealTime_ = lastSynergyCoin_ = FrontTime = Clock::GameTime();
  if (!order.info) return;
  PropertyTemp.emplace(*order.info, cardLevel, rareLevel);
  auto& figures = *PropertyTemp;
  if (fetterType == CardFettersType::Terran) {
    figures.hp = figures.maxHp = SynergyEffectManager::HumanFetter2_BuildingHp(figures.hp, isEnemy);
  }
  // Must come before BeginPeriod, which reckons from spawnTime, and before born_, which therefore
  // holds the figures with synergies included.
  figures.spawnTime = SynergyEffectManager::SpawnTime(figures.spawnTime, fetterType, atkWayType, isEnemy);
  // Other buildings start with 2 s left to wait; those of type resources wait a whole period from
  // FrontTime.
  if (figures.type != "resources") BeginPeriod(kFirstWork);
  born_ = {figures.attack, figures.maxHp, figures.range, figures.spawnTime};
  if (isEnemy && figures.type != "defense") {
    EventManager::Instance().TriggerEvent(figures.type == "resources" ? Events::EnemyCreatResourcesAr
                                                                      : Events::EnemyCreatBarracksAr);
  }
}

void ArchitectureBehaviour::BeginPeriod(float secondsLeft) {
  // Puts the start of the period back in time. With a spawnTime of 10000 and 2 s left, FrontTime
  // lies 8 s ago and MyUpdate finds 8000 of 10000 ms elapsed.
  FrontTime = logicTime_ - (PropertyTemp->spawnTime / 1000 - secondsLeft);
}

// --- Work

void ArchitectureBehaviour::MyUpdate() {
  // Taken even while paused or dead, so that the first step after a pause adds only its own time
  // and not the whole pause.
  const double now = Clock::GameTime(), before = std::exchange(lastRealTime_, now);
  if (BattleGameManager::IsGamePaused || isDead) return;
  logicTime_ += now - before;
  // Comes before the PropertyTemp check, so a Terran building without figures can earn its coin as
  // well.
  if (fetterType == CardFettersType::Terran && logicTime_ - lastSynergyCoin_ >= kSynergyCoinInterval &&
      SynergyEffectManager::HumanFetter6_GoldPerSecond(isEnemy)) {
    lastSynergyCoin_ = logicTime_;
    Pay(1);
  }
  if (!PropertyTemp) return;
  const auto elapsed = static_cast<float>((logicTime_ - FrontTime) * 1000);
  ShowProgress(elapsed / PropertyTemp->spawnTime);
  const float period = PropertyTemp->type == "defense" ? std::max(PropertyTemp->spawnTime, kLeastPeriodOfTowers)
                                                       : PropertyTemp->spawnTime;
  // When ShouldPerformLogic refuses, FrontTime stays as it is, so the work is tried again at the
  // next update instead of after another period.
  if (elapsed < period || !ShouldPerformLogic()) return;
  FrontTime = logicTime_;
  PerformLogic();
}

void ArchitectureBehaviour::Pay(int coins) {
  if (isEnemy) return AIBehaviourManager::Instance().ChangeCoin(coins);
  ShowCoins(coins);
  BattleGameManager::Instance().ChangeCoin(coins);
}

void ArchitectureBehaviour::ShowProgress(float progress) {
  if (isEnemy || (PropertyTemp && PropertyTemp->type == "defense")) return;
  if (ABTestManager::Instance().PerformanceImproveV1IsBTest()) {
    return FloatingTextManager::Instance().UpdateBuildingProgress(*this, progress);
  }
  UIModule::UIHUDManager::Instance().UpdateProgress(Object(), progress, IsFull(), PropertyTemp ? -60.f : -30.f);
}

// --- Hits

void ArchitectureBehaviour::Wound(const Hit& hit) {
  if (!CoreGameManager::Gaming || isDead || !initEnd_ || CheatManager::ShouldIgnoreBuildingDamage()) return;
  AudioManager::Instance().PlaySFX("AudiosBundle/SFX/HitBuild.wav", &Object());
  if (hit.atkWayType == DataModule::AtkWayType::Melee && hit.attacker && hex) {
    // Riders that charge are past the wall.
    const RoleBehaviour* unit = hit.attacker->AsRole();
    const bool charges =
        unit && unit->Skilling && (unit->Kind() == Units::EliteCavalry || unit->Kind() == Units::Cavalry);
    // The tile takes a melee blow first; if its Wound returns false, the building loses nothing
    // and frontWoundTime stays as it was.
    if (!charges && !hex->Wound(hit)) return;
  }
  frontWoundTime = Clock::GameTime();
  if (isEnemy) EventManager::Instance().TriggerEvent(Events::HasEnemyArchitectureWound);
  TakeDamage(hit);
}

void ArchitectureBehaviour::TakeDamage(const Hit& hit) {
  reflection.Apply(hit);
  ShowDamage(hit.damage);
  PropertyTemp->hp -= hit.damage;
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/BulletExplosionFire", Place());
  if (isEnemy) BattleGameManager::Instance().RecordDamage(hit.id, hit.damage, hit.isBuild);
  // The hp itself may fall below zero; only the display is held at 0. With 20 left, a hit of 30
  // leaves -10, shows 0 and goes on to Dead.
  ShowHp(std::max(PropertyTemp->hp, 0), PropertyTemp->maxHp);
  if (PropertyTemp->hp > 0) return;
  Dead();
  if (RoleBehaviour* killer = hit.attacker ? hit.attacker->AsRole() : nullptr; killer && !hit.isBuild) {
    killer->OnKillUnitCallBack(this);
  }
}

void ArchitectureBehaviour::Dead() {
  if (isDead) return;
  if (talents) {
    // Published while isDead is still false, so that talents can still read and change the
    // figures; GetStat, SetStat and AddHp refuse once it is set. Nothing here calls off the death
    // afterwards.
    CombatEvent event{.type = CombatEventType::OnDeathStart, .isBuildDamage = true};
    talents->Publish(event);
  }
  isDead = true;
  if (talents) {
    CombatEvent event{.type = CombatEventType::OnDeath, .isBuildDamage = true};
    talents->Publish(event);
    talents.reset();
  }
  engine::Desktop::Shared().playHaptic(engine::Haptic::MediumImpact);
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/GibletExplodeStone",
                                                     Place() + engine::Vec3{0, 0.5f, 0});
  auto& scene = BattleGameSceneManager::Instance();
  const bool mainTower = hex && (hex->key == scene.enemyMainTowerKey || hex->key == scene.playerMainTowerKey);
  const auto* formula = DataModule::DataManager::GlobalInfo->formulaInfos.Find(
      mainTower ? StrConstants::FormulasInfoIds::BattleReward_Wood_MainTower
                : StrConstants::FormulasInfoIds::BattleReward_Wood_Normal);
  // The wood goes to the side opposite the building's; without a formula it is 0.
  const int wood = formula ? ToolModule::StringTool::ToInt(formula->valueFormula) : 0;
  (isEnemy ? scene.playerCanGetWoodNum : scene.enemyCanGetWoodNum) += wood;
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(Events::SpawnWoods, UIFramework::PanelArgs{static_cast<EntityBase*>(this), wood});
  UIHide();
  if (isEnemy && PropertyTemp && PropertyTemp->type != "defense") {
    events.TriggerEvent(PropertyTemp->type == "resources" ? Events::EnemyResourcesArDestroy
                                                          : Events::EnemyBarracksArDestroy);
  }
  BattleRegistry::Instance().Architectures(isEnemy).Remove(*this);
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::BuildDead, &Object());
  // The tile takes the model away.
  if (hex) hex->ArchitectureDeadCallBack().Forget();
}

void ArchitectureBehaviour::UIHide() {
  RemoveHpUI();
  RecycleSpawnProgressHudForBattleEnd();
}

void ArchitectureBehaviour::RecycleSpawnProgressHudForBattleEnd() {
  // Both displays are cleared, since ShowProgress uses one or the other according to the test
  // group, and either manager may be absent.
  if (auto* texts = FloatingTextManager::Existing()) texts->RemoveBuildingProgress(*this);
  if (auto* bars = UIModule::UIHUDManager::Existing()) bars->RemoveProgress(Object());
}

void ArchitectureBehaviour::OnDestroyed() {
  // The tween from OnCreated holds this in its completion callback and must not outlive the
  // building.
  engine::Tween::KillTarget(&Object());
  talents.reset();
  // Dead has already done this for a building that fell; this serves one destroyed while still
  // standing.
  BattleRegistry::Instance().Architectures(isEnemy).Remove(*this);
  UIHide();
}

// --- Figures

void ArchitectureBehaviour::AddHp(int number) {
  if (!PropertyTemp || isDead || number <= 0) return;
  PropertyTemp->hp = std::clamp(PropertyTemp->hp + number, 0, PropertyTemp->maxHp);
  ShowHeal(number);
  ShowHp(PropertyTemp->hp, PropertyTemp->maxHp);
}

std::optional<float> ArchitectureBehaviour::GetStat(Stat stat) const {
  if (!PropertyTemp || isDead) return std::nullopt;
  switch (stat) {
    case Stat::Attack:
      return static_cast<float>(PropertyTemp->attack);
    case Stat::AttackRange:
      return PropertyTemp->range;
    case Stat::DamageReduce:
      return PropertyTemp->damageReduceObb;
    case Stat::CritRate:
      return PropertyTemp->critObb;
    case Stat::AttackSpeed:
      // Speed is how much shorter the period is than at the start: 2000 at birth and 1600 now give
      // 0.25. A slower building reads 0 and not a negative value.
      return PropertyTemp->spawnTime > 0 ? std::max(born_.spawnTime / PropertyTemp->spawnTime - 1, 0.f) : 0.f;
    default:
      return std::nullopt;
  }
}

bool ArchitectureBehaviour::SetStat(Stat stat, float value) {
  if (!PropertyTemp || isDead) return false;
  switch (stat) {
    case Stat::Attack:
      PropertyTemp->attack = std::max(1, engine::RoundToInt(value));
      return true;
    case Stat::AttackRange:
      PropertyTemp->range = std::max(value, kShortestRange);
      return true;
    case Stat::DamageReduce:
      PropertyTemp->damageReduceObb = std::clamp(value, 0.f, kMostReduced);
      return true;
    case Stat::CritRate:
      PropertyTemp->critObb = engine::Clamp01(value);
      return true;
    // The value is a step and not a target: 0.25 turns a period of 2000 into 1600, and given again
    // into 1280. The divisor is at least 0.05, so a value of -1 or less cannot make it zero or
    // negative.
    case Stat::AttackSpeed:
      // From where it is now: what others have changed stays.
      PropertyTemp->spawnTime /= std::max(0.05f, std::max(-0.95f, value) + 1);
      return true;
    default:
      return false;
  }
}

bool ArchitectureBehaviour::RaiseStat(Stat stat, float percent, bool ofBorn) {
  if (!PropertyTemp || isDead) return false;
  // NaN or infinity counts as no change, or it would spoil the range and the rounding to int.
  if (!std::isfinite(percent)) percent = 0;
  auto& figures = *PropertyTemp;
  switch (stat) {
    case Stat::MaxHp: {
      // One amount goes to both maximum and current hp. At 0.1, a building born with 100 and now
      // at 200 gains 10 when ofBorn is set and 20 otherwise.
      const int more = engine::RoundToInt(percent * static_cast<float>(ofBorn ? born_.maxHp : figures.maxHp));
      figures.maxHp = std::max(1, Grown(figures.maxHp, more));
      figures.hp = std::clamp(Grown(figures.hp, more), 0, figures.maxHp);
      return true;
    }
    case Stat::Attack: {
      const int base = ofBorn ? born_.attack : figures.attack;
      figures.attack = std::max(1, Grown(figures.attack, engine::RoundToInt(percent * static_cast<float>(base))));
      return true;
    }
    case Stat::AttackRange:
      figures.range = std::max(kShortestRange, figures.range + percent * (ofBorn ? born_.range : figures.range));
      return true;
    case Stat::DamageReduce:
    case Stat::CritRate:
      // Here percent is added as points: 0.1 and 0.05 make 0.15, whatever ofBorn says. GetStat has
      // a value here, since the guard above has dealt with its empty cases.
      return SetStat(stat, *GetStat(stat) + percent);
    case Stat::ExplosionRadius: {
      const auto radius = GetStat(stat);
      return radius && SetStat(stat, *radius * (1 + percent));
    }
    default:
      return SetStat(stat, percent);
  }
}

}  // namespace GameModule

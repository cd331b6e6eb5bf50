// Each side's main tower, which pays coins and defends itself. It has no row: the city decides what it is worth.
#include "engine/base/Formula.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/effects/DefenseArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using DataModule::DataManager;
using engine::Vec3;

namespace {

constexpr float kReach = 8, kSecondsToAim = 0.6f;
// The engine before the castle, so that it covers neither it nor its stars; how fast it turns, how far its arms are
// drawn.
constexpr float kInFront = 0.22f, kSecondsToTurn = 0.2f, kDrawn = 0.82f;
// In seconds of logicTime_, the clock that the attack, search and coin timers share.
constexpr double kAttackInterval = 2, kSearchInterval = 1;

// The numbers are turned into text in WorthOf and serve as keys into the talent data, so they must
// match its ids.
enum class Worth { Attack = 1001, Health = 1002, Coins = 1003 };

// Adds its own health, coin income and aiming arm to the common defence building. Health and coins
// are read once in Init, whereas the attack is worked out anew for each shot.
class MainTowerBehaviour final : public DefenseArchitectureBehaviour {
 public:
  void Init(const BuildOrder& order) override {
    DefenseArchitectureBehaviour::Init(order);
    atkWayType = DataModule::AtkWayType::Remote;
    hp_ = maxHp_ = WorthOf(Worth::Health);
    coins_ = WorthOf(Worth::Coins);
    frontAttack_ = frontSearch_ = logicTime_;
    // Starts the coin timer 7 seconds in, so the first payment comes after about 1 second at an
    // interval of 8, or 5 seconds at 12.
    FrontTime = logicTime_ - 7;
    arm_ = Object().FindDeep("Aim");
    // A tower without this part still fights and pays; the methods that move the arm check for it
    // again.
    if (!arm_) return;
    arm_->SetActive(true);
    arm_->SetPosition(Place() + Vec3{0, 0, -kInFront});
    arm_->SetRotation(engine::Quat::Look({0, 0, isEnemy ? -1.f : 1.f}));
  }

  int Hp() const override { return hp_; }
  int MaxHp() const override { return maxHp_; }

  void MyUpdate() override {
    DefenseArchitectureBehaviour::MyUpdate();
    if (isDead || BattleGameManager::IsGamePaused) return;
    DropFarTarget(kReach);
    // Spares a search in each update while nobody is near: after a miss, this one waits for over a
    // second.
    if (!target_ && logicTime_ - frontSearch_ > kSearchInterval) {
      frontSearch_ = logicTime_;
      FindTarget(kReach);
    }
    // The timer restarts even when nobody is found, so an enemy arriving just afterwards may wait
    // up to 2 seconds for the first shot. The search here ignores the search interval.
    if (logicTime_ - frontAttack_ >= kAttackInterval) {
      frontAttack_ = logicTime_;
      if (!target_) FindTarget(kReach);
      if (target_) {
        AtkLogic(kSecondsToAim).Forget();
      } else {
        // With nobody in reach the arm turns back towards the origin of the world.
        TurnTo({});
      }
    }
    const double interval = CoinInterval();
    ShowProgress(static_cast<float>((logicTime_ - FrontTime) / interval));
    if (logicTime_ - FrontTime <= interval) return;
    // Counts from now and not from when payment was due, so time beyond the interval is dropped
    // and one update pays at most once.
    FrontTime = logicTime_;
    Pay(coins_);
  }

  void Dead() override {
    // Keeps the explosion, the event and the flag below from being repeated for a tower that is
    // already dead.
    if (isDead) return;
    DefenseArchitectureBehaviour::Dead();
    AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/SpikyExplosionFire",
                                                       Place() + Vec3{0, 0.5f, 0});
    if (isEnemy) {
      ToolModule::DebugExtend::Log("相机震动");
      EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::EnemyMainTowerDestroyCameraShake);
    }
    auto& scene = BattleGameSceneManager::Instance();
    (isEnemy ? scene.enemyMainTowerIsDestroy : scene.playerMainTowerIsDestroy) = true;
  }

 protected:
  int ShotDamage() override { return WorthOf(Worth::Attack); }

  void ShowAim(Vec3 place, float seconds) override {
    TurnTo(place);
    if (!arm_) return;
    // A shot cut short may leave the arm partly drawn, so the old sequence is stopped and the size
    // reset before a new one starts. The arm shrinks to 0.82 while aiming, then springs back
    // slightly past its size.
    shot_.Kill();
    arm_->SetLocalScale(1);
    shot_ = engine::Sequence::Make(arm_.Get());
    shot_.Append(engine::ScaleTo(arm_.Get(), kDrawn, seconds));
    shot_.Append(engine::ScaleTo(arm_.Get(), 1, kSecondsToTurn).SetEase(engine::Ease::OutBack));
  }

  void TakeDamage(const Hit& hit) override {
    reflection.Apply(hit);
    ShowDamage(hit.damage);
    hp_ -= hit.damage;
    // Damage is credited for the enemy's tower alone; what the player's own tower suffers isn't
    // recorded.
    if (isEnemy) BattleGameManager::Instance().RecordDamage(hit.id, hit.damage, hit.isBuild);
    // A last blow can take hp_ below zero, which the bar must not show.
    ShowHp(std::max(hp_, 0), maxHp_);
    if (hp_ >= 1) return;
    Dead();
    // The kill is reported after Dead has run, and only to a unit that still exists and struck the
    // blow itself; hits marked isBuild credit nobody.
    if (RoleBehaviour* killer = hit.attacker ? hit.attacker->AsRole() : nullptr; killer && !hit.isBuild) {
      killer->OnKillUnitCallBack(this);
    }
  }

 private:
  void TurnTo(Vec3 place) {
    turn_.Kill();
    if (arm_) turn_ = engine::LookAtTo(arm_.Get(), place, kSecondsToTurn, true);
  }

  // The first opponents earn more slowly.
  double CoinInterval() const {
    // The longer interval needs all three: the enemy's side, the option switched on and one of the
    // two arenas. A missing config counts as switched off.
    const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
    const std::string arena = CoreGameManager::ArenaId();
    const bool easy =
        isEnemy && config && config->enableReduceArena12EnemyDifficulty && (arena == "1001" || arena == "1002");
    return easy ? 12 : 8;
  }

  // The player's values come from the saved city. For an opponent, coins are the level itself,
  // while attack and health put the level, at least 1, into the formula of the row. A missing row
  // uses the formula "0", a formula that fails gives 1, and fractions are cut off: 12.9 becomes
  // 12.
  int WorthOf(Worth worth) const {
    const std::string id = std::to_string(static_cast<int>(worth));
    if (!isEnemy) return DataManager::newUserData->playerMainCityData->TowerWorth(id);
    const auto& opponent = AIBehaviourManager::Instance().enemy;
    if (worth == Worth::Coins) return std::max(opponent.cdLevel, 1);
    const int level = worth == Worth::Attack ? opponent.attackLevel : opponent.hpLevel;
    const auto* row = DataManager::GlobalInfo->talentFormulasInfoDic.Find(id);
    const auto value = engine::EvaluateFormula(row ? row->numFormulas : "0", {std::to_string(std::max(level, 1))});
    return value ? static_cast<int>(*value) : 1;
  }

  int hp_ = 0, maxHp_ = 0, coins_ = 0;
  double frontAttack_ = 0, frontSearch_ = 0;
  engine::Tween turn_;
};

// Ties the key "main" to the class during static initialisation. The class is local to this
// source, so nothing outside can name it, and this entry is how it gets built.
const ArchitectureTypes::Entry tower("main", AddArchitecture<MainTowerBehaviour>);

}  // namespace
}  // namespace GameModule

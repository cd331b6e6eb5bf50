// Commanders and elf priests, who help the friends around.
#include "engine/base/Number.h"
#include "game/battle/units/Skills.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Two supporters that share this reach and interval. The commander gives shields to friends he
// chose before his swing, and the elf priest opens a healing ground. Both look for a friend first
// and put off the skill if there is none, and both stay in their skill until the clip is over. The
// healing ground goes on as a task of its own.
constexpr float kReach = 5, kInterval = 15;

class RoleCommanderBehaviour final : public TerranBehaviour {
  float SkillInterval() const override { return kInterval; }
  void EmitSkill() override { CommanderSkill().Forget(); }

  engine::Task<> CommanderSkill() {
    constexpr float kPower = 2, kForHumans = 1.3f;
    const int most = static_cast<int>(SkillNumber);
    if (most < 1) co_return;
    // Chosen before the swing and held as Life handles, since some may be gone when the shields
    // are given.
    std::vector<engine::Life<RoleBehaviour>> friends;
    for (EntityBase* unit : Skills::Friends(*this, kReach, most)) friends.emplace_back(unit->AsRole());
    if (friends.empty()) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    SkillHold hold(*this);
    const double over = Skills::PlayClip(*this);
    co_await engine::Seconds(0.4, Living());
    const int shield = engine::RoundToInt(static_cast<float>(PropertyTemp->attack) * kPower);
    for (const auto& unit : friends) {
      // Whoever died or walked out of reach in the meantime gets nothing, and nobody else takes
      // the place.
      if (!unit || unit->isDead || Distance(unit->Place(), Place()) > kReach) continue;
      const bool human = unit->fetterType == DataModule::CardFettersType::Terran;
      // An attack of 100 gives a shield of 200, and 260 to Terrans.
      unit->AddShield(human ? engine::RoundToInt(static_cast<float>(shield) * kForHumans) : shield, true);
    }
    co_await Skills::Until(*this, over);
  }
};

class RoleElfPriestBehaviour final : public TerranBehaviour {
  float SkillInterval() const override { return kInterval; }
  void EmitSkill() override { ElfPriestSkill().Forget(); }

  engine::Task<> ElfPriestSkill() {
    if (SkillNumber <= 0) co_return;
    if (Skills::Friends(*this, kReach, 1).Count() == 0) {
      SetSkillRetryDelayWhenNoTarget();
      co_return;
    }
    SkillHold hold(*this);
    // Taken before the wait, so the ground opens where he stood when he began, even if he is
    // moved.
    const Vec3 place = Place();
    const int health = Skills::PowerRounded(*this, SkillNumber);
    const double over = Skills::PlayClip(*this);
    co_await engine::Seconds(0.3, Living());
    // Not awaited: the five seconds of healing must not keep the priest in his skill.
    HealZone(place, health).Forget();
    co_await Skills::Until(*this, over);
  }

  // Gives the looping effect an object to hang on and owns it. Its destructor runs when the
  // healing task ends, finished or cut short, and takes the object away.
  struct Ground {
    explicit Ground(Vec3 place) : object(engine::SceneObject::Create("ElfPriestSkillZoneAnchor")) {
      object->SetPosition(place);
    }
    ~Ground() {
      // The object may already have been destroyed from elsewhere.
      if (object) engine::Destroy(object.Get());
    }
    // Two copies would both try to destroy the same object.
    Ground(const Ground&) = delete;
    Ground& operator=(const Ground&) = delete;
    engine::Ref<engine::SceneObject> object;
  };

  // It stays where it was opened, as long as the priest lives.
  engine::Task<> HealZone(Vec3 place, int health) {
    constexpr int kSeconds = 5;
    const Ground ground(place);
    AssetsModule::EffectManager::Instance().ShowLoopEffect("EffectsBundle/Effects/ElfPriest_Skills_Cure",
                                                           ground.object.Get(), 0);
    for (int second = 0; second < kSeconds; ++second) {
      // The wait comes first, so the five healings fall after 1, 2, 3, 4 and 5 seconds.
      co_await engine::Seconds(1, Living());
      // Looked up afresh around the fixed place, so friends who walk in are healed and those who
      // leave are not. The priest himself is left out.
      for (EntityBase* unit : Targets::Allies(place, kReach, isEnemy).Without(this)) {
        unit->AsRole()->AddImmediateHp(health);
      }
    }
  }
};

const RoleTypes::Entry commander("1039", AddRole<RoleCommanderBehaviour>),
    elfPriest("1042", AddRole<RoleElfPriestBehaviour>);

}  // namespace
}  // namespace GameModule

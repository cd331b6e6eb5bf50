// Older talents that go on acting: auras, healers, a pact, and what is given back when the owner's life is over.
#include <algorithm>
#include <vector>

#include "engine/task/Waits.h"
#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/talents/LegacyTalent.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"

namespace GameModule {

namespace {

// Units of its side that stand beside it.
Targets Beside(const EntityBase& owner) {
  constexpr float kReach = 1;
  return Targets::Allies(owner.Place(), kReach, owner.isEnemy).Without(&owner);
}

// Acts at its event, and from then on every so many seconds.
class Periodic : public LegacyTalent {
 public:
  explicit Periodic(float interval) : interval_(interval) {}
  // A repeated event acts at once and starts the interval anew.
  void HandleEvent(LegacyEvent& event) override {
    isRunning_ = true;
    elapsed_ = 0;
    Pulse(event.Source);
  }
  void OnTick(EntityBase& owner, float deltaTime) override {
    if (!isRunning_ || (elapsed_ += deltaTime) < interval_) return;
    // What exceeds the interval is dropped: with ticks of 0.3 seconds an interval of 5 fires after
    // 5.1, and the count begins at 0 again.
    elapsed_ = 0;
    Pulse(owner);
  }

 protected:
  virtual void Pulse(EntityBase& owner) = 0;
  bool isRunning_ = false;

 private:
  float interval_, elapsed_ = 0;
};

struct FuSuJieJie final : Periodic {
  FuSuJieJie() : Periodic(5) {}
  void Pulse(EntityBase& owner) override {
    for (EntityBase* unit : Beside(owner)) unit->AsRole()->PercentRestoreHp(Value);
  }
};

// The nearest one, as a rule itself.
struct ShengLiao final : Periodic {
  ShengLiao() : Periodic(5) {}
  void Pulse(EntityBase& owner) override {
    constexpr float kReach = 2000;
    if (!owner.AsRole()) return;
    // The owner is not left out, and it stands at distance 0 from its own place, which is why it
    // normally comes first.
    for (EntityBase* unit : Targets::Allies(owner.Place(), kReach, owner.isEnemy).Seen().Nearest(owner.Place(), 1)) {
      unit->AsRole()->PercentRestoreHp(Value);
    }
  }
};

// Lends something to those beside it until they go away or its own life is over.
class Aura : public Periodic {
 public:
  using Periodic::Periodic;

 protected:
  void Pulse(EntityBase& owner) override {
    std::vector<EntityBase*> near;
    for (EntityBase* unit : Beside(owner)) near.push_back(unit);
    // If A and B were held and B and C are near, A gives back, C is given and B stays as it is. A
    // unit that is gone is dropped without TakeBack.
    std::erase_if(held_, [&](const auto& held) {
      if (std::ranges::find(near, held.Get()) != near.end()) return false;
      if (held) TakeBack(*held);
      return true;
    });
    for (EntityBase* entity : near) {
      // A unit already held gets nothing more, or the gift would grow with each pulse.
      if (std::ranges::any_of(held_, [&](const auto& held) { return held.Get() == entity; })) continue;
      held_.emplace_back(entity->AsRole());
      Give(*entity->AsRole());
    }
  }
  // Each final class must call this in its own destructor: in the destructor of Aura its TakeBack
  // would no longer be there to call. The list is emptied first, so a second call takes nothing
  // back twice.
  void Release() {
    for (const auto& held : std::exchange(held_, {})) {
      if (held) TakeBack(*held);
    }
  }
  virtual void Give(RoleBehaviour& unit) = 0;
  virtual void TakeBack(RoleBehaviour& unit) = 0;

 private:
  std::vector<engine::Life<RoleBehaviour>> held_;
};

struct HouQinZhiYuan final : Aura {
  HouQinZhiYuan() : Aura(1) {}
  ~HouQinZhiYuan() override { Release(); }
  static void Add(RoleBehaviour& unit, float share) {
    float& reduce = unit.PropertyTemp->damageReduceObb;
    reduce = std::clamp(reduce + share, 0.f, 1.f);
  }
  void Give(RoleBehaviour& unit) override { Add(unit, Value); }
  void TakeBack(RoleBehaviour& unit) override { Add(unit, -Value); }
};

struct YingWuZheHaoZhao final : Aura {
  YingWuZheHaoZhao() : Aura(1) {}
  ~YingWuZheHaoZhao() override { Release(); }
  void Pulse(EntityBase& owner) override {
    if (owner.AsRole()) Aura::Pulse(owner);
  }
  // A Value of 0.2 lends 1.2, and the talent's own address tells which loan TakeBack ends.
  void Give(RoleBehaviour& unit) override { unit.Lend(Stat::MoveSpeed, 1 + Value, this); }
  void TakeBack(RoleBehaviour& unit) override { unit.TakeBack(Stat::MoveSpeed, this); }
};

// As long as it has half of its health, it takes a share of what hits the others.
struct XiShengQiYue final : Aura {
  XiShengQiYue() : Aura(0.2f) {}
  ~XiShengQiYue() override { Release(); }
  void Pulse(EntityBase& owner) override {
    // Set before the others are served, because Give reads it.
    owner_ = owner.AsRole();
    if (!owner_) return;
    // 50 of 101 health is too little, 51 is enough. Below half the ticks stop as well, so healing
    // alone does not bring the pact back; the event has to come again.
    isRunning_ = owner.Hp() * 2 >= owner.MaxHp();
    if (isRunning_) return Aura::Pulse(owner);
    Release();
  }
  void Give(RoleBehaviour& unit) override { unit.LinkPact(*owner_, Value); }
  void TakeBack(RoleBehaviour& unit) override {
    // The owner may be gone by the time the destructor releases the pact.
    if (owner_) unit.RemoveLinkPact(*owner_);
  }
  engine::Life<RoleBehaviour> owner_;
};

// Every so many attacks it shoots once more.
struct LianZhuJianJi final : LegacyTalent {
  void HandleEvent(LegacyEvent& event) override {
    RoleBehaviour* unit = event.Source.AsRole();
    // The count comes last in the test, so attacks without a target do not count. With a Value of
    // 3 the third, sixth and ninth attack shoot again.
    if (!unit || !unit->TargetBehaviour || static_cast<float>(++attacks_) < Value) return;
    attacks_ = 0;
    ShootAgain(*unit, static_cast<int>(event.ValueNumber)).Forget();
  }
  static engine::Task<> ShootAgain(RoleBehaviour& unit, int damage) {
    co_await engine::Seconds(0.05, unit.Living());
    // Read after the wait, as the target may have changed or died in those 0.05 seconds.
    EntityBase* target = unit.TargetBehaviour.Get();
    if (!target || !unit.BulletRes) co_return;
    BulletBehaviour* bullet = UnitSpawner::Shoot(unit, unit.BulletRes, target, damage);
    if (!bullet || unit.PropertyTemp->vampireObb <= 0) co_return;
    // The bullet may outlast its shooter, so it keeps a checked reference rather than a plain one.
    bullet->AddCallBack([shooter = engine::Life<RoleBehaviour>(&unit)] {
      if (shooter) shooter->Vampire();
    });
  }
  int attacks_ = 0;
};

// Slows each unit that it hits, once.
struct HanRenCiGu final : LegacyTalent {
  ~HanRenCiGu() override {
    // The slowing lasts as long as this talent, not for a set time.
    for (const auto& unit : slowed_) {
      if (unit) unit->TakeBack(Stat::MoveSpeed, this);
    }
  }
  void HandleEvent(LegacyEvent& event) override {
    RoleBehaviour* unit = event.IsRole && event.EnemyTarget ? event.EnemyTarget->AsRole() : nullptr;
    if (!unit || !unit->IsActing()) return;
    if (std::ranges::any_of(slowed_, [&](const auto& each) { return each.Get() == unit; })) return;
    unit->Lend(Stat::MoveSpeed, 1 - Value, this);
    slowed_.emplace_back(unit);
  }
  std::vector<engine::Life<RoleBehaviour>> slowed_;
};

// The keys are talent ids without their last character, the form in which CreateTalent looks them
// up.
const LegacyTalents::Entry entries[] = {
    {"30003", LegacyTalents::Make<XiShengQiYue>},  {"30011", LegacyTalents::Make<LianZhuJianJi>},
    {"30031", LegacyTalents::Make<HanRenCiGu>},    {"30032", LegacyTalents::Make<YingWuZheHaoZhao>},
    {"30041", LegacyTalents::Make<FuSuJieJie>},    {"30042", LegacyTalents::Make<ShengLiao>},
    {"30061", LegacyTalents::Make<HouQinZhiYuan>},
};

}  // namespace
}  // namespace GameModule

// Lives on the enemies around him, and feeds the dead of his side.
#include "game/battle/units/Skills.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {
namespace {

// Pulses at a steady beat, wounding foes in a circle and healing undead friends and the knight
// himself. OnUpdateSkill gathers the time between pulses, and also starts the aura effect once per
// instance. One skill form doubles the circle and halves the wait, both through wide_.
constexpr float kRadius = 2.6f, kInterval = 2, kHeal = 0.1f;

class DeathKnightRoleBehaviour final : public UndeadBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    UndeadBehaviour::Init(order);
    // Starts part of the way, so the first pulse comes after 1 second instead of 2, or on the
    // first tick with the doubled aura.
    sincePulse_ = 1;
    wide_ = HasSkillForm("DeathKnight_AuraDouble") ? 2.f : 1.f;
    shownFor_ = 0;
  }

  void OnUpdateSkill() override {
    if (SkillNumber <= 0 || isDead) return;
    // Also when he has risen again.
    if (std::exchange(shownFor_, _instanceID) != _instanceID) ShowAura();
    sincePulse_ += TickStep();
    // With wide_ at 2 the wait is 1 second and the radius 5.2.
    if (sincePulse_ < kInterval / wide_) return;
    sincePulse_ = 0;
    const float radius = kRadius * wide_;
    const Targets friends = Skills::Friends(*this, radius);
    Targets foes = Targets::Around(Place(), radius, isEnemy, BattleSpatialTargetMask::Roles);
    // With the newer movement nobody hides from it.
    if (!SDKModule::ABTestManager::Instance().PerformanceImproveV1IsBTest()) foes = std::move(foes).Seen();
    std::move(foes).Nearest(Place(), -1).Strike(BlowOf(Skills::Power(*this, SkillNumber)));
    for (EntityBase* entity : friends) {
      // Friends of another fetter type stand in the list too, but get nothing.
      if (entity->fetterType == DataModule::CardFettersType::Undead) entity->AsRole()->PercentRestoreHp(kHeal);
    }
    // Asked again, since he may have died during the strike.
    if (!isDead) PercentRestoreHp(kHeal);
  }

 private:
  void ShowAura() {
    AssetsModule::EffectManager::Instance().ShowLoopEffect(
        "EffectsBundle/Effects/SiWangGuangHuan", &Object(),
        [unit = engine::Life<RoleBehaviour>(this)] { return !unit || !unit->Stands(); }, {},
        [wide = wide_](engine::SceneObject& effect) -> std::function<void()> {
          const engine::Vec3 own = effect.LocalScale();
          effect.SetLocalScale(own * wide);
          // Gives the effect its own scale back, so that the next user does not find it already
          // widened.
          return [&effect, own] { effect.SetLocalScale(own); };
        });
  }

  float sincePulse_ = 0, wide_ = 1;
  // The instance whose aura was last started. Init sets it to 0, so the next update shows the aura
  // again.
  int shownFor_ = 0;
};

const RoleTypes::Entry deathKnight("1032", AddRole<DeathKnightRoleBehaviour>);

}  // namespace
}  // namespace GameModule

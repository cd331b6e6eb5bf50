// Every fourth blow of the hammer shakes all around.
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

// Counts its attack callbacks and lets the skill strike everybody within 2 once at least four have
// come. AtkCallBack raises the count before the base class runs, and OnAttackSkill checks it and
// sets it back to zero.
class BlacksmithRoleBehaviour final : public TerranBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    // A unit that is set up again starts its count afresh.
    attackCount = 0;
    TerranBehaviour::Init(order);
  }
  void AtkCallBack(int attackNum) override {
    ++attackCount;
    TerranBehaviour::AtkCallBack(attackNum);
  }

 private:
  void OnAttackSkill(int attackNum) override {
    constexpr float kReach = 2;
    if (SkillNumber <= 0 || attackCount < 4) return;
    attackCount = 0;
    // The product is cut down to a whole number: 1.5 times an attack of 15 gives 22.
    Skills::Foes(*this, Place(), kReach).Strike(BlowOf(static_cast<int>(SkillNumber * static_cast<float>(attackNum))));
    Skills::Show("SwordHitGreenCritical", Place() + Object().Forward() * 0.5f + engine::Vec3{0, 0.5f, 0});
  }

  int attackCount = 0;
};

const RoleTypes::Entry blacksmith("1028", AddRole<BlacksmithRoleBehaviour>);

}  // namespace
}  // namespace GameModule

// Has a skin of stone.
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/Skills.h"

namespace GameModule {
namespace {

class GargoyleRoleBehaviour final : public UndeadBehaviour {
  // The newer talents bring the skin themselves, and only its look comes from here.
  void InitFaction() override {
    UndeadBehaviour::InitFaction();
    PropertyTemp->damageReduceObb += std::max(SkillNumber, 0.f);
    ShowSkin(SkillNumber > 0 || (talents && talents->HasTalentSeries("4_ShiXiangXingTai")));
  }
  void OnRecycle() override {
    ShowSkin(false);
    UndeadBehaviour::OnRecycle();
  }

  void ShowSkin(bool shown) {
    if (engine::SceneObject* skin = Object().Find("SkillEff")) skin->SetActive(shown);
  }
};

const RoleTypes::Entry gargoyle("1031", AddRole<GargoyleRoleBehaviour>);

}  // namespace
}  // namespace GameModule

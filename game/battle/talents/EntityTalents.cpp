#include "game/battle/talents/EntityTalents.h"

#include "game/core/abtest/ABTestManager.h"

namespace GameModule {

using DataModule::TalentSystemVersion;

TalentSystemVersion EntityTalents::Version() {
  return SDKModule::ABTestManager::Instance().BattleOverhaulV1IsBTest() ? TalentSystemVersion::BattleOverhaulV1
                                                                        : TalentSystemVersion::LegacyV2;
}

std::unique_ptr<EntityTalents> EntityTalents::Attach(EntityBase& owner) {
  const auto* system = TalentSystems::Find(engine::EnumName(Version()));
  return system ? (*system)(owner) : nullptr;
}

}  // namespace GameModule

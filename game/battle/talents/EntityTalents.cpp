#include "game/battle/talents/EntityTalents.h"

#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using DataModule::TalentSystemVersion;

TalentSystemVersion EntityTalents::Version() {
  return TalentSystemRouter::Decided().CurrentVersion();
}

std::unique_ptr<EntityTalents> EntityTalents::Attach(EntityBase& owner) {
  const auto* system = TalentSystems::Find(engine::EnumName(Version()));
  return system ? (*system)(owner) : nullptr;
}

}  // namespace GameModule

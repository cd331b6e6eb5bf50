/*
 * Builds the owner's talents with the system registered under the name of the current version, and
 * leaves none if there is no such system.
 */
#include "game/battle/talents/EntityTalents.h"

#include "game/battle/effects/EntityBase.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using DataModule::TalentSystemVersion;

TalentSystemVersion EntityTalents::Version() {
  return TalentSystemRouter::Decided().CurrentVersion();
}

void EntityTalents::Attach(EntityBase& owner) {
  const auto* system = TalentSystems::Find(engine::EnumName(Version()));
  owner.talents = system ? (*system)(owner) : nullptr;
  // The older system raises its own OnInit while it is being built.
  if (!owner.talents || Version() != TalentSystemVersion::BattleOverhaulV1) return;
  CombatEvent spawn{.type = CombatEventType::OnSpawn};
  owner.talents->Publish(spawn);
}

}  // namespace GameModule

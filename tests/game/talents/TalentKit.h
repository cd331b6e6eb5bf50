// Units that have learnt talents of the newer system.
#pragma once

#include "game/battle/talents/TalentV3RuntimeController.h"
#include "game/data/records/PlayerCardData.h"
#include "tests/game/units/UnitKit.h"

namespace kit {

class TalentWorld : public UnitWorld {
 public:
  static void Learn(const std::vector<std::string>& talents, std::string_view card) {
    auto& learnt = DataModule::DataManager::newUserData->playerCardData->UserHeroCardTalent3Data[std::string(card)];
    if (!learnt) learnt = std::make_shared<DataModule::TalentV3CardProgressData>();
    learnt->cardId = card;
    learnt->unlockedEntryIds = {"any"};
    learnt->unlockedTalentIdsCache = talents;
  }
  // The player's unit of this card, which knows these talents.
  static RoleBehaviour* With(const std::vector<std::string>& talents, std::string_view card = "1002",
                             engine::Vec3 place = {}) {
    Learn(talents, card);
    return Spawn(card, false, place);
  }
  static CombatEvent Publish(EntityBase* owner, CombatEvent event) {
    if (event.originalDamage == 0) event.originalDamage = event.damage;
    owner->talents->Publish(event);
    return event;
  }
  static int BlowAt(EntityBase* owner, EntityBase* target, int damage = 100) {
    return Publish(owner, {.type = CombatEventType::BeforeAttack, .target = target, .damage = damage}).damage;
  }
  static void Hits(EntityBase* owner, EntityBase* target, int damage = 100) {
    Publish(owner, {.type = CombatEventType::AfterAttack, .target = target, .damage = damage});
  }
};

}  // namespace kit

// Units that have learnt talents of the newer system.
#pragma once

#include "game/battle/talents/TalentV3RuntimeController.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Tuned.h"

namespace kit {

// Sets fixed figures in the talent config and hands out units whose card already knows chosen
// talents. The constructor tunes the shared config entries before a test body runs. With writes
// the talents into the player's data and then spawns the unit, and Publish sends combat events to
// that unit's talents. BlowAt and Hits wrap Publish for the moments before and after an attack.
class TalentWorld : public UnitWorld {
 public:
  // With the figures that the tests count on.
  TalentWorld() {
    // The result of the lookup is dereferenced at once, so an id listed below has to exist in the
    // config.
    const auto talent = [](std::string_view id) -> GameModule::TalentV3TalentConfigEntry& {
      return Tuned(*GameModule::CardTalentV3Manager::Config().TryGetTalentConfig(id));
    };
    for (const auto& [id, value] : {std::pair{"10001", 0.15f},
                                    {"10041", 0.2f},
                                    {"300141", 0.02f},
                                    {"300311", 0.15f},
                                    {"300321", 0.08f},
                                    {"300541", 0.02f},
                                    {"41161", 0.3f},
                                    {"41271", 15.f},
                                    {"41381", 3.f},
                                    {"41421", 15.f}}) {
      talent(id).value1 = value;
    }
    talent("41421").value3 = 0.3f;
    for (const auto& [id, hits] : {std::pair{"300531", 5}, {"300541", 10}, {"41041", 4}, {"41161", 2}, {"41231", 4}}) {
      talent(id).triggerCount = hits;
    }
    for (const auto& [id, seconds] : {std::pair{"300531", 5.f}, {"41271", 5.f}, {"41421", 4.f}}) {
      talent(id).duration = seconds;
    }
  }
  static void Learn(const std::vector<std::string>& talents, std::string_view card) {
    auto& learnt = DataModule::DataManager::newUserData->playerCardData->UserHeroCardTalent3Data[std::string(card)];
    // The map's operator[] has just made an empty pointer for a card without progress, and it
    // needs a record before the writes below.
    if (!learnt) learnt = std::make_shared<DataModule::TalentV3CardProgressData>();
    learnt->cardId = card;
    learnt->unlockedEntryIds = {"any"};
    // This replaces the list: a second Learn for the same card drops the talents of the first.
    learnt->unlockedTalentIdsCache = talents;
  }
  // The player's unit of this card, which knows these talents.
  static RoleBehaviour* With(const std::vector<std::string>& talents, std::string_view card = "1002",
                             engine::Vec3 place = {}) {
    Learn(talents, card);
    return Spawn(card, false, place);
  }
  static CombatEvent Publish(EntityBase* owner, CombatEvent event) {
    // A caller who gives only damage, say 100, gets 100 as the original damage too. An original
    // other than 0 is kept.
    if (event.originalDamage == 0) event.originalDamage = event.damage;
    owner->talents->Publish(event);
    return event;
  }
  // Returns the damage as it stands in the event after the talents have seen it, so a test can
  // compare it with the damage it put in.
  static int BlowAt(EntityBase* owner, EntityBase* target, int damage = 100) {
    return Publish(owner, {.type = CombatEventType::BeforeAttack, .target = target, .damage = damage}).damage;
  }
  static void Hits(EntityBase* owner, EntityBase* target, int damage = 100) {
    Publish(owner, {.type = CombatEventType::AfterAttack, .target = target, .damage = damage});
  }
};

}  // namespace kit

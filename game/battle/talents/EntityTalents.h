#pragma once

#include <memory>
#include <string_view>

#include "engine/base/EnumNames.h"
#include "engine/base/Registry.h"
#include "game/data/tables/Enums.h"
#include "game/meta/cards/TalentSystemVersion.h"

namespace GameModule {

class EntityBase;

NAMED_ENUM(CombatEventType, None, OnSpawn, BeforeAttack, AfterAttack, BeforeHurt, AfterHurt, OnKill, OnHealthChanged,
           OnTick, OnDeathStart, OnDeath);

// Something that happens to the owner of talents. Before an attack and before a wound they may change the damage, and
// before a wound the chance to be missed; whoever publishes it reads both back.
struct CombatEvent {
  CombatEventType type = CombatEventType::None;
  // Whom the owner hits, who hits it, or whom it killed.
  EntityBase* target = nullptr;
  int originalDamage = 0, damage = 0;
  float extraMissChance = 0;
  // Since the last tick, without the time for which the battle stood still.
  float deltaTime = 0;
  // The attack goes for a building; the wound comes from one.
  bool isBuildDamage = false;
};

// The talents of one unit or building, in whichever of the two systems the player has. They end with the owner's life.
class EntityTalents {
 public:
  virtual ~EntityTalents() = default;

  virtual void Publish(CombatEvent& event) = 0;
  // Ticks are only published to talents that hear them.
  virtual bool HearsTicks() const { return false; }
  virtual bool HasTalentSeries(std::string_view talentSeriesId) const { return false; }
  // The share of a hit on the owner that somebody else takes.
  virtual int RedirectDamage(const struct Hit& hit, int damage) { return 0; }

  // Gives the owner what its card has under the player's system, or none, after its figures are known. The newer system
  // hears OnSpawn then.
  static void Attach(EntityBase& owner);
  static DataModule::TalentSystemVersion Version();
};

// Both systems, by the name of their version.
struct TalentSystems : engine::Registry<TalentSystems, std::unique_ptr<EntityTalents> (*)(EntityBase& owner)> {};

}  // namespace GameModule

// The talents of the older system. Each is one number in a row of GlobalCardTalentInfo and one thing that it does.
#pragma once

#include <memory>

#include "engine/base/Registry.h"
#include "game/battle/effects/EntityBase.h"

namespace GameModule {

// What happens to the owner of talents. They change the numbers one after the other.
struct LegacyEvent {
  EntityBase& Source;
  // Whom it hits, or who hits it.
  EntityBase* EnemyTarget = nullptr;
  // The damage, and on a hit taken the chance to be missed.
  float ValueNumber = 0, ValueNumber2 = 0;
  // The other one is a unit.
  bool IsRole = false;
};

class LegacyTalent {
 public:
  virtual ~LegacyTalent() = default;

  // Whenever the event of its row happens.
  virtual void HandleEvent(LegacyEvent& event) = 0;
  // Between events, as long as the owner lives.
  virtual void OnTick(EntityBase& owner, float deltaTime) {}

  DataModule::GameEventType EventType{};
  float Value = 0;
};

// By the id of a talent without its last digit, which tells its level.
struct LegacyTalents : engine::Registry<LegacyTalents, std::unique_ptr<LegacyTalent> (*)()> {
  template <class T>
  static std::unique_ptr<LegacyTalent> Make() {
    return std::make_unique<T>();
  }
};

}  // namespace GameModule

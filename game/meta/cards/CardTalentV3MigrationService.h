#pragma once

#include "engine/scene/Component.h"

namespace GameModule {

// The first time that a player meets the newer talent system, it gives back the ability stones that the talents of the
// older one have cost. Those talents stay as they are, should the older system return.
class CardTalentV3MigrationService : public engine::Component {
 public:
  // Once for each player.
  void EnsurePlayerMigration();
};

}  // namespace GameModule

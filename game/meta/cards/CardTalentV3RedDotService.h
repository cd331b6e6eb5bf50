#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace GameModule {

// A card shows a red dot while it can learn its next talent.
class CardTalentV3RedDotService : public engine::Component {
 public:
  bool HasCardRedDot(std::string_view cardId) const;
  // Of all cards that the player has.
  bool HasAnyCardRedDot() const;
  // In the order of the player's cards.
  std::vector<std::string> GetAllUpgradeableCardIds() const;
};

}  // namespace GameModule

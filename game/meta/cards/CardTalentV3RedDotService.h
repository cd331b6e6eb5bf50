#pragma once

#include <string_view>

#include "engine/scene/Component.h"

namespace GameModule {

// A card shows a red dot while it can learn its next talent.
class CardTalentV3RedDotService : public engine::Component {
 public:
  bool HasCardRedDot(std::string_view cardId) const;
  // Of all cards that the player has.
  bool HasAnyCardRedDot() const;
};

}  // namespace GameModule

#include "game/battle/effects/EntityBase.h"

#include "game/battle/effects/FloatingTextManager.h"

namespace GameModule {

void EntityBase::RemoveHpUI() {
  if (auto* texts = FloatingTextManager::Existing()) texts->RemoveTextByTarget(*this);
}

}  // namespace GameModule

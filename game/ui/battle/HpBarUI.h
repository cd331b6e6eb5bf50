#pragma once

#include "engine/base/Colour.h"
#include "game/ui/battle/IHUDElement.h"
#include "game/ui/bindings/HpBarUIComponents.h"

namespace UIModule {

// Hangs over whatever was hit, and tells what is left of it.
class HpBarUI : public HpBarUIComponents, public IHUDElement {
 public:
  void Init(engine::SceneObject* target, float yOffset) override;
  using HpBarUIComponents::UpdateInfo;
  void UpdateInfo(std::string_view hpStr, float hpPercent);
  void SetColor(engine::Colour color);

  // In seconds of the game.
  double updatedAt = 0;
};

}  // namespace UIModule

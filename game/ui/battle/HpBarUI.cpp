/*
 * Binds a health bar to the object it follows and shows the text, fill and colour it is given.
 */
#include "game/ui/battle/HpBarUI.h"

#include "engine/base/Clock.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, HpBarUI);

namespace UIModule {

void HpBarUI::Init(engine::SceneObject* target, float yOffset) {
  Target = target;
  YOffset = yOffset;
  ElementRect = &Object();
  LayerRect = Object().Parent();
  updatedAt = engine::Clock::GameTime();
}

void HpBarUI::UpdateInfo(std::string_view hpStr, float hpPercent) {
  // Init sets this too, so a new bar does not start out with an age counted from 0.
  updatedAt = engine::Clock::GameTime();
  LabelHpText()->SetText(hpStr);
  ImageProgress()->SetFill(hpPercent);
}

void HpBarUI::SetColor(engine::Colour color) {
  ImageProgress()->SetColour(color);
}

}  // namespace UIModule

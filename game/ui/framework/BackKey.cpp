/*
 * Turns Escape into a click on a close or back button. Each tick with the key pressed looks at
 * what lies at the middle of the screen and climbs from the front hit through its parents.
 */
#include "game/ui/framework/BackKey.h"

#include "engine/input/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Panels.h"
#include "game/ui/framework/ButtonExtend.h"
#include "game/ui/framework/UIPanel.h"

namespace UIFramework {

void BackKey::OnTick() {
  // While a text field has the focus, Escape is left to it.
  if (!engine::Input::KeyPressed(engine::Key::Escape) || engine::InputField::Focused()) return;
  const auto hits = engine::Panels::HitsAt(engine::Panels::ScreenPixels() / 2);
  // Cells are panels, too, and have no such button.
  for (const engine::SceneObject* at = hits.empty() ? nullptr : hits.front().element; at; at = at->Parent()) {
    if (!at->Get<UIPanel>()) continue;
    // A panel without a button that can be pressed now passes the search on to the panels above it
    // in the tree.
    for (auto* button : at->AllBelow<UIModule::UIAnim::ButtonExtend>()) {
      if ((button->hidesPanel || button->isWayBack) && button->CanPress()) return button->OnPointerClick({});
    }
  }
}

}  // namespace UIFramework

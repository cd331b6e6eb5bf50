/*
 * Bends a label's letters through a hook that is set while the component is enabled. The hook
 * captures this, so OnDisabled has to take it off again.
 */
#include "game/ui/framework/TMPPerspectiveText.h"

#include "engine/ui/Label.h"

namespace UIModule {

void TMPPerspectiveText::OnEnabled() {
  auto* label = Object().Get<engine::Label>();
  if (!label) return;
  engine::Text& text = label->Letters();
  text.SetLetterHook([this, &text](std::span<engine::Text::Letter> letters) {
    const int last = text.CharacterCount() - 1;
    for (engine::Text::Letter& letter : letters) {
      // The share runs from 0 to 1: of five characters the third has index 2, so 2 / 4 = 0.5 lifts
      // it by 25 of 50. A lone character stays where it is.
      const float part =
          last > 0 ? engine::Clamp01(static_cast<float>(letter.character) / static_cast<float>(last)) : 0;
      for (engine::Vec2& corner : letter.corners) corner.y += maxHeightOffset * part;
      letter.corners[2].x += maxSkew * part;
      letter.corners[3].x += maxSkew * part;
    }
  });
  engine::SceneObject::MarkPanelChanged();
}

void TMPPerspectiveText::OnDisabled() {
  if (auto* label = Object().Get<engine::Label>()) label->Letters().SetLetterHook(nullptr);
  engine::SceneObject::MarkPanelChanged();
}

}  // namespace UIModule

/*
 * Passes a click on only while the button itself and every canvas group from it upwards allow it.
 */
#include "engine/ui/Button.h"

#include "engine/ui/Canvas.h"

namespace engine {

bool Button::CanPress() const {
  if (!interactable_ || !ActiveAndEnabled()) return false;
  // Starts at the button's own object, so a group there counts too.
  for (const SceneObject* object = &Object(); object; object = object->Parent()) {
    const CanvasGroup* group = object->Get<CanvasGroup>();
    if (group && !group->Interactable()) return false;
  }
  return true;
}

void Button::OnPointerClick(const PointerEvent& pointer) {
  if (CanPress()) onClick_();
}

}  // namespace engine

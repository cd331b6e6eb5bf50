#pragma once

#include "game/ui/bindings/UITextEffectComponents.h"

namespace UIModule {

// A text that pops up, rises and fades, and then returns to its pool.
class UITextEffect : public UITextEffectComponents {
 public:
  using UITextEffectComponents::Show;
  // Both a little beside the place, so that several don't cover each other.
  void Show(std::string_view text, engine::Vec2 anchorPos, float endScale);
  // A place among the panels, SceneObject::Position().
  void Show(std::string_view text, engine::Vec3 uiPosition, float endScale);

  void OnTick() override;

 private:
  float _alpha = 0;
};

}  // namespace UIModule

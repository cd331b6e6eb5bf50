#pragma once

#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace UIModule {

// Opens the web page that a link in the text on its object names: <link="https://…">…</link>.
class HyperLinkOpener : public engine::UiPart, public engine::ClickHandler {
 public:
  void OnPointerClick(const engine::PointerEvent& pointer) override;
  bool HitAt(engine::Vec2 point) const override { return engine::Graphic::CanHit(Object(), point); }
};

}  // namespace UIModule

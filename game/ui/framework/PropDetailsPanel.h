#pragma once

#include <string_view>

#include "engine/tween/Tween.h"
#include "game/ui/bindings/PropDetailsPanelComponents.h"

namespace UIModule {

// A bubble that points at what it tells about, and stays on the screen. Any tap closes it; what lies under the finger
// then gets the tap. Always open, and seen only while it tells something.
class PropDetailsPanel : public PropDetailsPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  // Moves there at once when it is open already; does nothing while it comes or goes.
  void ShowPropDetails(const engine::SceneObject& target, std::string_view propName, std::string_view hint);

  void OnButtonExtendTouchBackClicked() override;

 private:
  void CalculateAndSetBubblePosition(const engine::SceneObject& target);
  void UpdateArrowPosition(engine::Vec3 targetPosition, bool placedBelow);
  // The tap that closed it, and what it hit below.
  void Closed(engine::Vec2 pixel, const engine::Ref<engine::SceneObject>& under);
  // What a touch reaches when this panel doesn't take it.
  engine::SceneObject* Under(engine::Vec2 pixel) const;

  engine::Tween _bubbleTweener;
  bool _isShowing = false;
};

}  // namespace UIModule

/*
 * Scales by the larger ratio of screen to element: 100 by 200 on 400 by 400 gives 4.
 */
#include "engine/ui/Cover.h"

#include "engine/ui/Panels.h"

namespace engine {

void Cover::Arrange() {
  const Vec2 size = Object().RectSize(), screen = Panels::ScreenSize();
  if (size.x <= 0 || size.y <= 0) return;
  const float scale = std::max(screen.x / size.x, screen.y / size.y);
  if (Object().LocalScale().x != scale) Object().SetLocalScale(scale);
}

}  // namespace engine

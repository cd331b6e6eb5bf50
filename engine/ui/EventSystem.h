#pragma once

#include <string_view>

#include "engine/input/Key.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Brings touches, the wheel and typed text to the panels.
class EventSystem {
 public:
  // Hands on what Input holds in this frame; for the input phase of the main loop.
  static void TakeInput();

  // True when a panel has taken it.
  static bool Press(int id, Vec2 pixel);
  static void Move(int id, Vec2 pixel);
  static void Release(int id, Vec2 pixel);
  // The touch is over without a click.
  static void Cancel(int id);
  // True when a panel lies there, whether anything in it moved or not.
  static bool Wheel(Vec2 pixel, Vec2 amount);

  // To the input field that has the focus. False when there is none.
  static bool Type(std::string_view text);
  static bool Press(Key key);

  // A click by code: on the object, or the first above it that takes clicks. False when there is none.
  static bool Click(SceneObject& element);
  // Where a finger has last gone down, moved or gone up.
  static Vec2 LastPixel();
  // Whether the point, or a finger that is down, is over a panel.
  static bool IsOverPanel(Vec2 pixel);
  static bool IsOverPanel(int id);
};

}  // namespace engine

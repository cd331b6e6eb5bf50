#pragma once

#include <string_view>

#include "engine/ui/Pointer.h"

namespace engine {

// Brings touches, the wheel and typed text to the panels. The window calls it, and so do tests.
class EventSystem {
 public:
  // True when a panel has taken it.
  static bool Press(int id, Vec2 pixel);
  static void Move(int id, Vec2 pixel);
  static void Release(int id, Vec2 pixel);
  // The touch is over without a click.
  static void Cancel(int id);
  static bool Wheel(Vec2 pixel, Vec2 amount);

  // To the input field that has the focus. False when there is none.
  static bool Type(std::string_view text);
  enum class Key { Backspace, Delete, Left, Right, Home, End, Enter, Escape };
  static bool Press(Key key);

  // A click by code: on the object, or the first above it that takes clicks. False when there is none.
  static bool Click(SceneObject& element);
  // Whether the point, or a finger that is down, is over a panel.
  static bool IsOverPanel(Vec2 pixel);
  static bool IsOverPanel(int id);
  // Switched off, nothing is passed on.
  static void SetEnabled(bool enabled);
};

}  // namespace engine

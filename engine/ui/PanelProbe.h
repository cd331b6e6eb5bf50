#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"
#include "engine/base/Vec.h"

namespace engine {

class SceneObject;

// The open panels as a player meets them, for tests and guides: elements by path, taps that must really reach them,
// texts as they are read.
class PanelProbe {
 public:
  // "NewConfirmPanel/PopUp/DoneBtn", from any element on; the first that is shown, else none.
  static SceneObject* Find(std::string_view path);
  // The pixel at which a finger would reach the element; a failure says what is in the way.
  static Result<Vec2> TapPoint(std::string_view path);
  // Presses and releases there.
  static Result<> Tap(std::string_view path);
  // What stands on the element, or on the first label below it; empty when there is none.
  static std::string Text(std::string_view path);
  // All texts that are shown, in the order in which they are drawn.
  static std::vector<std::string> Texts();
};

}  // namespace engine

#pragma once

#include <functional>

namespace engine {

// The order of a frame. What belongs to a phase is called here and nowhere else.
class MainLoop {
 public:
  // What the window, the panels and the renderer do in their phases; empty ones are passed over.
  struct Phases {
    std::function<void()> input;
    std::function<void()> layout;
    std::function<void()> draw;
  };
  static Phases& Hooks();

  // One frame, this many real seconds after the last.
  static void Frame(double seconds);
  // Only hears what the desktop and the player do: nothing moves, and no time passes.
  static void RestingFrame();
  // The same in a run that must not depend on the machine's speed: waits for calls in flight first, unless told to let
  // them be.
  static void SteppedFrame(double seconds, bool waitForCalls = true);
};

}  // namespace engine

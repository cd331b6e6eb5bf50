#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vec.h"
#include "engine/input/Key.h"

namespace engine {

// What the player's fingers, mouse and keys do, as it stands in this frame. Places are pixels from the lower left
// corner of the window. The window feeds it, or a test; the main loop begins its frames. Main thread only.
//
// The mouse is a finger while its left button is down. The wheel is for whoever reads it in the frame in which it
// turns: first the panel under the mouse, which takes it, then what zooms.
class Input {
 public:
  enum class Phase { Began, Moved, Resting, Ended, Cancelled };
  struct Touch {
    int finger = 0;
    Vec2 position, delta;
    Phase phase = Phase::Began;
  };

  // --- This frame ---
  static std::span<const Touch> Touches() { return state_.touches; }
  // The first finger down, or the mouse. Pressed and Released hold for one frame each, never both in the same.
  static bool PointerPressed() { return state_.pressed; }
  static bool PointerHeld() { return state_.held; }
  static bool PointerReleased() { return state_.released; }
  static Vec2 PointerPosition() { return state_.pointer; }
  static Vec2 PointerDelta() { return state_.pointerDelta; }
  // The mouse's right button. It touches nothing: only developers' tools ask for it.
  static bool SecondHeld() { return state_.second; }

  // Steps of the wheel, upwards and to the right.
  static Vec2 Wheel() { return state_.wheel; }
  static Vec2 TakeWheel();

  static bool KeyPressed(Key key) { return state_.keys[std::size_t(key)].pressed; }
  static bool KeyHeld(Key key) { return state_.keys[std::size_t(key)].held; }
  static bool KeyReleased(Key key) { return state_.keys[std::size_t(key)].released; }

  // What a text field must follow, in order: keys (with their repeats) and typed text.
  struct Edit {
    Key key = Key::None;
    std::string text;
  };
  static std::span<const Edit> Edits() { return state_.edits; }
  // Letters that are still being put together, for scripts that need it.
  static const std::string& Composing() { return state_.composing; }
  // While a text field has the focus: where it lies, so that the system shows its helpers beside it.
  static void BeginTyping(Rect field) { state_.typing = true, state_.field = field; }
  static void EndTyping() { state_.typing = false, state_.composing.clear(); }
  static bool Typing() { return state_.typing; }
  static Rect TypingField() { return state_.field; }

  // --- For the window, and for tests ---
  // What has been fed since the last frame now takes effect. A finger does one thing a frame: a tap that came and went
  // between two frames is pressed in one and released in the next, a quick drag is also moved between.
  static void BeginFrame();
  static void Press(int finger, Vec2 at) { state_.waiting.push_back({Event::Down, finger, at}); }
  static void Move(int finger, Vec2 at) { state_.waiting.push_back({Event::Move, finger, at}); }
  static void Release(int finger, Vec2 at) { state_.waiting.push_back({Event::Up, finger, at}); }
  static void HoldSecond(bool held) { state_.second = held; }
  // All fingers are called off and all keys let go, as when the window loses the focus.
  static void Cancel();
  static void Turn(Vec2 steps) { state_.nextWheel += steps; }
  static void KeyDown(Key key, bool repeated = false);
  static void KeyUp(Key key);
  static void Type(std::string_view text);
  static void Compose(std::string_view text) { state_.composing = text; }
  static void Reset() { state_ = {}; }

  static constexpr int kMouse = 0;

 private:
  struct Event {
    enum Kind { Down, Move, Up } kind;
    int finger;
    Vec2 at;
  };
  struct KeyState {
    bool held = false, pressed = false, released = false;
  };
  struct State {
    std::vector<Touch> touches;
    std::vector<Event> waiting;
    bool pressed = false, held = false, released = false, cancelled = false, second = false;
    int primary = -1;
    Vec2 pointer, pointerDelta, wheel, nextWheel;
    std::array<KeyState, std::size_t(Key::Count)> keys{};
    std::vector<std::pair<Key, bool>> nextKeys;
    std::vector<Edit> edits, nextEdits;
    std::string composing;
    bool typing = false;
    Rect field;
  };
  static void EndLastFrame();
  static void TakeFingers();
  // False when it has to wait for the next frame.
  static bool Take(const Event& event);
  static void TakeKeys();

  static State state_;
};

}  // namespace engine

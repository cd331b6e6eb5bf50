/*
 * Turns queued input into a state that holds still for one frame. Key, text and cancel calls only
 * leave work behind, and BeginFrame applies it: it clears the last frame's marks, then takes the
 * wheel, fingers and keys. Everything lives in the one static state_. Finger events that can't
 * share a frame wait for a later one.
 */
#include "engine/input/Input.h"

namespace engine {

Input::State Input::state_;

Vec2 Input::TakeWheel() {
  // Reading uses the steps up: a second call in the same frame gets zero.
  const Vec2 steps = state_.wheel;
  state_.wheel = {};
  return steps;
}

void Input::BeginFrame() {
  EndLastFrame();
  state_.wheel = std::exchange(state_.nextWheel, {});
  TakeFingers();
  TakeKeys();
}

void Input::EndLastFrame() {
  State& s = state_;
  std::erase_if(s.touches, [](const Touch& t) { return t.phase == Phase::Ended || t.phase == Phase::Cancelled; });
  for (Touch& t : s.touches) {
    t.phase = Phase::Resting;
    t.delta = {};
  }
  s.pressed = s.released = false;
  s.pointerDelta = {};
  // Cancelled touches stay visible for this one frame and are erased at the next. The pointer
  // reports a release only if it was held.
  if (!s.cancelled) return;
  for (Touch& t : s.touches) t.phase = Phase::Cancelled;
  s.released = s.held;
  s.cancelled = s.held = false;
  s.primary = -1;
}

void Input::TakeFingers() {
  std::vector<Event> later;
  for (const Event& event : state_.waiting) {
    // Once an event of a finger has to wait, its later ones wait too, which keeps their order.
    const bool blocked =
        std::any_of(later.begin(), later.end(), [&](const Event& e) { return e.finger == event.finger; });
    if (blocked || !Take(event)) later.push_back(event);
  }
  state_.waiting.swap(later);
}

bool Input::Take(const Event& event) {
  State& s = state_;
  const auto touch =
      std::find_if(s.touches.begin(), s.touches.end(), [&](auto& t) { return t.finger == event.finger; });
  const bool down = touch != s.touches.end(), ends = event.kind == Event::Up;
  if (down) {
    // Begun, moved and ended are told apart by frame: a finger begins where it came down, and ends where it was lifted.
    const bool moves = event.kind == Event::Move;
    // Moves may add up within a frame, but a lift needs a resting finger. Down, a real move and Up
    // queued together thus take three frames: Began, Moved, Ended.
    if (!(moves && touch->phase == Phase::Moved) && !((moves || ends) && touch->phase == Phase::Resting)) return false;
  }
  if (event.kind == Event::Down) {
    s.touches.push_back({event.finger, event.at, {}, Phase::Began});
    if (s.primary < 0) {
      s.primary = event.finger;
      s.pressed = s.held = true;
      s.pointer = event.at;
      s.pointerDelta = {};
    }
    return true;
  }
  const Vec2 from = down ? touch->position : s.pointer;
  if (down) {
    touch->delta += event.at - touch->position;
    touch->position = event.at;
    if (ends) {
      touch->phase = Phase::Ended;
    } else if (touch->phase == Phase::Resting && touch->delta != Vec2{}) {
      touch->phase = Phase::Moved;
    }
  }
  // Only the primary finger leads the pointer; without one, the mouse moves it even with no button
  // down.
  if (event.finger == s.primary || (s.primary < 0 && event.finger == kMouse)) {
    s.pointerDelta += event.at - from;
    s.pointer = event.at;
  }
  if (ends && event.finger == s.primary) {
    s.primary = -1;
    s.held = false;
    s.released = true;
  }
  return true;
}

void Input::TakeKeys() {
  State& s = state_;
  // A key that goes down and up between two frames has both marks set, and held follows the last
  // event.
  for (KeyState& key : s.keys) key.pressed = key.released = false;
  for (const auto& [key, down] : s.nextKeys) {
    KeyState& state = s.keys[std::size_t(key)];
    (down ? state.pressed : state.released) = true;
    state.held = down;
  }
  s.nextKeys.clear();
  s.edits.swap(s.nextEdits);
  s.nextEdits.clear();
}

void Input::Cancel() {
  state_.waiting.clear();
  state_.cancelled = true;
  state_.second = false;
  state_.nextWheel = {};
  for (std::size_t i = 0; i < state_.keys.size(); ++i) {
    // Held keys are released through the queue, so the next frame reports them as released.
    if (state_.keys[i].held) state_.nextKeys.push_back({Key(i), false});
  }
}

void Input::KeyDown(Key key, bool repeated) {
  if (key == Key::None) return;
  // Repeats count as edits, not as new presses.
  if (!repeated) state_.nextKeys.push_back({key, true});
  state_.nextEdits.push_back({key, {}});
}

void Input::KeyUp(Key key) {
  if (key != Key::None) state_.nextKeys.push_back({key, false});
}

void Input::Type(std::string_view text) {
  state_.composing.clear();
  state_.nextEdits.push_back({Key::None, std::string(text)});
}

}  // namespace engine

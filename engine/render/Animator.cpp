/*
 * Turns changes of parameters into cross-fades between clips. Flags and triggers pick a state
 * through the ways, CrossFade makes the present state the former one, Update moves the clocks of
 * both, and Now computes the pose from them. Nothing is drawn or stored per frame.
 */
#include "engine/render/Animator.h"

namespace engine {

void Animator::AddState(const Clip& clip) {
  for (Clip& state : states_) {
    if (state.name == clip.name) {
      state = clip;
      return;
    }
  }
  states_.push_back(clip);
}

void Animator::Lead(std::string_view parameter, std::string_view state, std::string_view otherwise) {
  ways_[std::string(parameter)] = {std::string(state), std::string(otherwise)};
}

void Animator::SetFloat(std::string_view name, float value) {
  values_[std::string(name)] = value;
}

float Animator::GetFloat(std::string_view name, float fallback) const {
  const auto found = values_.find(name);
  return found == values_.end() ? fallback : found->second;
}

void Animator::SetBool(std::string_view name, bool value) {
  // Compared before the value is written: setting a flag that is already set must not start its
  // state again.
  const bool changed = GetBool(name) != value;
  SetFloat(name, value);
  if (!changed) return;
  const auto way = ways_.find(name);
  if (value) {
    CrossFade(way == ways_.end() ? name : way->second.state);
  } else if (way != ways_.end() && !way->second.otherwise.empty()) {
    CrossFade(way->second.otherwise);
  } else if (!states_.empty()) {
    // Without a way back, clearing a flag leads to the state that was added first.
    CrossFade(states_.front().name);
  }
}

void Animator::SetTrigger(std::string_view name) {
  const auto way = ways_.find(name);
  CrossFade(way == ways_.end() ? name : way->second.state);
}

bool Animator::CrossFade(std::string_view state, float part) {
  for (std::size_t i = 0; i < states_.size(); ++i) {
    if (states_[i].name != state) continue;
    before_ = current_;
    // The former state keeps its own clock and goes on moving while it fades. A fade that is
    // interrupted drops the older of its two states.
    timeBefore_ = time_;
    current_ = i;
    time_ = fade_ = 0;
    // A part of 0.1 and a clip of 2 seconds give a fade of 0.2 seconds.
    fadeLength_ = part * states_[i].length;
    return true;
  }
  return false;
}

void Animator::Update(float seconds) {
  if (states_.empty()) return;
  seconds *= speed_;
  time_ += seconds * SpeedOf(current_);
  timeBefore_ += seconds * SpeedOf(before_);
  // The fade follows the overall speed, not that of a single state.
  fade_ += seconds;
}

Pose Animator::Now() const {
  if (states_.empty()) return {};
  const Pose pose = PoseOf(states_[current_], time_);
  return fade_ < fadeLength_ ? Blend(PoseOf(states_[before_], timeBefore_), pose, fade_ / fadeLength_) : pose;
}

float Animator::Progress() const {
  return states_.empty() || states_[current_].length <= 0 ? 0 : time_ / states_[current_].length;
}

}  // namespace engine

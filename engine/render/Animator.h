#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Clip.h"

namespace engine {

// Plays clips as states that are named like them, led by parameters: a flag or a trigger leads to a state, and the
// number named after a state with "Speed" behind it ("RunSpeed") says how fast that state plays.
class Animator {
 public:
  // The first one plays at once. One of the same name takes the place of the other.
  void AddState(const Clip& clip);
  // A flag leads to `state` when it is set and to `otherwise` when it is cleared; a trigger to `state`. A parameter
  // without a word about it leads to the state of its own name.
  void Lead(std::string_view parameter, std::string_view state, std::string_view otherwise = {});

  void SetBool(std::string_view name, bool value);
  bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
  void SetFloat(std::string_view name, float value);
  float GetFloat(std::string_view name, float fallback = 0) const;
  void SetTrigger(std::string_view name);

  // Takes over within this part of the new state's length, from the state's beginning. False when there is no such
  // state.
  bool CrossFade(std::string_view state, float part = 0.1f);

  void Update(float seconds);
  Pose Now() const;

  // Nothing without states.
  const Clip* Playing() const { return states_.empty() ? nullptr : &states_[current_]; }
  // Of the present state: 1 is its end, or the end of its first round.
  float Progress() const;
  float Speed() const { return speed_; }
  void SetSpeed(float speed) { speed_ = speed; }

 private:
  struct Way {
    std::string state, otherwise;
  };
  float SpeedOf(std::size_t state) const { return GetFloat(states_[state].name + "Speed", 1); }

  std::vector<Clip> states_;
  std::map<std::string, float, std::less<>> values_;
  std::map<std::string, Way, std::less<>> ways_;
  std::size_t current_ = 0, before_ = 0;
  float time_ = 0, timeBefore_ = 0, fade_ = 0, fadeLength_ = 0, speed_ = 1;
};

}  // namespace engine

#pragma once

#include <vector>

#include "engine/base/Vec.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

namespace GameModule {

// Somebody who lives on the island of the city's first form: walks from tile to tile, stands about, and jumps for joy.
class CitizenBehaviour final : public engine::Component {
 public:
  enum class State { Jump, Idle, Walk };

  // Who has just moved in stays at home until the next battle is over.
  explicit CitizenBehaviour(bool isNew) : isIdleAndJump(isNew) {}
  State Now() const { return state; }

  void OnCreated() override;
  void OnTick() override;

 private:
  void Enter(State next);
  // What comes after the present state.
  State Randomstate() const;
  void Walk();

  bool isIdleAndJump;
  State state = State::Idle;
  float idleTime = 0;
  double seenAt_ = -1;
  // The tiles that are still ahead.
  std::vector<engine::Vec3> way_;
  engine::Tween jump_;
};

}  // namespace GameModule

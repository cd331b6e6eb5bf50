/*
 * Runs a figure of the city through a small state machine of jumping, standing and walking. Enter
 * alone changes the state and starts what belongs to it: a way, an idle time or a tween. OnTick
 * ends walks and rests, the tween's completion ends jumps, and each of them asks Randomstate for
 * what follows.
 */
#include "game/meta/maincity/CitizenBehaviour.h"

#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/meta/maincity/HomelLandCtrl.h"
#include "game/presentation/IdleTime.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using engine::Dice;

void CitizenBehaviour::OnCreated() {
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::UpdateMainTowerPanelSmallRoleState, this,
                                                       [this] { isIdleAndJump = false; });
  Enter(isIdleAndJump ? State::Jump : static_cast<State>(Dice::Seen().Range(0, 3)));
}

// Apart from the first state of all, a walk comes only after a rest, and only once isIdleAndJump
// is off. After a walk or a jump the dice choose between resting and jumping.
CitizenBehaviour::State CitizenBehaviour::Randomstate() const {
  const bool rests = Dice::Seen().Range(0, 2) == 0;
  if (!isIdleAndJump && state == State::Idle) return State::Walk;
  return rests ? State::Idle : State::Jump;
}

void CitizenBehaviour::Enter(State next) {
  constexpr float kHeight = 0.5f, kJump = 0.45f;
  if (next == State::Walk) way_ = HomelLandCtrl::Instance().GetPathFindingTarget(Object().Position());
  // Nowhere to go.
  state = next == State::Walk && way_.empty() ? State::Idle : next;
  if (auto* figure = Object().Get<WorldFigure>()) {
    figure->Animator().CrossFade(state == State::Walk ? "Run" : "Idle");
  }
  if (state == State::Idle) idleTime = static_cast<float>(Dice::Seen().Range(5, 8));
  if (state == State::Jump) {
    jump_ = engine::JumpTo(&Object(), Object().Position(), kHeight, 2, 2 * kJump).OnComplete([this] {
      Enter(Randomstate());
    });
  }
}

void CitizenBehaviour::OnTick() {
  // While the city rests, figures stand as they are.
  if (std::exchange(seenAt_, IdleTime::Now()) == IdleTime::Now()) return;
  if (state == State::Walk) return Walk();
  if (state != State::Idle) return;
  idleTime -= engine::Clock::DeltaTime();
  if (idleTime <= 0) Enter(Randomstate());
}

void CitizenBehaviour::Walk() {
  constexpr float kSpeed = 0.9f, kArrived = 0.7f;
  const engine::Vec3 here = Object().Position(), ahead = way_.front() - here;
  const float left = ahead.Length();
  // A tile counts as reached from 0.7 away, so the division below never meets a length of 0. The
  // way is not empty here: Enter refuses an empty one, and the last tile ends the walk.
  if (left < kArrived) {
    way_.erase(way_.begin());
    if (way_.empty()) Enter(Randomstate());
    return;
  }
  Object().SetPosition(here + ahead * (kSpeed * engine::Clock::DeltaTime() / left));
}

}  // namespace GameModule

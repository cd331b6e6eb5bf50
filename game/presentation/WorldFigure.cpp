/*
 * A figure is drawn in one of two ways: by the crowd, once JoinCrowd has got it a number, or by
 * its own Enter with an animator of its own. Speed and tint go to whichever draws it, and the
 * stance and sprite are worked out here for both. When the crowd goes, LeaveCrowd brings the
 * figure back to its own drawing, either at once or when it is next enabled.
 */
#include "game/presentation/WorldFigure.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/render/Stage.h"
#include "engine/scene/SceneObject.h"
#include "game/presentation/IdleTime.h"
#include "game/presentation/WorldCrowd.h"

namespace GameModule {

using engine::Clock;

engine::Crowd* WorldFigure::InCrowd() const {
  return crowd_ ? &crowd_->Crowd() : nullptr;
}

bool WorldFigure::JoinCrowd() {
  if (crowd_) return true;
  WorldCrowd* crowd = WorldCrowd::Current();
  crowdId_ = crowd ? crowd->Join(*this) : 0;
  if (crowdId_ < 1) return false;
  crowd_ = crowd;
  // The crowd has just made this number, so it is told the tint and visibility that were set
  // earlier. Later changes reach it through SetTint, OnEnabled and OnDisabled.
  InCrowd()->Tint(crowdId_, tint_);
  InCrowd()->Show(crowdId_, ActiveAndEnabled());
  return true;
}

// The crowd calls this while it is being destroyed, so nothing is handed back to it. The old
// number stays in crowdId_, but CrowdId gives 0 as soon as crowd_ is empty.
void WorldFigure::LeaveCrowd(bool seen) {
  crowd_ = nullptr;
  unseen_ = !seen;
}

void WorldFigure::StartInCrowd(const engine::Clip& clip, float speed, float transition) {
  if (auto* crowd = InCrowd()) crowd->Start(crowdId_, clip, Clock::GameTime(), speed, transition);
}

engine::Animator& WorldFigure::Animator() {
  if (!animator_) {
    animator_ = std::make_unique<engine::Animator>();
    for (const engine::Clip& clip : look_->clips) animator_->AddState(clip);
  }
  return *animator_;
}

// Does not make the animator: a speed given before Animator was first called is dropped.
void WorldFigure::SetOwnSpeed(const engine::Clip& clip, float speed) {
  if (animator_) animator_->SetFloat(clip.name + "Speed", speed);
}

float WorldFigure::PlayingSpeed() const {
  if (const auto* crowd = InCrowd()) return crowd->Speed(crowdId_);
  return animator_ ? animator_->Speed() : 1;
}

void WorldFigure::SetPlayingSpeed(float speed) {
  if (auto* crowd = InCrowd()) {
    crowd->SetSpeed(crowdId_, speed, Clock::GameTime());
  } else {
    Animator().SetSpeed(speed);
  }
}

void WorldFigure::Throw(float seconds) {
  thrownUntil_ = Clock::GameTime() + seconds;
}

const engine::Sprite& WorldFigure::Sprite() const {
  // A look without a thrown picture keeps its usual one, whatever the time.
  return look_->thrown && Clock::GameTime() < thrownUntil_ ? look_->thrown : look_->sprite;
}

engine::Pose WorldFigure::Stance() const {
  const engine::Affine& place = Object().World();
  // Whoever sinks into the ground fades; a hair below it is still on it.
  constexpr float kHair = 0.01f;
  // At a height of -0.3 the alpha is 0.7, and from -1 downwards it is 0.
  engine::Pose stance{.alpha = place.t.y > -kHair ? 1 : engine::Clamp01(1 + place.t.y)};
  // Whoever looks straight up or down is not rolled.
  constexpr float kUpright = 0.1f;
  // The heights of the side and up axes give the roll. When both are near zero the figure looks
  // along the vertical and the angle would mean nothing; measuring against the side axis's length
  // keeps the test independent of scale.
  if (place.x.y != 0 && std::hypot(place.x.y, place.y.y) > kUpright * place.x.Length()) {
    stance.lean = -std::atan2(place.x.y, place.y.y) / engine::kDegrees;
  }
  return stance;
}

void WorldFigure::SetTint(engine::Colour tint) {
  tint_ = tint;
  if (auto* crowd = InCrowd()) crowd->Tint(crowdId_, tint);
}

// Clears what belonged to the time before it was switched off, so that a figure used again starts
// with its usual picture, in its own place.
void WorldFigure::OnEnabled() {
  WorldThing::OnEnabled();
  unseen_ = false;
  thrownUntil_ = 0;
  aside_ = {};
  if (auto* crowd = InCrowd()) crowd->Show(crowdId_, true);
}

void WorldFigure::OnDisabled() {
  WorldThing::OnDisabled();
  if (auto* crowd = InCrowd()) crowd->Show(crowdId_, false);
}

void WorldFigure::OnDestroyed() {
  // After LeaveCrowd there is no crowd here, and so no number to give back.
  if (crowd_) crowd_->Leave(*this);
}

void WorldFigure::Enter(engine::Stage& stage) {
  if (crowd_ || unseen_) return;
  engine::Pose pose = Stance();
  if (animator_) {
    // The step is the time since the last drawing here, not since the last tick.
    animator_->Update(static_cast<float>(IdleTime::Now() - animated_));
    // The object's own lean and fading are added to the movement's pose.
    pose = animator_->Now() + pose;
  }
  animated_ = IdleTime::Now();
  const engine::Affine& place = Object().World();
  // The length of the side axis serves as the scale, and the forward axis laid flat on the ground
  // as the facing.
  stage.Add(Sprite(), {.position = place.t,
                       .density = look_->density,
                       .scale = place.x.Length(),
                       .facing = engine::Vec2{place.z.x, place.z.z}.Normalised(),
                       .pose = pose,
                       .tint = tint_});
}

}  // namespace GameModule

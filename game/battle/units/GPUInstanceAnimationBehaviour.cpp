/*
 * Plays a unit's movements, through the battle's crowd where that can draw the figure and through
 * the figure's own animator elsewhere. OnCreated ties each movement to a clip of the figure's
 * look; SetAnimation then checks the request, starts the clip and passes the movement on to the
 * drivers below. The crowd is asked at each start, so a unit that played by itself can still join
 * it with a later movement.
 */
#include "game/battle/units/GPUInstanceAnimationBehaviour.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/BFGPUInstancerManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldCrowd.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using engine::SceneObject;

namespace {

using Driver = GPUInstanceAnimationBehaviour;

const AssetsModule::SceneTemplates::Trait trait("figure",
                                                [](SceneObject& root, const engine::Asset&) { root.Add<Driver>(); });

// To all below that are active.
void Pass(const SceneObject& object, Driver::AnimationName animationName) {
  for (SceneObject* child : object.Children()) {
    if (!child->Alive() || !child->ActiveSelf()) continue;
    // The search stops at a driver, because its own SetAnimation passes the movement further down.
    // Going on here would reach those below twice.
    if (auto* driver = child->Get<Driver>()) {
      driver->SetAnimation(animationName);
    } else {
      Pass(*child, animationName);
    }
  }
}

// Why the battle's crowd does not draw the figure; nothing when it does.
std::string_view WhyNotInCrowd(WorldFigure& figure) {
  // The order matters: JoinCrowd is tried only when the device and the battle both have what it
  // takes.
  if (!BFGPUInstancerManager::IsGPUInstancerSupported()) return "crowds are not supported on this device";
  if (!WorldCrowd::Current()) return "the battle has no crowd";
  return figure.JoinCrowd() ? "" : "the crowd does not know the figure";
}

}  // namespace

void Driver::OnCreated() {
  figure_ = Object().Get<WorldFigure>();
  // The index is the enum's value, and the clip is looked up by the enum's name, so renaming a
  // movement would lose its clip.
  for (std::size_t i = 0; i < animations_.size() && figure_; ++i) {
    animations_[i].clip = figure_->Look().ClipOf(engine::EnumName(static_cast<AnimationName>(i)));
  }
  // After the clips are found, since a speed reaches the figure only for a movement that has one.
  ChangeAnimatorSpeed(AnimationName::Attack, attackSpeed);
  ChangeAnimatorSpeed(AnimationName::Skill, skillSpeed);
}

bool Driver::GetCurrentAnimationIs(AnimationName animationName) const {
  return current_ == animationName && Object().ActiveInTree();
}

float Driver::GetAnimationLength(AnimationName animationName) const {
  const AnimationInfo& info = Info(animationName);
  // A clip of 2 seconds at speed 2 lasts 1. A speed of 0 gives 0 instead of a division by zero.
  return info.clip && info.speed > 0 ? info.clip->length / info.speed : 0;
}

void Driver::ChangeAnimatorSpeed(AnimationName animationName, float speed) {
  AnimationInfo& info = animations_[static_cast<std::size_t>(animationName)];
  info.speed = speed;
  if (figure_ && info.clip) figure_->SetOwnSpeed(*info.clip, speed);
}

float Driver::GetPlayingSpeed() const {
  return figure_ ? figure_->PlayingSpeed() : 1;
}
void Driver::SetPlayingSpeed(float speed) {
  if (figure_) figure_->SetPlayingSpeed(speed);
}
bool Driver::IsDrawnByCrowd() const {
  return figure_ && figure_->CrowdId() > 0;
}

void Driver::SetAnimation(AnimationName animationName) {
  // current_ starts as Idle, so an active unit's first call for Idle does nothing unless
  // ResetState came before.
  if (GetCurrentAnimationIs(animationName) || !CoreGameManager::Gaming) return;
  // Also covers a missing figure, which leaves all clips null. Play can therefore use figure_ and
  // the clip unchecked. After a refusal, current_ and the units below stay as they were.
  if (!HasAnimationClip(animationName)) {
    return engine::Log::Error("[GPUAnimation][SetAnimationPrecheck] AnimationInfo.clip is null\n" +
                              BuildAnimationLogContext(animationName));
  }
  Play(animationName);
  current_ = animationName;
  Pass(Object(), animationName);
}

void Driver::Play(AnimationName name) {
  const AnimationInfo& info = Info(name);
  if (const std::string_view reason = WhyNotInCrowd(*figure_); !reason.empty()) {
    PlayAnimatorFallback(name, reason);
  } else {
    figure_->StartInCrowd(*info.clip, info.speed);
  }
}

void Driver::PlayAnimatorFallback(AnimationName name, std::string_view reason) {
  // Hundreds of units have the same one: it is told once.
  static std::string_view told;
  // Shared by all units and holding the latest reason only, so two reasons in turn are logged each
  // time. The view stays valid because the reasons are literals.
  if (std::exchange(told, reason) != reason) {
    engine::Log::Warning("[GPUAnimation][Fallback] " + std::string(reason) + "\n" + BuildAnimationLogContext(name));
  }
  const AnimationInfo& info = Info(name);
  figure_->Animator().CrossFade(info.clip->name);
  figure_->SetOwnSpeed(*info.clip, info.speed);
}

std::string Driver::BuildAnimationLogContext(AnimationName name) const {
  const auto text = [](bool value) { return value ? "true" : "false"; };
  const engine::Clip* clip = Info(name).clip;
  std::string context = "go=" + Object().Name();
  context += ", animation=" + std::string(engine::EnumName(name));
  context += ", clip=" + (clip ? clip->name : "null");
  // kNone is no named movement, so it is written as -1.
  context += ", current=" + (current_ == kNone ? "-1" : std::string(engine::EnumName(current_)));
  context += std::string(", gpuSupported=") + text(BFGPUInstancerManager::IsGPUInstancerSupported());
  context += std::string(", figureNull=") + text(!figure_);
  context += ", crowdId=" + std::to_string(figure_ ? figure_->CrowdId() : -1);
  return context;
}

}  // namespace GameModule

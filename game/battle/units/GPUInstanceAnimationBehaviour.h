#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/base/EnumNames.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace engine {
struct Clip;
}

namespace GameModule {

class WorldFigure;

// Plays a unit's movements, on every copy of a unit's template. Only battles have any.
class GPUInstanceAnimationBehaviour final : public engine::Component {
 public:
  NAMED_ENUM_MEMBER(AnimationName, Idle, Run, Dead, Attack, Revival, Skill);
  static bool IsSupportedAnimationName(AnimationName name) {
    return name >= AnimationName::Idle && name <= AnimationName::Skill;
  }

  // Goes over to a movement, with all that is part of the unit. Nothing when it is in it already.
  void SetAnimation(AnimationName animationName);
  // The next SetAnimation plays in any case.
  void ResetState() { current_ = kNone; }
  // False while the unit is switched off.
  bool GetCurrentAnimationIs(AnimationName animationName) const;
  AnimationName GetCurrentAnimationNameSafe() const { return current_; }

  bool HasAnimationClip(AnimationName animationName) const { return Info(animationName).clip != nullptr; }
  // In seconds at the movement's speed; 0 for one that the unit does not know.
  float GetAnimationLength(AnimationName animationName) const;

  // For the next start of the movement; at once where the unit plays by itself.
  void ChangeAnimatorSpeed(AnimationName animationName, float speed);
  float GetAnimatorSpeed(AnimationName animationName) const { return Info(animationName).speed; }
  // As the template sets them.
  float attackSpeed = 1, skillSpeed = 1;

  // Of the movement that plays now, whoever draws the unit: the battle's pause sets it to 0 and puts it back.
  float GetPlayingSpeed() const;
  void SetPlayingSpeed(float speed);
  bool IsDrawnByCrowd() const;

  void OnCreated() override;

 private:
  struct AnimationInfo {
    const engine::Clip* clip = nullptr;
    float speed = 1;
  };
  static constexpr AnimationName kNone{-1};

  const AnimationInfo& Info(AnimationName name) const { return animations_[static_cast<std::size_t>(name)]; }
  void Play(AnimationName name);
  void PlayAnimatorFallback(AnimationName name, std::string_view reason);
  std::string BuildAnimationLogContext(AnimationName name) const;

  engine::Ref<WorldFigure> figure_;
  std::array<AnimationInfo, 6> animations_;
  AnimationName current_ = AnimationName::Idle;
};

}  // namespace GameModule

#pragma once

#include <array>
#include <functional>

#include "engine/base/Colour.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}

// A very small tween kit: one property of one object moves at a steady speed and ends exactly at its target. Each
// property has a driver of its own on the object, so a new tween of a property replaces the one before it, with its
// callback. A tween stands still while its object is inactive. A duration of zero or less does nothing at all.
namespace Vey {

class VeyTweenDriverBase : public engine::Component {
 public:
  // Replaces any earlier callback.
  VeyTweenDriverBase& OnComplete(std::function<void()> callback);
  VeyTweenDriverBase& ClearCompleteAction() { return OnComplete({}); }
  void InvokeCompleteAction() {
    if (_onComplete) _onComplete();
  }

  void OnTick() override;

 protected:
  using Values = std::array<float, 4>;

  VeyTweenDriverBase& Start(const Values& target, float duration);
  // The value that the next step adds to.
  virtual Values Current() const = 0;
  virtual void Set(const Values& values) = 0;

 private:
  // Time left; idle at zero or less.
  float tweenDuration = 0;
  Values _target{}, _speed{};
  std::function<void()> _onComplete;
};

// The anchored position of a panel element.
class VeyTweenAnchorPosDriver : public VeyTweenDriverBase {
 public:
  VeyTweenDriverBase& DoAnchorPos(engine::Vec2 target, float duration) { return Start({target.x, target.y}, duration); }

 protected:
  Values Current() const override;
  void Set(const Values& values) override;
};

// The colour of the image on the object. Goes its own way, whoever else changes the colour meanwhile.
class VeyTweenColorDriver : public VeyTweenDriverBase {
 public:
  VeyTweenDriverBase& DoColor(engine::Colour target, float duration);
  VeyTweenDriverBase& DoFade(float targetFade, float duration);

 protected:
  Values Current() const override { return _nowColor; }
  void Set(const Values& values) override;

 private:
  engine::Image& Image() const;
  Values _nowColor{};
};

// A property that an object has in the world and within its parent.
class VeyTweenPlaceDriver : public VeyTweenDriverBase {
 protected:
  VeyTweenDriverBase& Go(engine::Vec3 target, float duration, bool local);
  bool _isLocal = false;
};

class VeyTweenPositionDriver : public VeyTweenPlaceDriver {
 public:
  VeyTweenDriverBase& DoMove(engine::Vec3 target, float duration) { return Go(target, duration, false); }
  VeyTweenDriverBase& DoLocalMove(engine::Vec3 target, float duration) { return Go(target, duration, true); }

 protected:
  Values Current() const override;
  void Set(const Values& values) override;
};

// Degrees about each axis, without the shorter way round.
class VeyTweenRotationDriver : public VeyTweenPlaceDriver {
 public:
  VeyTweenDriverBase& DoEuler(engine::Vec3 target, float duration) { return Go(target, duration, false); }
  VeyTweenDriverBase& DoLocalEuler(engine::Vec3 target, float duration) { return Go(target, duration, true); }

 protected:
  Values Current() const override;
  void Set(const Values& values) override;
};

class VeyTweenScaleDriver : public VeyTweenDriverBase {
 public:
  VeyTweenDriverBase& DoScale(engine::Vec3 target, float duration) {
    return Start({target.x, target.y, target.z}, duration);
  }

 protected:
  Values Current() const override;
  void Set(const Values& values) override;
};

// --- Each begins a tween on the object and returns its driver, to be given a callback.
VeyTweenDriverBase& VeyTweenDoScale(engine::SceneObject& object, engine::Vec3 target, float duration);
VeyTweenDriverBase& VeyTweenDoColor(engine::Image& image, engine::Colour target, float duration);
VeyTweenDriverBase& VeyTweenDoFade(engine::Image& image, float targetFade, float duration);
VeyTweenDriverBase& VeyTweenDoMove(engine::SceneObject& object, engine::Vec3 target, float duration);
VeyTweenDriverBase& VeyTweenDoLocalMove(engine::SceneObject& object, engine::Vec3 target, float duration);
VeyTweenDriverBase& VeyTweenDoAnchorMove(engine::SceneObject& element, engine::Vec2 target, float duration);
VeyTweenDriverBase& VeyTweenDoAnchorMoveX(engine::SceneObject& element, float target, float duration);
VeyTweenDriverBase& VeyTweenDoAnchorMoveY(engine::SceneObject& element, float target, float duration);
VeyTweenDriverBase& VeyTweenDoEuler(engine::SceneObject& object, engine::Vec3 target, float duration);
VeyTweenDriverBase& VeyTweenDoLocalEuler(engine::SceneObject& object, engine::Vec3 target, float duration);
// One axis; the others keep the angles of the moment.
VeyTweenDriverBase& VeyTweenDoEulerX(engine::SceneObject& object, float target, float duration);
VeyTweenDriverBase& VeyTweenDoEulerY(engine::SceneObject& object, float target, float duration);
VeyTweenDriverBase& VeyTweenDoEulerZ(engine::SceneObject& object, float target, float duration);
VeyTweenDriverBase& VeyTweenDoLocalEulerX(engine::SceneObject& object, float target, float duration);
VeyTweenDriverBase& VeyTweenDoLocalEulerY(engine::SceneObject& object, float target, float duration);
VeyTweenDriverBase& VeyTweenDoLocalEulerZ(engine::SceneObject& object, float target, float duration);

}  // namespace Vey

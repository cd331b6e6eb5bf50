/*
 * Moves a property of an object evenly to a target, through one component per kind of property. An
 * entry point fetches or adds the driver, clears its callback and calls Start, which works out a
 * speed for each of four numbers and enables the driver. OnTick then reads the current value, adds
 * a step and writes it back, until the time is up and the target itself is written. The drivers
 * differ only in how they read and write those numbers.
 */
#include "game/ui/framework/kits/VeyTween.h"

#include "engine/base/Clock.h"
#include "engine/ui/Image.h"

namespace Vey {

using engine::Image;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

namespace {

// The fourth number becomes 0 in both start and target, so its speed is 0 as well.
std::array<float, 4> ValuesOf(Vec3 v) {
  return {v.x, v.y, v.z};
}
Vec3 VectorOf(const std::array<float, 4>& values) {
  return {values[0], values[1], values[2]};
}

// The object's driver of this kind, without the callback of its last tween.
template <class Driver>
Driver& Fresh(SceneObject& object) {
  // One driver of a kind serves all tweens of that property, so a callback left from an earlier
  // tween would otherwise run at the end of the new one.
  Driver& driver = *object.GetOrAdd<Driver>();
  driver.ClearCompleteAction();
  return driver;
}

Vec3 With(Vec3 angles, float Vec3::*axis, float value) {
  angles.*axis = value;
  return angles;
}

}  // namespace

VeyTweenDriverBase& VeyTweenDriverBase::OnComplete(std::function<void()> callback) {
  _onComplete = std::move(callback);
  return *this;
}

// Current must already give the right value here, since the speeds come from it: from 0 to 1 in
// 0.1 seconds makes 10 a second.
VeyTweenDriverBase& VeyTweenDriverBase::Start(const Values& target, float duration) {
  tweenDuration = duration;
  _target = target;
  const Values now = Current();
  for (std::size_t i = 0; i < now.size(); ++i) _speed[i] = (target[i] - now[i]) / duration;
  // With a duration of zero or less the driver is switched off, so the speeds go unused, the
  // target is not written and the callback does not run. A tween of this property that was under
  // way stops too.
  SetEnabled(duration > 0);
  return *this;
}

void VeyTweenDriverBase::OnTick() {
  const float seconds = engine::Clock::DeltaTime();
  tweenDuration -= seconds;
  if (tweenDuration > 0) {
    Values values = Current();
    // Adds to the value as it is now, so a change from outside shifts the way there, though not
    // the end.
    for (std::size_t i = 0; i < values.size(); ++i) values[i] += _speed[i] * seconds;
    return Set(values);
  }
  // Written directly, so neither rounding nor a long last tick can miss the target.
  Set(_target);
  // Has to come before the callback: a tween begun there enables the driver again, and switching
  // it off afterwards would stop that one.
  SetEnabled(false);
  // Copied, because it may begin the next tween here.
  if (const auto callback = _onComplete) callback();
}

// --- Properties

VeyTweenDriverBase::Values VeyTweenAnchorPosDriver::Current() const {
  // Two numbers are used; the others stay 0.
  return {Object().RectPosition().x, Object().RectPosition().y};
}
void VeyTweenAnchorPosDriver::Set(const Values& values) {
  Object().SetRectPosition({values[0], values[1]});
}

engine::Image& VeyTweenColorDriver::Image() const {
  return *Object().Get<engine::Image>();
}
VeyTweenDriverBase& VeyTweenColorDriver::DoColor(engine::Colour target, float duration) {
  const engine::Colour now = Image().GetColour();
  // Must be set before Start, which reads it through Current. From then on the tween counts on
  // this copy and not on the image.
  _nowColor = {now.r, now.g, now.b, now.a};
  return Start({target.r, target.g, target.b, target.a}, duration);
}
// Keeps red, green and blue as they are at this moment. It shares its driver with DoColor, so a
// fade also ends a colour change that is under way.
VeyTweenDriverBase& VeyTweenColorDriver::DoFade(float targetFade, float duration) {
  engine::Colour target = Image().GetColour();
  target.a = targetFade;
  return DoColor(target, duration);
}
void VeyTweenColorDriver::Set(const Values& values) {
  _nowColor = values;
  Image().SetColour({values[0], values[1], values[2], values[3]});
}

VeyTweenDriverBase& VeyTweenPlaceDriver::Go(Vec3 target, float duration, bool local) {
  // Must come before Start, because Current reads either the local or the world value by it. Both
  // share one driver, so a local move replaces a world move.
  _isLocal = local;
  return Start(ValuesOf(target), duration);
}

VeyTweenDriverBase::Values VeyTweenPositionDriver::Current() const {
  return ValuesOf(_isLocal ? Object().LocalPosition() : Object().Position());
}
void VeyTweenPositionDriver::Set(const Values& values) {
  _isLocal ? Object().SetLocalPosition(VectorOf(values)) : Object().SetPosition(VectorOf(values));
}

// Angles are plain numbers here: from 350 to 10 the difference is -340, so the object turns back
// almost a full circle.
VeyTweenDriverBase::Values VeyTweenRotationDriver::Current() const {
  return ValuesOf(_isLocal ? Object().LocalEuler() : Object().Euler());
}
void VeyTweenRotationDriver::Set(const Values& values) {
  _isLocal ? Object().SetLocalEuler(VectorOf(values)) : Object().SetEuler(VectorOf(values));
}

VeyTweenDriverBase::Values VeyTweenScaleDriver::Current() const {
  return ValuesOf(Object().LocalScale());
}
void VeyTweenScaleDriver::Set(const Values& values) {
  Object().SetLocalScale(VectorOf(values));
}

// --- Entry points

VeyTweenDriverBase& VeyTweenDoScale(SceneObject& object, Vec3 target, float duration) {
  return Fresh<VeyTweenScaleDriver>(object).DoScale(target, duration);
}
VeyTweenDriverBase& VeyTweenDoColor(Image& image, engine::Colour target, float duration) {
  return Fresh<VeyTweenColorDriver>(image.Object()).DoColor(target, duration);
}
VeyTweenDriverBase& VeyTweenDoFade(Image& image, float targetFade, float duration) {
  return Fresh<VeyTweenColorDriver>(image.Object()).DoFade(targetFade, duration);
}
VeyTweenDriverBase& VeyTweenDoMove(SceneObject& object, Vec3 target, float duration) {
  return Fresh<VeyTweenPositionDriver>(object).DoMove(target, duration);
}
VeyTweenDriverBase& VeyTweenDoLocalMove(SceneObject& object, Vec3 target, float duration) {
  return Fresh<VeyTweenPositionDriver>(object).DoLocalMove(target, duration);
}
VeyTweenDriverBase& VeyTweenDoAnchorMove(SceneObject& element, Vec2 target, float duration) {
  return Fresh<VeyTweenAnchorPosDriver>(element).DoAnchorPos(target, duration);
}
// The other coordinate gets its present value as its target, so a move along y that is under way
// stops where it is. Moving both axes at once takes VeyTweenDoAnchorMove.
VeyTweenDriverBase& VeyTweenDoAnchorMoveX(SceneObject& element, float target, float duration) {
  return VeyTweenDoAnchorMove(element, {target, element.RectPosition().y}, duration);
}
VeyTweenDriverBase& VeyTweenDoAnchorMoveY(SceneObject& element, float target, float duration) {
  return VeyTweenDoAnchorMove(element, {element.RectPosition().x, target}, duration);
}
VeyTweenDriverBase& VeyTweenDoEuler(SceneObject& object, Vec3 target, float duration) {
  return Fresh<VeyTweenRotationDriver>(object).DoEuler(target, duration);
}
VeyTweenDriverBase& VeyTweenDoLocalEuler(SceneObject& object, Vec3 target, float duration) {
  return Fresh<VeyTweenRotationDriver>(object).DoLocalEuler(target, duration);
}
// The three axes share one driver, so calling this and then the one for Y leaves only the second
// turn running. The same holds for the local versions.
VeyTweenDriverBase& VeyTweenDoEulerX(SceneObject& object, float target, float duration) {
  return VeyTweenDoEuler(object, With(object.Euler(), &Vec3::x, target), duration);
}
VeyTweenDriverBase& VeyTweenDoEulerY(SceneObject& object, float target, float duration) {
  return VeyTweenDoEuler(object, With(object.Euler(), &Vec3::y, target), duration);
}
VeyTweenDriverBase& VeyTweenDoEulerZ(SceneObject& object, float target, float duration) {
  return VeyTweenDoEuler(object, With(object.Euler(), &Vec3::z, target), duration);
}
VeyTweenDriverBase& VeyTweenDoLocalEulerX(SceneObject& object, float target, float duration) {
  return VeyTweenDoLocalEuler(object, With(object.LocalEuler(), &Vec3::x, target), duration);
}
VeyTweenDriverBase& VeyTweenDoLocalEulerY(SceneObject& object, float target, float duration) {
  return VeyTweenDoLocalEuler(object, With(object.LocalEuler(), &Vec3::y, target), duration);
}
VeyTweenDriverBase& VeyTweenDoLocalEulerZ(SceneObject& object, float target, float duration) {
  return VeyTweenDoLocalEuler(object, With(object.LocalEuler(), &Vec3::z, target), duration);
}

}  // namespace Vey

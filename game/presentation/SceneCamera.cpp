/*
 * Describes a camera as a plain engine::Camera, built anew on each call, so one that was kept does
 * not follow later changes. The points and rays asked of a camera go through the virtual View, and
 * a PanelCamera differs in that alone. The tweens change the fields that SceneCamera::View reads.
 */
#include "game/presentation/SceneCamera.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Panels.h"

namespace GameModule {

using engine::Tracked;
using engine::Tween;
using engine::TweenValue;

engine::Camera SceneCamera::View() const {
  engine::Camera view;
  view.position = Object().Position();
  view.rotation = Object().Rotation();
  view.orthographic = orthographic;
  view.size = orthographicSize;
  view.fieldOfView = fieldOfView;
  view.nearPlane = nearClip;
  view.aspect = aspect;
  view.pixels = engine::Panels::ScreenPixels();
  return view;
}

engine::Camera PanelCamera::View() const {
  engine::Camera view;
  view.position = {};
  view.rotation = {};
  // Half the height, as for orthographicSize: a screen 1920 units high gives 960.
  view.size = engine::Panels::ScreenSize().y / 2;
  view.pixels = engine::Panels::ScreenPixels();
  return view;
}

namespace {

// Reads and writes one float field for a tween. The casts need the target to be a SceneCamera,
// which both functions below ensure by their parameter.
template <float SceneCamera::*field>
constexpr TweenValue kField{
    1, [](const Tracked& camera, float* value) { *value = static_cast<const SceneCamera&>(camera).*field; },
    [](Tracked& camera, const float* value) { static_cast<SceneCamera&>(camera).*field = *value; }};

}  // namespace

// A PanelCamera's view does not change by it, since that takes its size from the screen.
Tween SizeTo(SceneCamera* camera, float orthographicSize, float seconds) {
  return Tween::To(camera, kField<&SceneCamera::orthographicSize>, {orthographicSize}, seconds);
}

Tween FieldOfViewTo(SceneCamera* camera, float degrees, float seconds) {
  return Tween::To(camera, kField<&SceneCamera::fieldOfView>, {degrees}, seconds);
}

}  // namespace GameModule

// Tweens of places, turns, sizes and shakes of scene objects. Panel elements use the same, in their own units.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace engine {

Tween MoveTo(SceneObject* object, Vec3 position, float seconds);
Tween MoveLocalTo(SceneObject* object, Vec3 position, float seconds);
Tween MoveLocalYTo(SceneObject* object, float y, float seconds);
Tween ScaleTo(SceneObject* object, Vec3 scale, float seconds);
inline Tween ScaleTo(SceneObject* object, float scale, float seconds) {
  return ScaleTo(object, Vec3{scale, scale, scale}, seconds);
}
Tween ScaleXTo(SceneObject* object, float scale, float seconds);
Tween ScaleYTo(SceneObject* object, float scale, float seconds);

// Degrees, the shortest way round.
Tween TurnTo(SceneObject* object, Vec3 euler, float seconds);
// As far as the angles say, also several turns round.
Tween TurnLocalTo(SceneObject* object, Vec3 euler, float seconds, TweenTurn turn = TweenTurn::Shortest);
// The given degrees about the object's own axes, added to how it stands.
Tween TurnAboutOwnAxes(SceneObject* object, Vec3 degrees, float seconds);
// Turns to face a point; with onlyYaw about the vertical axis alone.
Tween LookAtTo(SceneObject* object, Vec3 point, float seconds, bool onlyYaw = false, Vec3 up = {0, 1, 0});

// Panel elements.
Tween MoveRectTo(SceneObject* element, Vec2 position, float seconds);
Tween MoveRectXTo(SceneObject* element, float x, float seconds);
Tween MoveRectYTo(SceneObject* element, float y, float seconds);

// To the target in arcs of the given height.
Tween JumpTo(SceneObject* object, Vec3 target, float height, int count, float seconds);
Tween ShakePosition(SceneObject* object, float seconds, Vec3 strength, int vibrations = 10, float randomness = 90,
                    bool fadeOut = true);
Tween PunchScale(SceneObject* object, Vec3 strength, float seconds = 0.7f, int vibrations = 1, float elasticity = 1);

}  // namespace engine

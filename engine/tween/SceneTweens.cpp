/*
 * Builds tweens that move, turn, scale and shake scene objects. The plain ones hand Tween::To a
 * property description, which reads the property into floats and writes floats back. Those with a
 * path of their own use Tween::Custom with two functions: one records the starting state, the
 * other computes the object's state for a given t from that record. Both share the record through
 * a shared_ptr, and the recording one has to run first. The object is held by bare pointer, so
 * these functions do not keep it alive.
 */
#include "engine/tween/SceneTweens.h"

#include "engine/base/Dice.h"

namespace engine {
namespace {

// The cast is unchecked, so the descriptions below may be used with a SceneObject only.
const SceneObject& Read(const Tracked& target) {
  return static_cast<const SceneObject&>(target);
}
SceneObject& Write(Tracked& target) {
  return static_cast<SceneObject&>(target);
}
void Put(Vec3 from, float* to) {
  to[0] = from.x, to[1] = from.y, to[2] = from.z;
}
Vec3 Get(const float* v) {
  return {v[0], v[1], v[2]};
}

// The leading number is how many floats the two functions read and write; it must agree with the
// values given to Tween::To.
constexpr TweenValue kPosition{3, [](const Tracked& t, float* v) { Put(Read(t).Position(), v); },
                               [](Tracked& t, const float* v) { Write(t).SetPosition(Get(v)); }};
constexpr TweenValue kLocalPosition{3, [](const Tracked& t, float* v) { Put(Read(t).LocalPosition(), v); },
                                    [](Tracked& t, const float* v) { Write(t).SetLocalPosition(Get(v)); }};
// Writing fetches the current x and z each time instead of remembering them, so something else may
// move the object along those axes while this runs.
constexpr TweenValue kLocalY{1, [](const Tracked& t, float* v) { *v = Read(t).LocalPosition().y; },
                             [](Tracked& t, const float* v) {
                               const Vec3 p = Write(t).LocalPosition();
                               Write(t).SetLocalPosition({p.x, *v, p.z});
                             }};
constexpr TweenValue kScale{3, [](const Tracked& t, float* v) { Put(Read(t).LocalScale(), v); },
                            [](Tracked& t, const float* v) { Write(t).SetLocalScale(Get(v)); }};
// Touches x alone, so it can run beside a tween of kScaleY on the same object.
constexpr TweenValue kScaleX{1, [](const Tracked& t, float* v) { *v = Read(t).LocalScale().x; },
                             [](Tracked& t, const float* v) {
                               const Vec3 s = Write(t).LocalScale();
                               Write(t).SetLocalScale({*v, s.y, s.z});
                             }};
constexpr TweenValue kScaleY{1, [](const Tracked& t, float* v) { *v = Read(t).LocalScale().y; },
                             [](Tracked& t, const float* v) {
                               const Vec3 s = Write(t).LocalScale();
                               Write(t).SetLocalScale({s.x, *v, s.z});
                             }};
constexpr TweenValue kEuler{3, [](const Tracked& t, float* v) { Put(Read(t).Euler(), v); },
                            [](Tracked& t, const float* v) { Write(t).SetEuler(Get(v)); }};
constexpr TweenValue kLocalEuler{3, [](const Tracked& t, float* v) { Put(Read(t).LocalEuler(), v); },
                                 [](Tracked& t, const float* v) { Write(t).SetLocalEuler(Get(v)); }};
constexpr TweenValue kRectPosition{2,
                                   [](const Tracked& t, float* v) {
                                     const Vec2 p = Read(t).RectPosition();
                                     v[0] = p.x, v[1] = p.y;
                                   },
                                   [](Tracked& t, const float* v) {
                                     Write(t).SetRectPosition({v[0], v[1]});
                                   }};
// As with the single scale axes, the other coordinate is read afresh at each write.
constexpr TweenValue kRectX{1, [](const Tracked& t, float* v) { *v = Read(t).RectPosition().x; },
                            [](Tracked& t, const float* v) {
                              Write(t).SetRectPosition({*v, Write(t).RectPosition().y});
                            }};
constexpr TweenValue kRectY{1, [](const Tracked& t, float* v) { *v = Read(t).RectPosition().y; },
                            [](Tracked& t, const float* v) {
                              Write(t).SetRectPosition({Write(t).RectPosition().x, *v});
                            }};

}  // namespace

Tween MoveTo(SceneObject* o, Vec3 p, float s) {
  return Tween::To(o, kPosition, {p.x, p.y, p.z}, s);
}
Tween MoveLocalTo(SceneObject* o, Vec3 p, float s) {
  return Tween::To(o, kLocalPosition, {p.x, p.y, p.z}, s);
}
Tween MoveLocalYTo(SceneObject* o, float y, float s) {
  return Tween::To(o, kLocalY, {y}, s);
}
Tween ScaleTo(SceneObject* o, Vec3 v, float s) {
  return Tween::To(o, kScale, {v.x, v.y, v.z}, s);
}
Tween ScaleXTo(SceneObject* o, float x, float s) {
  return Tween::To(o, kScaleX, {x}, s);
}
Tween ScaleYTo(SceneObject* o, float y, float s) {
  return Tween::To(o, kScaleY, {y}, s);
}
Tween MoveRectTo(SceneObject* o, Vec2 p, float s) {
  return Tween::To(o, kRectPosition, {p.x, p.y}, s);
}
Tween MoveRectXTo(SceneObject* o, float x, float s) {
  return Tween::To(o, kRectX, {x}, s);
}
Tween MoveRectYTo(SceneObject* o, float y, float s) {
  return Tween::To(o, kRectY, {y}, s);
}

Tween TurnTo(SceneObject* o, Vec3 euler, float s) {
  return Tween::To(o, kEuler, {euler.x, euler.y, euler.z}, s).SetTurn(TweenTurn::Shortest);
}

Tween TurnLocalTo(SceneObject* o, Vec3 euler, float s, TweenTurn turn) {
  return Tween::To(o, kLocalEuler, {euler.x, euler.y, euler.z}, s).SetTurn(turn);
}

// Each step is computed from the recorded start rather than from the previous step, so rounding
// errors do not add up. The angles are scaled before they become a rotation, which keeps whole
// turns: with 720 degrees, t = 0.25 stands at 180.
Tween TurnAboutOwnAxes(SceneObject* o, Vec3 degrees, float seconds) {
  const auto start = std::make_shared<Quat>();
  return Tween::Custom(
      o, seconds, [=](float t) { o->SetLocalRotation((*start * Quat::Euler(degrees * t)).Normalised()); },
      [=] { *start = o->LocalRotation(); });
}

// Both end rotations are fixed when the start is recorded; if the object moves afterwards, the aim
// is not corrected.
Tween LookAtTo(SceneObject* o, Vec3 point, float seconds, bool onlyYaw, Vec3 up) {
  struct Turn {
    Quat from, to;
  };
  const auto turn = std::make_shared<Turn>();
  return Tween::Custom(
      o, seconds, [=](float t) { o->SetRotation(Slerp(turn->from, turn->to, t)); },
      [=] {
        Vec3 way = point - o->Position();
        // Dropping the height difference leaves only the level direction, so the object does not
        // tilt towards a higher or lower point.
        if (onlyYaw) way.y = 0;
        turn->from = o->Rotation();
        // With the point closer than about 0.00001 there is no direction to look in, and the
        // object keeps its rotation. With onlyYaw this also happens for a point straight above or
        // below.
        turn->to = way.SquaredLength() > 1e-10f ? Quat::Look(way, up) : turn->from;
      });
}

Tween JumpTo(SceneObject* o, Vec3 target, float height, int count, float seconds) {
  const auto start = std::make_shared<Vec3>();
  return Tween::Custom(
      o, seconds,
      [=](float t) {
        // The fraction within the current hop. With count 2, t = 0.25 gives 0.5, the top of the
        // first hop, and t = 0.5 gives 0, the landing between the two. A count below 1 is taken as
        // one hop.
        const float hop = std::fmod(t * static_cast<float>(std::max(count, 1)), 1.f);
        Vec3 place = Lerp(*start, target, t);
        // 4 * hop * (1 - hop) is a parabola that reaches 1 at the middle, so height is the true
        // peak. An easing that overshoots passes t = 1, where another hop would otherwise begin.
        if (t < 1) place.y += height * 4 * hop * (1 - hop);
        o->SetPosition(place);
      },
      [=] { *start = o->Position(); });
}

// Moves in straight stretches between offsets drawn when the start is recorded. The first and last
// offsets are zero, so the object leaves from and returns to its starting place.
Tween ShakePosition(SceneObject* o, float seconds, Vec3 strength, int vibrations, float randomness, bool fadeOut) {
  struct Shake {
    Vec3 start;
    std::vector<Vec3> offsets;
  };
  const auto shake = std::make_shared<Shake>();
  // Vibrations are per second: 10 over 0.5 seconds make 5 stretches with 6 offsets. At least two
  // are needed for one offset that is not zero.
  const int count = std::max(2, static_cast<int>(static_cast<float>(vibrations) * seconds));
  return Tween::Custom(
             o, seconds,
             [=](float t) {
               const float at = t * static_cast<float>(count);
               // At t = 1 the index would be count, and i + 1 would lie behind the last offset.
               // Held at count - 1, the blend reaches that last offset in full.
               const int i = std::min(static_cast<int>(at), count - 1);
               o->SetLocalPosition(shake->start +
                                   Lerp(shake->offsets[i], shake->offsets[i + 1], at - static_cast<float>(i)));
             },
             [=] {
               shake->start = o->LocalPosition();
               // Only seen, so it does not touch the dice of the rules.
               static Dice dice(1);
               float angle = dice.Range(0.f, 360.f);
               // Starts the list anew with one zero offset, so a repeated recording does not
               // append to old ones.
               shake->offsets.assign(1, {});
               for (int i = 1; i < count; ++i) {
                 // With 5 stretches the four inner offsets are scaled by 0.8, 0.6, 0.4 and 0.2.
                 const float fade = fadeOut ? 1 - static_cast<float>(i) / static_cast<float>(count) : 1;
                 // Half a turn throws each offset to roughly the opposite side of the one before;
                 // randomness is the largest deviation from that, in degrees.
                 angle += 180 + dice.Range(-randomness, randomness);
                 const Vec3 way{std::cos(angle * kDegrees), std::sin(angle * kDegrees), std::cos(angle * kDegrees)};
                 shake->offsets.push_back(way * strength * fade);
               }
               shake->offsets.push_back({});
             })
      .SetEase(Ease::Linear);
}

// Swings the scale around its starting value with a sine that dies away evenly. Vibrations are per
// second: 10 over 0.5 seconds make 5 swings, the first peaking near t = 0.05 at 0.95 of the
// strength.
Tween PunchScale(SceneObject* o, Vec3 strength, float seconds, int vibrations, float elasticity) {
  const auto start = std::make_shared<Vec3>();
  const float swings = std::max(1.f, static_cast<float>(vibrations) * seconds);
  return Tween::Custom(
             o, seconds,
             [=](float t) {
               float swing = std::sin(t * kPi * 2 * swings) * (1 - t);
               // Scales only the swings against the strength: at elasticity 0 the object never
               // goes below its starting scale when the strength is positive.
               if (swing < 0) swing *= elasticity;
               // Ends on the exact starting scale, free of rounding left over from the sine.
               o->SetLocalScale(t >= 1 ? *start : *start + strength * swing);
             },
             [=] { *start = o->LocalScale(); })
      .SetEase(Ease::Linear);
}

}  // namespace engine

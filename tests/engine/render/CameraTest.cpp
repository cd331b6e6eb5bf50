/*
 * Checks the camera against numbers worked out by hand: a point goes from the world to screen
 * pixels with its depth, and back again through ScreenToWorld or along a ray that meets the
 * ground. The blending test steps one CameraBlend through several updates. The blend remembers its
 * progress between calls, so later expectations rest on the updates before them.
 */
#include "engine/render/Camera.h"

namespace engine {
namespace {

void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
  EXPECT_NEAR(a.x, b.x, tolerance);
  EXPECT_NEAR(a.y, b.y, tolerance);
  EXPECT_NEAR(a.z, b.z, tolerance);
}

TEST(Camera, LooksDownOnTheBoard) {
  Camera camera;
  camera.position = {2, 30, -5};
  // The middle of the view meets the ground 30 / tan 60 in front of the camera.
  const Vec3 middle{2, 0, -5 + 17.3205f};
  // The third number is the depth along the view, 30 / sin 60 = 34.641.
  ExpectNear(camera.WorldToScreen(middle), {540, 1110, 34.641f}, 1e-2f);
  // One unit is 2220 / 26 pixels across, less by sin 60 into the depth and by cos 60 upwards.
  const float unit = 2220 / 26.f;
  ExpectNear(camera.WorldToScreen(middle + Vec3{1, 0, 0}) - camera.WorldToScreen(middle), {unit, 0, 0}, 1e-2f);
  ExpectNear(camera.WorldToScreen(middle + Vec3{0, 0, 1}) - camera.WorldToScreen(middle), {0, unit * 0.8660f, 0.5f},
             1e-2f);
  ExpectNear(camera.WorldToScreen(middle + Vec3{0, 1, 0}) - camera.WorldToScreen(middle), {0, unit * 0.5f, -0.866f},
             1e-2f);
  const Projection project(camera);
  EXPECT_NEAR(project(middle + Vec3{3, 2, 1}).y, camera.WorldToScreen(middle + Vec3{3, 2, 1}).y, 1e-2f);
}

TEST(Camera, FindsItsWayBack) {
  for (const bool orthographic : {true, false}) {
    Camera camera;
    camera.orthographic = orthographic;
    camera.nearPlane = orthographic ? -40 : 0.3f;
    camera.rotation = Quat::Euler({50, 20, 0});
    const Vec3 point{3, 0, 7};
    const Vec3 screen = camera.WorldToScreen(point);
    ExpectNear(camera.ScreenToWorld(screen), point);
    Vec3 met;
    ASSERT_TRUE(MeetPlane(camera.ScreenRay({screen.x, screen.y}), 0, met));
    ExpectNear(met, point, 2e-3f);
  }
  Vec3 met;
  // A level ray at height 5 runs parallel to the ground and has no meeting point.
  EXPECT_FALSE(MeetPlane({{0, 5, 0}, {1, 0, 0}}, 0, met));
}

TEST(CameraBlend, FollowsTheHighestPriority) {
  VirtualCamera low{{0, 0, 0}, {}, 10}, high{{10, 0, 0}, {}, 20};
  Camera camera;
  CameraBlend blend;
  blend.blendTime = 1;
  const std::vector<const VirtualCamera*> all{&low, &high};
  blend.Update(all, 0.1f, camera);
  ExpectNear(camera.position, {0, 0, 0});
  EXPECT_EQ(camera.size, 10);
  high.priority = 20;
  // The update that notices the switch counts no time, so the 0.5 after it is half of blendTime
  // and x is halfway from 0 to 10.
  blend.Update(all, 0.1f, camera);
  blend.Update(all, 0.5f, camera);
  ExpectNear(camera.position, {5, 0, 0});
  // Back from the middle, without a jump.
  high.enabled = false;
  blend.Update(all, 0.1f, camera);
  ExpectNear(camera.position, {5, 0, 0});
  // An update longer than blendTime ends on the target, not beyond it.
  blend.Update(all, 2, camera);
  ExpectNear(camera.position, {0, 0, 0});
}

}  // namespace
}  // namespace engine

/*
 * Fills the screen behind the world with a picture or a gradient, mixed with the fog colour by one
 * distance for all of it, and leaves the list's transform as it was.
 */
#include "engine/render/Surroundings.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace engine {

void Surroundings::Draw(DrawList& list, const Camera& camera) const {
  // The ground in the middle of the view stands for the whole background.
  Vec3 middle;
  const Ray ray{camera.position, camera.Forward()};
  const float distance = MeetPlane(ray, 0, middle) ? Distance(middle, camera.position) : camera.farPlane;
  // The share of the colour that gets through: density 0.01 at distance 50 gives exp(-0.25), about
  // 0.78.
  const float thin = fog ? std::exp(-(fogDensity * distance) * (fogDensity * distance)) : 1;

  const Transform2 before = list.CurrentTransform();
  list.SetTransform({});
  const Rect all{0, 0, camera.pixels.x, camera.pixels.y};
  if (sky && skyPicture && thin > 0) {
    // The larger ratio covers the screen: 1000 by 1000 on 1080 by 2220 is scaled by 2.22 and hangs
    // over by 570 on both sides.
    const float scale = std::max(all.width / skyPicture.width, all.height / skyPicture.height);
    const Vec2 size = Vec2{skyPicture.width, skyPicture.height} * scale;
    list.Draw(skyPicture, {(all.width - size.x) / 2, (all.height - size.y) / 2, size.x, size.y}, {.solid = true});
    list.Fill(all, fogColour.WithAlpha(1 - thin));
  } else {
    const auto seen = [&](Colour colour) { return Lerp(fogColour, colour, thin).WithAlpha(1); };
    list.FillGradient(all, seen(sky ? skyBottom : background), seen(sky ? skyTop : background));
  }
  list.SetTransform(before);
}

}  // namespace engine

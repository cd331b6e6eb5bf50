/*
 * Keeps the surroundings and the still quads painted on a canvas: each frame is recorded in now_,
 * compared with what the canvas shows and with the last frame, and then mended, copied or drawn
 * directly.
 */
#include "engine/render/StillGround.h"

#include <cmath>

#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/Surroundings.h"
#include "engine/render/Texture.h"

namespace engine {

void StillGround::Draw(DrawList& list, const Camera& camera, const Surroundings& surroundings,
                       const std::shared_ptr<Texture>& texture, std::span<const DrawList::Quad> quads) {
  const auto tell = [&](DrawList& to) {
    surroundings.Draw(to, camera);
    to.Quads(texture, quads);
  };
  now_.Clear();
  tell(now_);
  const int width = int(std::lround(camera.pixels.x)), height = int(std::lround(camera.pixels.y));
  // The generation is compared first: paintedBy_ starts at ~0u, so canvas_ is not touched while it
  // is still null.
  if (paintedBy_ != Graphics::Generation() || canvas_->Width() != width || canvas_->Height() != height) {
    canvas_ = Texture::Canvas(width, height);
    paintedBy_ = Graphics::Generation();
    painted_.Clear();
  }
  const auto changed = now_.ChangesFrom(painted_);
  const bool rests = now_.ShowsTheSameAs(before_);
  // before_ now holds this frame for the next comparison; now_ is cleared before it is used again.
  std::swap(now_, before_);
  // While the view moves, a picture would serve for one frame only.
  if (!changed && !rests) return tell(list);
  if (!changed || changed->width > 0) {
    DrawList& canvas = list.Into(canvas_);
    // Without an area the whole canvas is painted; a width of 0 has already skipped the painting.
    if (changed) canvas.PushClip({changed->x - 1, changed->y - 1, changed->width + 2, changed->height + 2});
    tell(canvas);
    painted_.Clear();
    tell(painted_);
  }
  const Vec2 size{float(width), float(height)};
  const Transform2 before = list.CurrentTransform();
  list.SetTransform({});
  list.Draw({canvas_, 0, 0, size.x, size.y}, {0, 0, size.x, size.y}, {.solid = true});
  list.SetTransform(before);
}

}  // namespace engine

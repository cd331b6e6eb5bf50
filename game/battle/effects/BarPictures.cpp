/*
 * Paints health bars and progress rings into one shared texture page and hands out sprites that
 * point at their rectangles. Both ways in round the wanted shape to whole steps and pack these
 * into a key; a known key returns its sprite, a new one is painted on a float canvas, converted
 * and copied to a free place on the page. When the page is full or the graphics generation
 * changes, all pictures are forgotten and painting begins again. A returned reference therefore
 * lasts only until that happens.
 */
#include "game/battle/effects/BarPictures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Vec.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace GameModule {

using engine::Colour;

namespace {

constexpr int kPageWidth = 1024, kPageHeight = 2048;

// Keys of bars are shorter.
constexpr std::uint64_t kRing = std::uint64_t(1) << 63;

const Colour kTheirs = Colour::Rgb(0xff1415);

// Premultiplied, rows from the top.
struct Canvas {
  int width, height;
  std::vector<Colour>& pixels;

  // As wide as this and twice as high as `half`, round a point at its middle height.
  void AddPill(int from, int width, int half, int corner, Colour colour) {
    // `flat` is half the straight stretch between the round ends, `upright` the same for the
    // height.
    const float middle = static_cast<float>(from) + static_cast<float>(width) / 2,
                flat = float(width) / 2 - float(corner), upright = float(half - corner);
    for (int y = 0; y < height; ++y) {
      const float off = std::abs(float(y) + 0.5f - float(height) / 2), up = std::max(0.f, off - upright - 1);
      for (int x = std::max(from, 0); x < std::min(from + width, this->width); ++x) {
        const float across = std::max(0.f, std::abs(float(x) + 0.5f - middle) - flat - 1);
        // One pixel of softness at the edge: with `half` and `corner` both 10, a row 9.5 from the
        // middle gives 10 - 0.5 - 8.5 = 1, the next one, at 10.5, gives 0.
        const float round = engine::Clamp01(float(corner) - 0.5f - std::hypot(across, up));
        const float cover = corner > 1 ? round : float(off < float(half));
        Colour& pixel = pixels[std::size_t(y * this->width + x)];
        // The pill counts as opaque, whatever the colour's own alpha: it hides what lies below by
        // `cover`. On a clear pixel this leaves colour times cover, which keeps the canvas
        // premultiplied.
        pixel = {pixel.r + (colour.r - pixel.r) * cover, pixel.g + (colour.g - pixel.g) * cover,
                 pixel.b + (colour.b - pixel.b) * cover, pixel.a + (1 - pixel.a) * cover};
      }
    }
  }
};

}  // namespace

void BarPictures::StartOver() {
  pictures_.clear();
  // Bars of this frame may still lie on the old page; the one before it is forgotten by now. A new one would take the
  // driver longer than all else in a frame.
  std::swap(page_, before_);
  // The older page is used again unless somebody outside still holds it. Its old pixels stay; Keep
  // overwrites them picture by picture, margins included.
  if (!page_ || page_.use_count() > 1) page_ = engine::Texture::Canvas(kPageWidth, kPageHeight);
  room_ = {kPageWidth, kPageHeight};
  paintedBy_ = engine::Graphics::Generation();
}

// Must run before a lookup, or a picture from an earlier graphics generation could be returned.
void BarPictures::Begin() {
  if (!page_ || paintedBy_ != engine::Graphics::Generation()) StartOver();
}

const engine::Sprite& BarPictures::Of(const Bar& bar, const FloatingTextConfig& style) {
  Begin();
  const auto whole = [](float pixels) { return static_cast<int>(std::lround(pixels)); };
  // 0 for square ends, 1 for half circles: a corner radius of 5 on a background 20 high gives 0.5.
  const float round = std::clamp(2 * style.cornerRadius / style.backgroundSize.y, 0.f, 1.f);
  const int aside = whole(float(bar.width) * style.progressPaddingX), room = std::max(1, bar.width - 2 * aside),
            half = std::max(1, whole(float(bar.radius) * (1 - 2 * style.progressPaddingY)));
  const auto corner = [&](int radius) { return whole(float(radius) * round); };
  // Up to a hundredth counts as empty; anything above shows at least one pixel.
  const auto pixels = [&](float part) { return part > 0.01f ? std::max(1, whole(part * float(room))) : 0; };
  // Round ends need their room, however little there is left.
  const auto length = [&](int part) { return part > 0 ? std::clamp(part, std::min(2 * corner(half), room), room) : 0; };
  const int left = pixels(bar.progress), lost = style.enableGhostHp ? pixels(bar.ghost) : 0;
  // The ghost is compared before the lengths are widened, and is left out unless it would reach
  // beyond what is left.
  const int progress = length(left), ghost = lost > left ? length(lost) : 0;
  // The key holds rounded pixels, so changes too small to see find the same picture: with a room
  // of 96, 0.5 and 0.503 both give 48. Five sizes of 12 bits put the side at bit 60, clear of the
  // ring's bit 63.
  std::uint64_t key = bar.isEnemy;
  for (const int part : {bar.width, bar.radius, bar.rim, progress, ghost})
    key = key << 12 | std::uint64_t(part & 0xfff);
  if (const auto known = pictures_.find(key); known != pictures_.end()) return known->second;

  const int width = bar.width + 2 * bar.rim, height = 2 * (bar.radius + bar.rim);
  canvas_.assign(std::size_t(width * height), Colour{0, 0, 0, 0});
  Canvas canvas{width, height, canvas_};
  // The outer corner grows by the rim, so that the rim stays equally wide round the bend; square
  // bars stay square.
  canvas.AddPill(0, width, bar.radius + bar.rim, corner(bar.radius) + (round > 0 ? bar.rim : 0), style.outlineColor);
  canvas.AddPill(bar.rim, bar.width, bar.radius, corner(bar.radius), style.defaultBackgroundColor);
  const auto fill = [&](int part, Colour colour) {
    const int from = bar.rim + aside + (style.progressFromLeft ? 0 : room - part);
    if (part) canvas.AddPill(from, part, half, corner(half), colour);
  };
  // The ghost goes first, since both fills start at the same end and the progress must cover it.
  fill(ghost, style.ghostColor);
  fill(progress, bar.isEnemy ? kTheirs : style.defaultProgressColor);
  return Keep(key, width, height);
}

const engine::Sprite& BarPictures::Of(const Ring& ring) {
  Begin();
  // The least change that can be seen.
  const int steps = std::max(1, static_cast<int>(2 * std::numbers::pi_v<float> * ring.radius)),
            done = static_cast<int>(std::lround(engine::Clamp01(ring.progress) * float(steps)));
  const std::uint64_t key = kRing | std::uint64_t(std::lround(ring.radius * 8)) << 32 |
                            std::uint64_t(std::lround(ring.width * 8)) << 16 | std::uint64_t(done);
  if (const auto known = pictures_.find(key); known != pictures_.end()) return known->second;

  const int half = static_cast<int>(std::ceil(ring.radius + ring.width / 2 + ring.rim)) + 1, side = 2 * half;
  // No clearing needed, as the loops write each pixel.
  canvas_.resize(std::size_t(side * side));
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      const float right = float(x - half) + 0.5f, up = float(half - y) - 0.5f, far = std::hypot(right, up),
                  off = std::abs(far - ring.radius);
      const float cover = engine::Clamp01(ring.width / 2 + ring.rim - off + 0.5f);
      // 0 at the top, growing to the left: a pixel straight left gives a quarter, one straight
      // right gives -0.25 and so 0.75.
      float turned = std::atan2(-right, up) / (2 * std::numbers::pi_v<float>);
      if (turned < 0) turned += 1;
      // Half a pixel soft along the band as well, but for its start.
      const float along = done == steps ? 1 : engine::Clamp01(float(done) - turned * float(steps) + 0.5f);
      // Without the test for 0 the soft edge would already tint the start of an empty ring. A full
      // one likewise skips the softness above, which would leave a seam at the top.
      const float fill = done == 0 ? 0 : along * engine::Clamp01(ring.width / 2 - off + 0.5f);
      const Colour colour = engine::Lerp(ring.back, ring.front, fill);
      canvas_[std::size_t(y * side + x)] = {colour.r * cover, colour.g * cover, colour.b * cover, cover};
    }
  }
  return Keep(key, side, side);
}

const engine::Sprite& BarPictures::Keep(std::uint64_t key, int width, int height) {
  int x = 0, y = 0;
  // With a clear pixel all round.
  const int across = width + 2, down = height + 2;
  // A full page drops all pictures, but not the canvas, so the one just painted can still be
  // placed on the emptied page.
  if (!room_.Place(across, down, x, y)) {
    StartOver();
    room_.Place(across, down, x, y);
  }
  pixels_.assign(std::size_t(across * down), 0);
  for (int row = 0; row < height; ++row) {
    std::transform(canvas_.begin() + row * width, canvas_.begin() + (row + 1) * width,
                   pixels_.begin() + (row + 1) * across + 1, [](const Colour& c) {
                     // Rounded to the nearest of 0 to 255 and packed with alpha in the highest
                     // byte, then red, green and blue.
                     const auto part = [](float value) { return std::uint32_t(value * 255 + 0.5f); };
                     return part(c.a) << 24 | part(c.r) << 16 | part(c.g) << 8 | part(c.b);
                   });
  }
  page_->Write(x, y, across, down, pixels_);
  engine::Sprite picture;
  picture.texture = page_;
  // The sprite leaves out the clear margin.
  picture.x = float(x + 1);
  picture.y = float(y + 1);
  picture.width = float(width);
  picture.height = float(height);
  return pictures_.emplace(key, picture).first->second;
}

}  // namespace GameModule

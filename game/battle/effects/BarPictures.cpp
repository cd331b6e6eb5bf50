#include "game/battle/effects/BarPictures.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Vec.h"
#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace GameModule {

using engine::Colour;

namespace {

constexpr int kPageWidth = 1024, kPageHeight = 2048;

const Colour kBack = Colour::Rgb(0x2b1d3f), kEmpty = Colour::Rgb(0x4b4c80), kGhost = Colour::Rgb(0xffd966),
             kMine = Colour::Rgb(0x46e200), kTheirs = Colour::Rgb(0xff1415);

// Premultiplied, rows from the top.
struct Canvas {
  int width, height;
  std::vector<Colour>& pixels;

  // As wide as this, with round ends of this radius, from a point at its middle height.
  void AddPill(int from, int width, int radius, Colour colour) {
    const float middle = static_cast<float>(from) + static_cast<float>(width) / 2,
                flat = float(width) / 2 - float(radius);
    for (int y = 0; y < height; ++y) {
      const float up = std::max(0.f, std::abs(float(y) + 0.5f - float(height) / 2) - 1);
      for (int x = std::max(from, 0); x < std::min(from + width, this->width); ++x) {
        const float across = std::max(0.f, std::abs(float(x) + 0.5f - middle) - flat - 1);
        const float cover = engine::Clamp01(float(radius) - 0.5f - std::hypot(across, up));
        Colour& pixel = pixels[std::size_t(y * this->width + x)];
        pixel = {pixel.r + (colour.r - pixel.r) * cover, pixel.g + (colour.g - pixel.g) * cover,
                 pixel.b + (colour.b - pixel.b) * cover, pixel.a + (1 - pixel.a) * cover};
      }
    }
  }
};

}  // namespace

void BarPictures::StartOver() {
  // Bars of this frame may still lie on the old page, which goes with the last of them.
  page_ = engine::Texture::Canvas(kPageWidth, kPageHeight);
  room_ = {kPageWidth, kPageHeight};
  paintedBy_ = engine::Graphics::Generation();
  pictures_.clear();
}

const engine::Sprite& BarPictures::Of(const Bar& bar) {
  if (!page_ || paintedBy_ != engine::Graphics::Generation()) StartOver();
  // Round ends need their room, however little there is left.
  const auto length = [&](int part) { return part > 0 ? std::clamp(part, 2 * bar.radius, bar.width) : 0; };
  const int progress = length(bar.progress), ghost = bar.ghost > bar.progress ? length(bar.ghost) : 0;
  std::uint64_t key = bar.isEnemy;
  for (const int part : {bar.width, bar.radius, bar.rim, progress, ghost})
    key = key << 12 | std::uint64_t(part & 0xfff);
  if (const auto known = pictures_.find(key); known != pictures_.end()) return known->second;

  const int width = bar.width + 2 * bar.rim, height = 2 * (bar.radius + bar.rim);
  int x = 0, y = 0;
  // With a clear pixel all round.
  if (!room_.Place(width + 2, height + 2, x, y)) {
    StartOver();
    room_.Place(width + 2, height + 2, x, y);
  }
  canvas_.assign(std::size_t(width * height), Colour{0, 0, 0, 0});
  Canvas canvas{width, height, canvas_};
  canvas.AddPill(0, width, bar.radius + bar.rim, kBack);
  canvas.AddPill(bar.rim, bar.width, bar.radius, kEmpty);
  if (ghost) canvas.AddPill(bar.rim, ghost, bar.radius, kGhost);
  if (progress) canvas.AddPill(bar.rim, progress, bar.radius, bar.isEnemy ? kTheirs : kMine);
  pixels_.resize(canvas_.size());
  std::ranges::transform(canvas_, pixels_.begin(), [](const Colour& c) {
    const auto part = [](float value) { return std::uint32_t(value * 255 + 0.5f); };
    return part(c.a) << 24 | part(c.r) << 16 | part(c.g) << 8 | part(c.b);
  });
  page_->Write(x + 1, y + 1, width, height, pixels_);
  engine::Sprite picture;
  picture.texture = page_;
  picture.x = float(x + 1);
  picture.y = float(y + 1);
  picture.width = float(width);
  picture.height = float(height);
  return pictures_.emplace(key, picture).first->second;
}

}  // namespace GameModule

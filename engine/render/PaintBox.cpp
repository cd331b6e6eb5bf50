/*
 * Packs small white pictures into shared texture pages and hands out sprites that point at them.
 * White and Disc paint their picture on first use through Add and keep the sprite for later calls.
 * Clear drops pages and kept sprites together and raises the generation, by which other holders
 * learn that theirs are stale.
 */
#include "engine/render/PaintBox.h"

#include "engine/render/Graphics.h"
#include "engine/render/Texture.h"

namespace engine {

PaintBox& PaintBox::Shared() {
  static PaintBox box;
  if (box.paintedBy_ != Graphics::Generation()) {
    box.paintedBy_ = Graphics::Generation();
    box.Clear();
  }
  return box;
}

Sprite PaintBox::Add(int width, int height, const std::uint8_t* alpha) {
  Sprite sprite;
  // One clear pixel all round, so that nothing bleeds into its neighbour.
  const int outerWidth = width + 2, outerHeight = height + 2;
  if (outerWidth > kWidth || outerHeight > kHeight) return sprite;
  int x = 0, y = 0;
  // Only the newest page is tried; gaps in older ones stay unused. On a fresh page the second
  // Place succeeds, as the size was checked above.
  if (pages_.empty() || !pages_.back().room.Place(outerWidth, outerHeight, x, y)) {
    pages_.push_back({Texture::Canvas(kWidth, kHeight)});
    pages_.back().room.Place(outerWidth, outerHeight, x, y);
  }
  std::vector<std::uint32_t> pixels(std::size_t(width) * height);
  // The alpha is repeated in all four bytes, which is white with premultiplied alpha: 128 becomes
  // 0x80808080.
  for (std::size_t i = 0; i < pixels.size(); ++i) pixels[i] = alpha[i] * 0x01010101u;
  sprite.texture = pages_.back().texture;
  sprite.texture->Write(x + 1, y + 1, width, height, pixels);
  sprite.x = float(x + 1);
  sprite.y = float(y + 1);
  sprite.width = float(width);
  sprite.height = float(height);
  sprite.white = true;
  return sprite;
}

const Sprite& PaintBox::White() {
  if (!white_) {
    const std::vector<std::uint8_t> full(16, 255);
    white_ = Add(4, 4, full.data());
    // Its middle, far from the clear edge.
    white_.x += 1;
    white_.y += 1;
    white_.width = white_.height = 2;
  }
  return white_;
}

const Sprite& PaintBox::Disc(int radius, int rim, int blur) {
  // Twenty bits each for rim and blur, so keys stay distinct while both are below 2^20.
  const std::uint64_t key = std::uint64_t(radius) << 40 | std::uint64_t(rim) << 20 | std::uint64_t(blur);
  // The map doesn't move its elements when it grows, so the returned reference outlives later
  // calls of Disc, but not Clear.
  auto& sprite = discs_[key];
  if (sprite) return sprite;
  // Two middle rows and columns stretch.
  const int reach = radius + blur, size = 2 * reach + 2;
  std::vector<std::uint8_t> alpha(std::size_t(size) * size);
  const auto edge = [blur](float inside) {
    if (!blur) return Clamp01(inside + 0.5f);
    // The ramp runs from `blur` pixels outside the edge to `blur` pixels inside and is half on the
    // edge itself. With a blur of 4, 2 pixels inside gives t = 0.75 and an alpha of about 0.84.
    const float t = Clamp01(inside / (2.f * float(blur)) + 0.5f);
    return t * t * (3 - 2 * t);
  };
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      const float dx = std::max(0.f, std::abs(float(x) + 0.5f - float(reach + 1)) - 1);
      const float dy = std::max(0.f, std::abs(float(y) + 0.5f - float(reach + 1)) - 1);
      // The middle pixels stand for the straight edges, half a pixel inside.
      const float away = radius ? std::hypot(dx, dy) : std::max(dx, dy);
      float a = edge(float(radius) - away);
      // A ring is the disc less a smaller one: radius 8 and rim 2 take away a disc of radius 6.
      if (rim) a *= 1 - edge(float(radius - rim) - away);
      alpha[std::size_t(y) * size + x] = std::uint8_t(std::lround(a * 255));
    }
  }
  sprite = Add(size, size, alpha.data());
  sprite.left = sprite.right = sprite.top = sprite.bottom = float(reach);
  return sprite;
}

void PaintBox::Tidy() {
  if (pages_.size() > kPages) Clear();
}

void PaintBox::Clear() {
  // Texts that are out of sight keep their letters until they are next drawn.
  for (Page& page : pages_) page.texture->Retire();
  pages_.clear();
  discs_.clear();
  white_ = {};
  ++generation_;
}

}  // namespace engine

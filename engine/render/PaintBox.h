#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/render/Shelves.h"
#include "engine/render/Sprite.h"

namespace engine {

// What is painted while the game runs: letters, rounded corners, soft shadows. All of it lies on one page, so that
// panels and their texts are drawn together. Everything is white with alpha and takes its colour from the tint.
class PaintBox {
 public:
  static PaintBox& Shared();

  // Alpha from 0 to 255, rows from the top. The sprite's texture is absent when the picture is larger than a page.
  Sprite Add(int width, int height, const std::uint8_t* alpha);

  // One white pixel, for plain areas.
  const Sprite& White();
  // A disc of this radius in pixels, made to be stretched as a frame; `rim` above 0 leaves only a ring of that width,
  // `blur` softens its edge outwards and inwards.
  const Sprite& Disc(int radius, int rim = 0, int blur = 0);

  // Rises when everything painted was thrown away; sprites of an older generation must be added again. That happens in
  // Tidy, which ends each frame, when there is too much of it, and when a new driver has lost it.
  std::uint32_t Generation() const { return generation_; }
  void Tidy();

 private:
  static constexpr int kWidth = 2048, kHeight = 1024;
  // One screen fills a part of a page.
  static constexpr std::size_t kPages = 3;
  struct Page {
    std::shared_ptr<Texture> texture;
    Shelves room{kWidth, kHeight};
  };

  void Clear();

  std::vector<Page> pages_;
  std::unordered_map<std::uint64_t, Sprite> discs_;
  Sprite white_;
  std::uint32_t generation_ = 1;
  unsigned paintedBy_ = 0;
};

}  // namespace engine

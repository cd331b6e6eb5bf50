#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/render/Picture.h"

namespace engine {

// A picture that can be drawn. It reaches the graphics driver when it is first drawn, so textures can be made, and
// sprites measured, without any graphics. Its pixels are premultiplied by their alpha.
class Texture {
 public:
  // Smaller copies, each half the size of the one before, keep shrunk sprites from flickering.
  static constexpr int kLevels = 4;

  explicit Texture(const Picture& picture, bool levels = false);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // Read from the PNG file when it is drawn, and again when Graphics has let it go meanwhile; an unreadable file is
  // logged once and draws nothing. The pixels do not stay in memory.
  static std::shared_ptr<Texture> FromFile(std::string path, bool levels = true);

  // Clear at first; it is painted by drawing (DrawList::Into) or by Write. A new Graphics object finds it clear again.
  static std::shared_ptr<Texture> Canvas(int width, int height);

  // In pixels. Reads the file when it has not been read before.
  int Width();
  int Height();

  // For canvases: premultiplied pixels, blue in the lowest byte, rows from the top; the part must lie inside.
  void Write(int x, int y, int width, int height, std::span<const std::uint32_t> pixels);
  // For canvases that are done with: frees the driver's memory, whoever still holds the texture.
  void Retire();
  // Whether it was written to since it was last drawn.
  bool Changed() const { return !written_.empty(); }

 private:
  friend class Graphics;
  friend class ShownTiles;

  struct Part {
    int x, y, width, height;
    std::size_t firstPixel;
  };

  Texture() = default;
  // Brings the pixels back, where there are any.
  bool Load();

  std::string path_;
  int width_ = 0, height_ = 0;
  bool levels_ = false, failed_ = false, canvas_ = false;
  std::vector<std::uint32_t> pixels_;
  // Until it is drawn; the pixels of all parts one after the other.
  std::vector<Part> written_;
  std::vector<std::uint32_t> writtenPixels_;
  // Names in the driver, valid for one Graphics object only. Smaller copies are made when they are first needed.
  std::array<unsigned, kLevels> names_{};
  unsigned graphics_ = 0;
  // The frame in which it was last drawn.
  unsigned drawn_ = 0;
};

}  // namespace engine

#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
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

  // An empty, transparent texture to be filled with Write. It keeps its pixels.
  Texture(int width, int height, bool levels = false);
  explicit Texture(const Picture& picture, bool levels = false);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // Read from the PNG file when first drawn; an unreadable file is logged once and draws nothing. The pixels do not
  // stay in memory.
  static std::shared_ptr<Texture> FromFile(std::string path, bool levels = true);

  // A texture that is painted by drawing (DrawList::Into). A new Graphics object finds it clear again.
  static std::shared_ptr<Texture> Canvas(int width, int height);

  // Reads the file now instead of at the first drawing. On any thread.
  void Preload() { Load(); }

  // In pixels. Reads the file when it has not been read before.
  int Width();
  int Height();

  // Premultiplied pixels, blue in the lowest byte, rows from the top; the part must lie inside.
  void Write(int x, int y, int width, int height, const std::uint32_t* pixels);
  // Whether it was written to since it was last drawn.
  bool Changed() const { return dirtyFrom_ < dirtyTo_; }

 private:
  friend class Graphics;

  bool Load();

  std::mutex loading_;
  std::string path_;
  int width_ = 0, height_ = 0;
  bool levels_ = false, failed_ = false, canvas_ = false;
  std::vector<std::uint32_t> pixels_;
  // The rows changed since the last upload.
  int dirtyFrom_ = 0, dirtyTo_ = 0;
  // Names in the driver, valid for one Graphics object only. Smaller copies are made when they are first needed.
  std::array<unsigned, kLevels> names_{};
  unsigned graphics_ = 0;
};

// Blue in the lowest byte, premultiplied.
std::uint32_t Premultiplied(std::uint32_t straightRgba);

}  // namespace engine

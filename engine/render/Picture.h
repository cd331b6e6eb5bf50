#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Result.h"

namespace engine {

// Pixels in memory: rows from the top, red in the lowest byte, straight alpha.
struct Picture {
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;

  Picture() = default;
  Picture(int w, int h, std::uint32_t fill = 0) : width(w), height(h), pixels(std::size_t(w) * h, fill) {}

  std::uint32_t& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
  std::uint32_t At(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
  Colour ColourAt(int x, int y) const;

  // PNG files. Failures name the file.
  static Result<Picture> Load(const std::string& path);
  Result<> Save(const std::string& path) const;

  bool operator==(const Picture&) const = default;
};

}  // namespace engine

#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace art {

// A picture in straight (not premultiplied) RGBA, rows from the top.
struct Pixels {
  int width = 0, height = 0;
  std::vector<std::uint32_t> data;

  std::uint32_t& At(int x, int y) { return data[static_cast<std::size_t>(y) * width + x]; }
  std::uint32_t At(int x, int y) const { return data[static_cast<std::size_t>(y) * width + x]; }
};

// Draws the SVG text at its own size. Empty when it cannot be read; the reason is then in the problem.
Pixels DrawSvg(const std::string& svg, int width, int height, std::string& problem);

std::string ToPng(const Pixels& pixels);

// A file of the picture cache; Unpack gives an empty picture for anything that Pack did not write.
std::string Pack(const Pixels& pixels);
Pixels Unpack(std::string_view packed);

}  // namespace art

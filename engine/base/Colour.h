#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Straight (not premultiplied) colour, each channel from 0 to 1.
struct Colour {
  float r = 1, g = 1, b = 1, a = 1;

  // "#rrggbb" or "#rrggbbaa", the "#" may be missing; none for anything else.
  static std::optional<Colour> Parse(std::string_view text);
  // For colours fixed in code: 0xrrggbb.
  static constexpr Colour Rgb(std::uint32_t rgb, float alpha = 1) {
    return {((rgb >> 16) & 255) / 255.f, ((rgb >> 8) & 255) / 255.f, (rgb & 255) / 255.f, alpha};
  }
  constexpr Colour WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  // "rrggbb" in lower case, or "rrggbbaa".
  std::string Hex(bool withAlpha = false) const;

  constexpr Colour operator*(Colour o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr bool operator==(const Colour&) const = default;
};

constexpr Colour Lerp(Colour a, Colour b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

}  // namespace engine

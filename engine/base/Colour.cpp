/*
 * Reads colours from hex digits and writes them back, one byte per channel.
 */
#include "engine/base/Colour.h"

#include <charconv>
#include <cmath>

namespace engine {

std::optional<Colour> Colour::Parse(std::string_view text) {
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 6 && text.size() != 8) return std::nullopt;
  std::uint32_t value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
  // from_chars stops without an error at the "g" of "12345g", so the end must be compared too.
  if (error != std::errc{} || end != text.data() + text.size()) return std::nullopt;
  if (text.size() == 6) return Rgb(value);
  // 11223380 gives the colour 112233 and alpha 128 / 255.
  return Rgb(value >> 8, (value & 255) / 255.f);
}

std::string Colour::Hex(bool withAlpha) const {
  static constexpr char digits[] = "0123456789abcdef";
  std::string text;
  const float channels[] = {r, g, b, a};
  for (int i = 0; i < (withAlpha ? 4 : 3); ++i) {
    const float clamped = channels[i] < 0 ? 0 : channels[i] > 1 ? 1 : channels[i];
    // Rounds to the nearest step: 0.5 gives 127.5, then 128, written "80".
    const int byte = static_cast<int>(std::lround(clamped * 255));
    text += digits[byte >> 4];
    text += digits[byte & 15];
  }
  return text;
}

}  // namespace engine

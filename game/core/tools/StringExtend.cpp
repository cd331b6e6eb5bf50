/*
 * Builds short texts for the screen without keeping any state. The colour functions for texts and
 * whole numbers all end in the AddColor that takes hex digits, so the form of the tag is settled
 * in one place.
 */
#include "game/core/tools/StringExtend.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"

namespace ToolModule {

std::string StringExtend::AddColor(std::string_view text, std::string_view hexColor) {
  // The format below writes its own "#", so "#ff0000" and "ff0000" must come out alike.
  if (hexColor.starts_with('#')) hexColor.remove_prefix(1);
  return engine::Format("<color=#{0}>{1}</color>", hexColor, text);
}

std::string StringExtend::AddColor(std::string_view text, engine::Colour color) {
  return AddColor(text, engine::Upper(color.Hex(true)));
}

std::string StringExtend::AddConditionalColor(std::string_view text, bool condition, engine::Colour trueColor,
                                              engine::Colour falseColor) {
  return AddColor(text, condition ? trueColor : falseColor);
}

std::string StringExtend::AddSign(std::string_view number) {
  // Only the test goes through ToFloat; the text itself is kept as written, so "1,5" becomes
  // "+1,5", while "0" and "-2" stay.
  return (StringTool::ToFloat(number) > 0 ? "+" : "") + std::string(number);
}

std::string StringExtend::AddWord(std::string_view first, std::string_view second) {
  constexpr auto isAscii = [](char c) { return static_cast<unsigned char>(c) < 0x80; };
  // In UTF-8, bytes from 0x80 up belong to characters outside ASCII, so the blank falls away only
  // when both sides of the joint are such. The empty tests come first because back() and front()
  // need a character; an empty word still gets the blank.
  const bool apart = first.empty() || second.empty() || isAscii(first.back()) || isAscii(second.front());
  return std::string(first) + (apart ? " " : "") + std::string(second);
}

std::string StringExtend::AddSlashes(std::string_view number1, std::string_view number2) {
  return engine::Format("{0}/{1}", number1, number2);
}

std::string IntExtend::AddColor(int value) {
  return StringExtend::AddColor(std::to_string(value),
                                value < 1 ? engine::Colour{1, 0, 0, 1} : engine::Colour{0, 1, 0, 1});
}

int IntExtend::AddPercent(int origin, float percent) {
  // The percent is a fraction: 15 with 0.1 adds 1.5, cut to 1, and gives 16.
  return origin + engine::TruncateToInt(static_cast<float>(origin) * percent);
}

std::string ColorExtend::ColorToHex(engine::Colour color) {
  return engine::Upper(color.Hex());
}

}  // namespace ToolModule

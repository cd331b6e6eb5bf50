// Colours and signs for texts and numbers on the screen.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Colour.h"

namespace ToolModule {

namespace StringExtend {
// By "rrggbb" or "rrggbbaa", with or without "#".
std::string AddColor(std::string_view text, std::string_view hexColor);
std::string AddColor(std::string_view text, engine::Colour color);
std::string AddConditionalColor(std::string_view text, bool condition, engine::Colour trueColor,
                                engine::Colour falseColor);
// "+" before a number above 0.
std::string AddSign(std::string_view number);
// Two words with a blank between them. Chinese ones need none.
std::string AddWord(std::string_view first, std::string_view second);
// "3/5"
std::string AddSlashes(std::string_view number1, std::string_view number2);
}  // namespace StringExtend

namespace IntExtend {
// Green from 1 on, red below.
std::string AddColor(int value);
// The share that is added is cut to a whole number.
int AddPercent(int origin, float percent);
}  // namespace IntExtend

namespace ColorExtend {
// "RRGGBB"
std::string ColorToHex(engine::Colour color);
}  // namespace ColorExtend

}  // namespace ToolModule

#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Result.h"

namespace engine {

// The value of an arithmetic expression: numbers, + - * / % and ^ (power), brackets, and the functions Abs, Ceiling,
// Exp, Floor, Log, Max, Min, Pow, Round (half to even, or to so many decimals), Sqrt and Truncate, in any case. Every
// whole "x1", "x2" and so on is first replaced, as plain text, by the first, second, ... argument. Nothing else can be
// called or read, so formulas may come from outside. Fails on anything else and on results that are not finite.
Result<double> EvaluateFormula(std::string_view formula, std::initializer_list<std::string_view> arguments = {});
Result<double> EvaluateFormula(std::string_view formula, const std::string_view* arguments, std::size_t count);

}  // namespace engine

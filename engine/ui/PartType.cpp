/*
 * Turns the text of a setting into a typed value, with one overload of ReadSetting for each type;
 * the result tells whether the text could be read. After a failure the value depends on the type:
 * bool, numbers and colours are reset, Vec2 and Insets stay untouched, and Align may be half
 * changed.
 */
#include "engine/ui/PartType.h"

#include "engine/base/Number.h"

namespace engine {
namespace {

// Numbers joined by commas; none when one is no number or there are more than wanted.
std::vector<float> ReadNumbers(std::string_view text, std::size_t most) {
  std::vector<float> numbers;
  for (;;) {
    const std::size_t comma = std::min(text.find(','), text.size());
    const std::optional<float> number = ParseFloat(text.substr(0, comma));
    // Tested before the number is added: with a most of 2, "1,2,3" gives an empty list at the 3.
    if (!number || numbers.size() == most) return {};
    numbers.push_back(*number);
    if (comma == text.size()) return numbers;
    text.remove_prefix(comma + 1);
  }
}

}  // namespace

bool ReadSetting(std::string_view text, std::string& value) {
  value = text;
  return true;
}

bool ReadSetting(std::string_view text, bool& value) {
  // Unreadable text gives false as well; only the result tells it from a real "no".
  value = text == "1" || text == "true" || text == "yes";
  return value || text == "0" || text == "false" || text == "no";
}

bool ReadSetting(std::string_view text, float& value) {
  const std::optional<float> number = ParseFloat(text);
  value = number.value_or(0);
  return number.has_value();
}

bool ReadSetting(std::string_view text, int& value) {
  const std::optional<int> number = ParseInt(text);
  value = number.value_or(0);
  return number.has_value();
}

bool ReadSetting(std::string_view text, Colour& value) {
  const std::optional<Colour> colour = Colour::Parse(text);
  value = colour.value_or(Colour{});
  return colour.has_value();
}

bool ReadSetting(std::string_view text, Vec2& value) {
  const std::vector<float> numbers = ReadNumbers(text, 2);
  if (numbers.empty()) return false;
  // A single number serves both axes: "5" gives 5 and 5.
  value = {numbers[0], numbers.back()};
  return true;
}

bool ReadSetting(std::string_view text, Insets& value) {
  const std::vector<float> numbers = ReadNumbers(text, 4);
  if (numbers.empty() || numbers.size() == 3) return false;
  // Repeats a short list: "8" gives 8, 8, 8, 8 and "8,4" gives 8, 4, 8, 4. Three numbers wouldn't
  // repeat evenly and are refused.
  const auto at = [&](std::size_t i) { return numbers[i % numbers.size()]; };
  value = {at(0), at(1), at(2), at(3)};
  return true;
}

bool ReadSetting(std::string_view text, Align& value) {
  // Directions that aren't named stay centred: "left" gives (0, 0.5), "top-left" gives (0, 1).
  value = {0.5f, 0.5f};
  while (!text.empty()) {
    const std::size_t dash = std::min(text.find('-'), text.size());
    const std::string_view word = text.substr(0, dash);
    if (word == "left" || word == "right") {
      value.x = word == "right" ? 1 : 0;
    } else if (word == "top" || word == "bottom") {
      value.y = word == "top" ? 1 : 0;
    } else if (word != "centre") {
      return false;
    }
    // The last word has no dash behind it, and removing more than is left would be undefined.
    text.remove_prefix(std::min(dash + 1, text.size()));
  }
  return true;
}

}  // namespace engine

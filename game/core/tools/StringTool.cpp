/*
 * Reads configuration texts as numbers, truth values, lists and pairs, and fetches translated
 * texts. The public readers answer bad input with 0 or false, whereas the strict ones in detail
 * throw, which is how ToDictionary reports a wrong value. For a dictionary, Entries cuts the text
 * into pairs, the template in the header converts both halves, and FailOnKey ends the work on a
 * repeated key.
 */
#include "game/core/tools/StringTool.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/text/Localisation.h"

namespace ToolModule::StringTool {

int ToInt(std::string_view text) {
  return engine::ParseInt(text).value_or(0);
}

float ToFloat(std::string_view text) {
  // Every comma becomes a point, even one meant to group thousands: "1,234" is read as 1.234.
  const std::string plain = engine::ReplaceAll(text, ",", ".");
  if (const auto value = engine::ParseFloat(plain)) return *value;
  // Tested only after parsing has failed, so an empty cell gives 0 without a line in the log.
  if (engine::IsBlank(text)) return 0;
  engine::Log::Error("ToFloat ==> [" + plain + "]无法转为float");
  return 0;
}

bool ToBool(std::string_view text) {
  const std::string word = engine::Lower(engine::Trim(text));
  if (word == "true" || word == "yes" || word == "on" || word == "y") return true;
  return engine::ParsePlainInt(word).value_or(0) != 0;
}

namespace {

// Digits only, with the decimal point moved to where the exponent says. Empty when the value is not whole.
std::string WholeDigits(std::string_view text) {
  // Bounds the zeros appended at the end; without it, a short text such as "1e1000000000" would
  // ask for a huge string.
  constexpr int kMaxExponent = 10'000;
  std::string digits;
  int exponent = 0;
  if (const auto e = text.find_first_of("eE"); e != text.npos) {
    const auto value = engine::ParsePlainInt(text.substr(e + 1));
    // The character after the "e" is tested by itself, so "1e 5" is turned down even if the number
    // parser would skip the blank.
    if (!value || *value > kMaxExponent || *value < -kMaxExponent || engine::IsBlank(text.substr(e + 1, 1))) return {};
    exponent = *value;
    text = text.substr(0, e);
  }
  bool fraction = false;
  for (const char letter : text) {
    if (letter == '.' && !fraction) {
      fraction = true;
    } else if (letter >= '0' && letter <= '9') {
      digits += letter;
      // Each digit after the point lowers the exponent by one. "12.50e1" gathers 1250 with
      // exponent 1 - 2 = -1, and dropping one zero leaves 125.
      if (fraction) --exponent;
    } else if (letter != ',' || fraction) {
      return {};
    }
  }
  if (digits.empty()) return {};
  // A negative exponent may remove zeros only; "12.5" would lose its 5 and is not whole. Digits
  // may run out, as in "0e-5", and the value is then 0.
  for (; exponent < 0; ++exponent) {
    if (!digits.empty() && digits.back() != '0') return {};
    if (!digits.empty()) digits.pop_back();
  }
  digits.append(exponent, '0');
  return digits.empty() ? "0" : digits;
}

}  // namespace

engine::BigInt ToBigInter(std::string_view text) {
  // Plain numbers are done here; the rest handles currency signs, brackets, grouping and
  // exponents.
  if (const auto plain = engine::BigInt::Parse(text)) return *plain;
  std::string money = engine::ReplaceAll(text, "¤", "");
  text = engine::Trim(money);
  bool negative = false;
  // One form of sign is taken off, and WholeDigits accepts no other: "(1,200)" gives -1200, but
  // "(-5)" gives 0.
  if (text.starts_with('(') && text.ends_with(')')) {
    negative = true;
    text = engine::Trim(text.substr(1, text.size() - 2));
  } else if (text.starts_with('-') || text.starts_with('+')) {
    negative = text.front() == '-';
    text = engine::Trim(text.substr(1));
  } else if (text.ends_with('-') || text.ends_with('+')) {
    negative = text.back() == '-';
    text = engine::Trim(text.substr(0, text.size() - 1));
  }
  const auto value = engine::BigInt::Parse(WholeDigits(text));
  if (!value) return 0;
  return negative ? -*value : *value;
}

std::vector<std::string> ToList(std::string_view content, char separator) {
  if (content.empty()) return {};
  const auto pieces = engine::Split(content, separator);
  return {pieces.begin(), pieces.end()};
}

namespace detail {

std::vector<std::pair<std::string_view, std::string_view>> Entries(std::string_view content) {
  // The pairs are views into content and hold no copies, so content must outlive them.
  std::vector<std::pair<std::string_view, std::string_view>> entries;
  for (const std::string_view entry : engine::Split(content, ';')) {
    const auto parts = engine::Split(entry, ':');
    if (parts.size() == 2) entries.emplace_back(parts[0], parts[1]);
  }
  return entries;
}

void FailOnKey(std::string_view key) {
  throw engine::ArgumentError("the key stands twice: " + std::string(key));
}

int StrictInt(std::string_view text) {
  if (const auto value = engine::ParsePlainInt(text)) return *value;
  throw engine::ArgumentError("no whole number: " + std::string(text));
}

float StrictFloat(std::string_view text) {
  if (const auto value = engine::ParseFloat(text)) return *value;
  throw engine::ArgumentError("no number: " + std::string(text));
}

std::string Translate(std::string_view key, const engine::FormatArgument* arguments, std::size_t count) {
  const std::string& text = engine::Localisation::Shared().Translate(key);
  // Without arguments the text skips formatting, so braces in it stay as written. The count leaves
  // out the filler that GetLocalization puts at the end of its list to keep the array from being
  // empty.
  return count == 0 ? text : engine::FormatList(text, arguments, count);
}

}  // namespace detail

bool IsNullOrEmpty(std::string_view text, bool trimSpaces) {
  return trimSpaces ? engine::IsBlank(text) : text.empty();
}

std::string ToSpriteTag(std::string_view value, std::string_view id) {
  // An empty value with a name gives the tag alone, which is what RichTextExtend::GetSpriteString
  // relies on.
  return engine::IsBlank(id) ? std::string(value) : engine::Format("<sprite name=\"{0}\">{1}", id, value);
}

}  // namespace ToolModule::StringTool

/*
 * Wraps PCRE2 for UTF-8 patterns and texts. Compile turns a pattern into shared code or a Failure,
 * and the public constructor turns that Failure into an exception. Find copies the matched ranges
 * into views, and FindAll repeats it from behind each match. A Match shares the compiled code for
 * looking up names, but its views need the searched text to stay alive.
 */
#include "engine/base/Regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/base/Errors.h"

namespace engine {

struct Regex::Code {
  explicit Code(pcre2_code* code) : code(code) {}
  ~Code() { pcre2_code_free(code); }
  pcre2_code* code;
};

Result<Regex> Regex::Compile(std::string_view pattern) {
  int error = 0;
  std::size_t position = 0;
  pcre2_code* code = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(pattern.data()), pattern.size(),
                                   PCRE2_UTF | PCRE2_MATCH_INVALID_UTF, &error, &position, nullptr);
  if (!code) {
    char text[200];
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof(text));
    return Failure{"position " + std::to_string(position) + " of \"" + std::string(pattern) + "\": " + text};
  }
  Regex regex;
  regex.code_ = std::make_shared<const Code>(code);
  return regex;
}

Regex::Regex(std::string_view pattern) {
  Result<Regex> compiled = Compile(pattern);
  if (!compiled) throw ArgumentError(compiled.Error());
  code_ = compiled->code_;
}

std::string_view Regex::Match::operator[](std::string_view name) const {
  // The copy ends the name with a zero, which PCRE2 needs here. Unknown names give a negative
  // number and so an empty view.
  const int group =
      code_ ? pcre2_substring_number_from_name(code_->code, reinterpret_cast<PCRE2_SPTR>(std::string(name).c_str()))
            : -1;
  return group < 0 ? std::string_view() : (*this)[static_cast<std::size_t>(group)];
}

Regex::Match Regex::Find(std::string_view text, std::size_t from) const {
  Match match;
  match.code_ = code_;
  if (from > text.size()) return match;
  pcre2_match_data* data = pcre2_match_data_create_from_pattern(code_->code, nullptr);
  const int count =
      pcre2_match(code_->code, reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(), from, 0, data, nullptr);
  const std::size_t* ends = pcre2_get_ovector_pointer(data);
  // The count is one more than the highest group that took part, and negative without a match. For
  // (a)|(b) on "a" it is 2, so group 2 is not stored and reads as empty.
  for (int i = 0; i < count; ++i) {
    const std::size_t start = ends[2 * i], end = ends[2 * i + 1];
    match.groups_.push_back(start == PCRE2_UNSET || end < start ? std::string_view() : text.substr(start, end - start));
  }
  pcre2_match_data_free(data);
  return match;
}

std::vector<Regex::Match> Regex::FindAll(std::string_view text) const {
  std::vector<Match> all;
  for (std::size_t from = 0; Match match = Find(text, from);) {
    // At least one byte onwards, or an empty match would be found forever. With a* on "ba" the
    // searches start at 0, 1, 2 and 3; the last lies behind the end and stops the loop.
    from = static_cast<std::size_t>(match[0].data() - text.data()) + std::max<std::size_t>(match[0].size(), 1);
    all.push_back(std::move(match));
  }
  return all;
}

}  // namespace engine

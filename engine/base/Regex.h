#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"

namespace engine {

// A compiled regular expression with groups, numbered or named like (?<name>...).
class Regex {
  struct Code;

 public:
  static Result<Regex> Compile(std::string_view pattern);
  // For patterns fixed in code, which must be right.
  explicit Regex(std::string_view pattern);

  // The whole match and its groups, pointing into the text; a group that took no part is empty.
  class Match {
   public:
    explicit operator bool() const { return !groups_.empty(); }
    std::string_view operator[](std::size_t group) const {
      return group < groups_.size() ? groups_[group] : std::string_view();
    }
    std::string_view operator[](std::string_view name) const;

   private:
    friend class Regex;
    std::shared_ptr<const Code> code_;
    std::vector<std::string_view> groups_;
  };

  // The first match at or behind a position.
  Match Find(std::string_view text, std::size_t from = 0) const;
  std::vector<Match> FindAll(std::string_view text) const;

 private:
  Regex() = default;
  std::shared_ptr<const Code> code_;
};

}  // namespace engine

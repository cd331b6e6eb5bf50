#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace tables {

// What a cell may hold, as the schema says it: "int(1..100)", "list;(tuple,(int num?))", "row(GlobalRoleInfo)".
struct Kind {
  std::string name = "any";
  char separator = 0;
  std::vector<Kind> parts;         // of list, tuple, either
  std::vector<std::string> words;  // of one, row, formula
  double low = -1e300, high = 1e300;
  bool optional = false;
};

using KindNames = std::map<std::string, std::string, std::less<>>;

// Throws Fault.
Kind ReadKind(std::string_view text, const KindNames& shorthands);

// Answers for what lies outside the cell.
struct Outside {
  std::function<bool(const std::string& table, const std::string& column, const std::string& value)> hasRow;
  std::function<bool(const std::string& key)> hasText;
  std::function<bool(const std::string& path)> hasAsset;
  std::function<bool(const std::string& name)> hasEffect;
  // What is wrong with a name of the program's, by kind: "event", "member", "point". Left out, all are right.
  std::function<std::string(const std::string& kind, const std::string& name)> aboutName = {};
};

// Why the text is not of the kind, or nothing.
std::string Complaint(const Kind& kind, std::string_view text, const Outside& outside);

}  // namespace tables

#pragma once

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Text.h"

namespace engine {

// An order of names in which neither case nor blanks around them count.
struct FoldedNames {
  using is_transparent = void;
  bool operator()(std::string_view a, std::string_view b) const {
    const auto folded = [](char c) { return static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c); };
    return std::ranges::lexicographical_compare(Trim(a), Trim(b), {}, folded, folded);
  }
};

// The one list of a family of named things (classes to make, getters, executors), whose members enter themselves:
//
//   struct Rewards : Registry<Rewards, std::unique_ptr<Reward> (*)()> {};                  // in the family's header
//   static const Rewards::Entry coins("Coins", [] { ... });                                // in the member's .cpp
//
// Two members with one name end the program at its start, so no test passes with them. Names that texts spell as they
// like take FoldedNames as their order.
template <class Family, class Value, class Order = std::less<>>
class Registry {
 public:
  struct Entry {
    Entry(std::string name, Value value) {
      const auto [at, added] = Map().emplace(std::move(name), std::move(value));
      if (added) return;
      std::fprintf(stderr, "Registered twice: %s\n", at->first.c_str());
      std::abort();
    }
  };

  static const Value* Find(std::string_view name) {
    const auto at = Map().find(name);
    return at == Map().end() ? nullptr : &at->second;
  }
  // Sorted by name, whatever the order in which the program was linked.
  static const std::map<std::string, Value, Order>& All() { return Map(); }

 private:
  static std::map<std::string, Value, Order>& Map() {
    static std::map<std::string, Value, Order> map;
    return map;
  }
};

}  // namespace engine

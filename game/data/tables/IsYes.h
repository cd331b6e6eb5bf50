#pragma once

#include <string_view>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace DataModule {

// How a column of text says yes.
inline bool IsYes(std::string_view text) {
  const std::string word = engine::Lower(engine::Trim(text));
  return word == "true" || word == "yes" || word == "on" || word == "y" || engine::ParsePlainInt(word).value_or(0) != 0;
}

}  // namespace DataModule

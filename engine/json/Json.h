// Reading and writing values of every type that Record.h knows.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Result.h"
#include "engine/json/JsonStyle.h"
#include "engine/json/Record.h"

namespace engine {

std::string WriteJson(const JsonType& type, const void* value, const JsonStyle& style = {});
Result<> ReadJson(const JsonType& type, std::string_view text, void* into, const JsonStyle& style = {});

template <class T>
std::string WriteJson(const T& value, const JsonStyle& style = {}) {
  return WriteJson(*JsonTypeOf<T>(), &value, style);
}

// Fills an existing value: members that the text lacks keep what they hold, members that the class lacks are ignored,
// lists and maps are replaced. When it fails (the error says where and why), a record is as it was before.
template <class T>
Result<> ReadJson(std::string_view text, T& into, const JsonStyle& style = {}) {
  return ReadJson(*JsonTypeOf<T>(), text, &into, style);
}

}  // namespace engine

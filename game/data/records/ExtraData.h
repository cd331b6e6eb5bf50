#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/JsonValue.h"

namespace DataModule {

// Values that a service keeps in a record under names of its own: numbers, flags, texts, dates and spans. What was
// stored as one of them reads back as any other that the value can be converted to.
class ExtraData {
 public:
  using StoredAs = engine::OrderedMap<std::string, engine::JsonValue>;

  bool Has(std::string_view id) const { return values_.Contains(id); }
  bool Remove(std::string_view id) { return values_.Remove(id); }
  void Clear() { values_.clear(); }

  template <class T>
  void Set(std::string_view id, const T& value) {
    if constexpr (std::is_same_v<T, engine::DateTime>) {
      values_[id] = value.ToIso();
    } else if constexpr (std::is_same_v<T, engine::TimeSpan>) {
      values_[id] = value.ToString();
    } else {
      values_[id] = value;
    }
  }
  // None when it is missing or of no such kind.
  template <class T>
  std::optional<T> Get(std::string_view id) const {
    const engine::JsonValue* value = values_.Find(id);
    if (!value) return std::nullopt;
    if constexpr (std::is_same_v<T, engine::DateTime>) {
      return engine::DateTime::ParseIso(value->ToText());
    } else if constexpr (std::is_same_v<T, engine::TimeSpan>) {
      return engine::TimeSpan::Parse(value->ToText());
    } else if constexpr (std::is_same_v<T, std::string>) {
      return value->ToText();
    } else {
      // Only what can't be converted gives back whatever default it is offered.
      if (As<T>(*value, T(0)) != As<T>(*value, T(1))) return std::nullopt;
      return As<T>(*value, T(0));
    }
  }

 private:
  template <class T>
  static T As(const engine::JsonValue& value, T otherwise) {
    if constexpr (std::is_same_v<T, bool>) return value.ToBool(otherwise);
    if constexpr (std::is_floating_point_v<T>) return static_cast<T>(value.ToDouble(otherwise));
    return static_cast<T>(value.ToInt64(otherwise));
  }

  StoredAs values_;
};

}  // namespace DataModule

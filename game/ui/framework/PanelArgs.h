#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Ref.h"

namespace UIFramework {

// What a panel is opened with, in its own order: ShowPanel(path, {"Title", 3, true, [](bool yes) {...}}). All kinds of
// texts are one type here, and so are all whole numbers. Objects of the scene are kept as handles. Cheap to copy.
class PanelArgs {
 public:
  class Value {
   public:
    Value(std::nullptr_t) {}
    template <class T>
    requires(!std::is_same_v<std::decay_t<T>, Value> && !std::is_same_v<std::decay_t<T>, PanelArgs>) Value(T&& value) {
      using V = std::decay_t<T>;
      if constexpr (std::is_convertible_v<const V&, std::string_view>) {
        value_ = std::string(std::string_view(value));
      } else if constexpr (std::is_same_v<V, bool>) {
        value_ = value;
      } else if constexpr (std::is_integral_v<V>) {
        value_ = static_cast<std::int64_t>(value);
      } else if constexpr (std::is_floating_point_v<V>) {
        value_ = static_cast<double>(value);
      } else if constexpr (kIsObject<V>) {
        value_ = engine::Ref<engine::Tracked>(const_cast<std::remove_const_t<std::remove_pointer_t<V>>*>(value));
      } else if constexpr (requires { std::function(std::forward<T>(value)); }) {
        value_ = std::function(std::forward<T>(value));
      } else {
        value_ = std::forward<T>(value);
      }
    }

   private:
    friend class PanelArgs;
    std::any value_;
  };

  PanelArgs() = default;
  PanelArgs(std::initializer_list<Value> values) : values_(std::make_shared<const std::vector<Value>>(values)) {}
  explicit PanelArgs(std::vector<Value> values)
      : values_(std::make_shared<const std::vector<Value>>(std::move(values))) {}

  int Count() const { return values_ ? static_cast<int>(values_->size()) : 0; }
  // Whether there is a value of this type, which must be named as exactly as for Get.
  template <class T>
  bool Has(int place) const {
    T value;
    const std::any* found = Find(place);
    return found && Read(*found, value);
  }
  // The value at a place; the other one when nothing stands there. Raises InvalidCast when it is of another type. A
  // function is asked for as the std::function of its own parameters and result.
  template <class T>
  T Get(int place, T otherwise = T()) const {
    const std::any* found = Find(place);
    if (found && !Read(*found, otherwise)) Refuse(place, *found, typeid(T));
    return otherwise;
  }
  std::string Text(int place) const { return Get<std::string>(place); }

 private:
  template <class T>
  static constexpr bool kIsObject =
      std::is_pointer_v<T>&& std::is_base_of_v<engine::Tracked, std::remove_cv_t<std::remove_pointer_t<T>>>;

  // None for an empty value too.
  const std::any* Find(int place) const;
  [[noreturn]] static void Refuse(int place, const std::any& value, const std::type_info& wanted);

  template <class T>
  static bool Read(const std::any& from, T& value) {
    if constexpr (std::is_arithmetic_v<T> && !std::is_same_v<T, bool>) {
      if (const auto* whole = std::any_cast<std::int64_t>(&from)) {
        value = static_cast<T>(*whole);
        return true;
      }
      const auto* number = std::any_cast<double>(&from);
      if (!number || std::is_integral_v<T>) return false;
      value = static_cast<T>(*number);
      return true;
    } else if constexpr (kIsObject<T>) {
      const auto* object = std::any_cast<engine::Ref<engine::Tracked>>(&from);
      if (!object) return false;
      value = dynamic_cast<T>(object->Get());
      return value || !*object;
    } else {
      const T* found = std::any_cast<T>(&from);
      if (found) value = *found;
      return found;
    }
  }

  std::shared_ptr<const std::vector<Value>> values_;
};

}  // namespace UIFramework

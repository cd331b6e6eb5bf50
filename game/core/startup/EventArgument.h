#pragma once

#include <any>
#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Ref.h"

namespace EventModule {

// The one value that may go with an event: of any type, or none. Every kind of text is held as a std::string; an object
// that can end is held as a handle.
class EventArgument {
 public:
  EventArgument() = default;
  EventArgument(std::nullptr_t) {}
  template <class T>
  requires(!std::derived_from<std::decay_t<T>, EventArgument>) EventArgument(T&& value) {
    using Plain = std::decay_t<T>;
    if constexpr (std::convertible_to<T, std::string_view>) {
      value_ = std::string(std::string_view(value));
    } else if constexpr (kIsObject<Plain>) {
      if (value)
        value_ = engine::Ref<engine::Tracked>(const_cast<std::remove_const_t<std::remove_pointer_t<Plain>>*>(value));
    } else {
      value_ = std::forward<T>(value);
    }
  }

  bool Empty() const { return !value_.has_value(); }

  // None when it is of another type.
  template <class T>
  const T* Get() const {
    return std::any_cast<T>(&value_);
  }
  // Raises when it is of another type; no value reads as a null pointer.
  template <class T>
  T As() const {
    if constexpr (kIsObject<T>) {
      if (Empty()) return nullptr;
      if (const auto* object = Get<engine::Ref<engine::Tracked>>()) {
        if (!*object) return nullptr;
        if (T wanted = dynamic_cast<T>(object->Get())) return wanted;
      }
    } else if constexpr (std::is_same_v<T, std::string_view>) {
      if (const auto* text = Get<std::string>()) return *text;
    } else {
      if (const T* value = Get<T>()) return *value;
      if constexpr (std::is_pointer_v<T>) {
        if (Empty()) return nullptr;
      }
    }
    throw std::invalid_argument(Mismatch(typeid(T)));
  }

 private:
  template <class T>
  static constexpr bool kIsObject =
      std::is_pointer_v<T>&& std::derived_from<std::remove_cv_t<std::remove_pointer_t<T>>, engine::Tracked>;
  std::string Mismatch(const std::type_info& wanted) const;

  std::any value_;
};

}  // namespace EventModule

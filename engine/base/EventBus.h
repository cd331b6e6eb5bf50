#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/base/Callbacks.h"
#include "engine/base/ClassName.h"
#include "engine/base/Errors.h"
#include "engine/base/OrderedMap.h"

namespace engine {

// The one argument of an event: a value of any type, or none. It points to what the caller passed, so a listener that
// needs it later copies the value.
class EventArgument {
 public:
  EventArgument() = default;
  template <class T>
  EventArgument(const T& value) {
    if constexpr (std::is_convertible_v<const T&, std::string_view>) {
      text_ = value;
    } else if constexpr (kIsObject<T>) {
      object_ = const_cast<std::remove_const_t<std::remove_pointer_t<T>>*>(value);
    } else {
      value_ = &value;
      type_ = &typeid(T);
    }
  }

  bool Empty() const { return !value_ && !text_.data() && !object_; }
  // Null when the argument is of another type.
  template <class T>
  const T* As() const {
    return type_ && *type_ == typeid(T) ? static_cast<const T*>(value_) : nullptr;
  }
  template <class T>
  T Get(T otherwise = T()) const {
    const T* value = As<T>();
    return value ? *value : otherwise;
  }
  // All kinds of texts are one type here.
  std::string_view Text() const { return text_; }
  // For a listener that takes the value itself: a text, an object (null for no argument) or exactly this type. Raises
  // InvalidCast for anything else.
  template <class T>
  T To() const {
    if constexpr (kIsObject<T>) {
      if (Empty()) return nullptr;
      if (T object = dynamic_cast<T>(object_)) return object;
    } else if constexpr (std::is_constructible_v<T, std::string_view>) {
      if (text_.data()) return T(text_);
    } else if (const T* value = As<T>()) {
      return *value;
    }
    throw InvalidCast("a listener takes a " + std::string(ClassName<T>()) + ", its event brings " +
                      std::string(Empty()   ? "nothing"
                                  : object_ ? ClassName(*object_)
                                  : type_   ? ClassName(*type_)
                                            : "a text"));
  }

 private:
  template <class T>
  static constexpr bool kIsObject =
      std::is_pointer_v<T>&& std::is_base_of_v<Tracked, std::remove_cv_t<std::remove_pointer_t<T>>>;

  const void* value_ = nullptr;
  const std::type_info* type_ = nullptr;
  std::string_view text_;
  Tracked* object_ = nullptr;
};

// Named events, raised and heard at once. Listeners are methods or functions that take an EventArgument, the value in
// it or nothing; see Callbacks for their order, their removal and what they may do.
class EventBus {
 public:
  using Listeners = Callbacks<const EventArgument&>;

  template <class... L>
  CallbackToken Listen(std::string_view event, L... listener) {
    return always_[event].Add(listener...);
  }
  // For the next time only; called after those that listen always.
  template <class... L>
  CallbackToken ListenOnce(std::string_view event, L... listener) {
    return once_[event].Add(listener...);
  }
  // By token, or by object and method. False when there is no such listener.
  template <class... L>
  bool Remove(std::string_view event, L... listener) {
    Listeners* listeners = always_.Find(event);
    return listeners && listeners->Remove(listener...);
  }
  template <class... L>
  bool RemoveOnce(std::string_view event, L... listener) {
    Listeners* listeners = once_.Find(event);
    return listeners && listeners->Remove(listener...);
  }

  void Raise(std::string_view event, const EventArgument& argument = {});

 private:
  OrderedMap<std::string, Listeners> always_, once_;
};

}  // namespace engine

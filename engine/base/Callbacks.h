#pragma once

#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

// Names one entry of one callback list; 0 names none.
using CallbackToken = std::uint64_t;

namespace detail {

struct Callback {
  using Invoke = void (*)(const Callback& self, void* arguments);

  Invoke invoke = nullptr;
  void* object = nullptr;
  // The bytes of a pointer to a method; zero for functions.
  std::uint64_t method[2] = {0, 0};
  std::shared_ptr<const void> function;
  // Entries whose object was destroyed are never called again.
  Ref<Tracked> owner;
  bool owned = false;
  CallbackToken token = 0;

  bool Alive() const { return !owned || owner; }
  bool SameMethod(const Callback& o) const {
    return !function && invoke == o.invoke && object == o.object && method[0] == o.method[0] &&
           method[1] == o.method[1];
  }
};

// The parameters of a method, a function or a function object that has just one way to be called.
template <class F>
struct ParametersOf : ParametersOf<decltype(&F::operator())> {};
template <class R, class... P>
struct ParametersOf<R (*)(P...)> {
  using Types = std::tuple<P...>;
};
template <class R, class C, class... P>
struct ParametersOf<R (C::*)(P...)> : ParametersOf<R (*)(P...)> {};
template <class R, class C, class... P>
struct ParametersOf<R (C::*)(P...) const> : ParametersOf<R (*)(P...)> {};

// An argument for a parameter of another type gives its value by To.
template <class P, class A>
decltype(auto) PassAs(A& argument) {
  if constexpr (std::is_convertible_v<A&, P>) {
    return static_cast<A&>(argument);
  } else {
    return argument.template To<std::decay_t<P>>();
  }
}

// Calls with as many of the arguments as there are parameters. A task that it starts runs on by itself.
template <class F, class... P, class... A, std::size_t... I>
void CallWith(F& function, std::tuple<P...>*, std::tuple<A&...>& arguments, std::index_sequence<I...>) {
  static_assert(sizeof...(P) <= sizeof...(A), "the function has more parameters than there are arguments");
  using Answer = decltype(function(PassAs<P>(std::get<I>(arguments))...));
  if constexpr (requires { std::declval<Answer>().Forget(); }) {
    function(PassAs<P>(std::get<I>(arguments))...).Forget();
  } else {
    function(PassAs<P>(std::get<I>(arguments))...);
  }
}

// The part of Callbacks that is the same for all arguments.
class CallbackList {
 public:
  CallbackToken Add(Callback callback);
  bool Remove(CallbackToken token);
  bool RemoveLast(const Callback& equal);
  void Call(void* arguments) const;
  bool Empty() const;
  void Clear() { list_.reset(); }

 private:
  using List = std::vector<Callback>;
  // A list that may be changed: a pass that is under way keeps the one it began with.
  List& Own();

  std::shared_ptr<List> list_;
};

}  // namespace detail

// Functions to be called together, in the order in which they were added; one that was added twice is called twice. A
// call works on the list as it stood when it began, so callbacks may add, remove and call again, and may destroy the
// list. Callbacks added with a Tracked object (anything in the scene) drop out when it is destroyed. A callback may
// have fewer parameters than there are arguments, and it may be a task.
template <class... Args>
class Callbacks {
 public:
  // A method of the object.
  template <class T, class M>
  requires std::is_member_function_pointer_v<M> CallbackToken Add(T* object, M method) {
    return list_.Add(Make(object, method));
  }
  // A function that is not called once the object is gone.
  template <class T, class F>
  requires(!std::is_member_function_pointer_v<F>) CallbackToken Add(T* owner, F function) {
    detail::Callback callback = MakeFunction(std::move(function));
    SetOwner(callback, owner);
    return list_.Add(std::move(callback));
  }
  template <class F>
  requires(!std::is_member_function_pointer_v<F>) CallbackToken Add(F function) {
    return list_.Add(MakeFunction(std::move(function)));
  }

  // False when there is nothing to remove.
  bool Remove(CallbackToken token) { return list_.Remove(token); }
  // Removes the entry that was added last with this object and method.
  template <class T, class M>
  bool Remove(T* object, M method) {
    return list_.RemoveLast(Make(object, method));
  }
  void Clear() { list_.Clear(); }
  bool Empty() const { return list_.Empty(); }

  void operator()(Args... args) const {
    std::tuple<Args&...> all(args...);
    list_.Call(&all);
  }

 private:
  template <class Signature, class F>
  static void Apply(F&& function, void* arguments) {
    using Parameters = typename detail::ParametersOf<Signature>::Types;
    detail::CallWith(function, static_cast<Parameters*>(nullptr), *static_cast<std::tuple<Args&...>*>(arguments),
                     std::make_index_sequence<std::tuple_size_v<Parameters>>());
  }
  template <class T>
  static void SetOwner(detail::Callback& callback, T* owner) {
    if constexpr (std::is_base_of_v<Tracked, T>) {
      callback.owner = static_cast<Tracked*>(owner);
      callback.owned = true;
    }
  }
  template <class F>
  static detail::Callback MakeFunction(F function) {
    detail::Callback callback;
    callback.function = std::make_shared<F>(std::move(function));
    callback.invoke = [](const detail::Callback& self, void* arguments) {
      Apply<F>(*static_cast<F*>(const_cast<void*>(self.function.get())), arguments);
    };
    return callback;
  }
  template <class T, class M>
  static detail::Callback Make(T* object, M method) {
    detail::Callback callback;
    callback.object = object;
    static_assert(sizeof(method) <= sizeof(callback.method));
    std::memcpy(callback.method, &method, sizeof(method));
    callback.invoke = [](const detail::Callback& self, void* arguments) {
      M method;
      std::memcpy(&method, self.method, sizeof(method));
      T* object = static_cast<T*>(self.object);
      Apply<M>([&](auto&&... p) { return (object->*method)(std::forward<decltype(p)>(p)...); }, arguments);
    };
    SetOwner(callback, object);
    return callback;
  }

  detail::CallbackList list_;
};

}  // namespace engine

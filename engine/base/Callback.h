// What to call when something happens, and lists of such calls.
#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace engine {

namespace detail {

// A value for a parameter of another type: it converts, or it offers As<P>(), which raises when it holds something
// else.
template <class P, class A>
decltype(auto) PassAs(A& value) {
  if constexpr (std::is_convertible_v<A&, P>) {
    return static_cast<A&>(value);
  } else {
    return value.template As<std::decay_t<P>>();
  }
}

template <class P, class Call, class Values, std::size_t... I>
void CallWithFirst(Call&& call, Values& values, std::index_sequence<I...>) {
  using Answer = decltype(call(PassAs<std::tuple_element_t<I, P>>(std::get<I>(values))...));
  if constexpr (requires { std::declval<Answer>().Forget(); }) {
    call(PassAs<std::tuple_element_t<I, P>>(std::get<I>(values))...).Forget();
  } else {
    call(PassAs<std::tuple_element_t<I, P>>(std::get<I>(values))...);
  }
}

}  // namespace detail

// A method of an object that somebody else owns, or a free function. Two are equal when they call the same on the same
// object, so that one is removed from a list by naming it again. What is called may take fewer parameters than are
// given, and may be a task, which then runs on its own. Nothing is called after the object has ended.
template <class... A>
class Callback {
 public:
  Callback() = default;
  template <class O, class C, class R, class... P>
  requires std::derived_from<O, C> Callback(O* object, R (C::*method)(P...)) { Bind<P...>(object, method); }
  template <class O, class C, class R, class... P>
  requires std::derived_from<O, C> Callback(const O* object, R (C::*method)(P...) const) { Bind<P...>(object, method); }
  template <class R, class... P>
  Callback(R (*function)(P...)) {
    Remember(function);
    call_ = [](const Callback& self, A... values) {
      R (*function)(P...);
      std::memcpy(&function, self.target_.data(), sizeof function);
      Give<P...>(function, values...);
    };
  }
  // A piece of code that is called as long as the owner lives. Equal only to its own copies: keep one to remove it.
  template <class F>
  requires std::invocable<F&, A...> Callback(const Tracked* owner, F code)
      : owner_(const_cast<Tracked*>(owner)), owned_(true), code_(std::make_shared<std::function<void(A...)>>(code)) {
    call_ = [](const Callback& self, A... values) {
      const auto keep = self.code_;
      (*keep)(values...);
    };
  }

  explicit operator bool() const { return call_ != nullptr; }
  // The object or owner has ended; nothing will be called any more.
  bool Ended() const { return owned_ && !owner_; }
  void operator()(A... values) const {
    if (call_ && !Ended()) call_(*this, values...);
  }

  friend bool operator==(const Callback& a, const Callback& b) {
    return a.call_ == b.call_ && a.target_ == b.target_ && a.owned_ == b.owned_ && a.owner_ == b.owner_ &&
           a.code_ == b.code_ && !a.Ended();
  }

 private:
  template <class M>
  void Remember(M target) {
    static_assert(sizeof target <= sizeof target_);
    std::memcpy(target_.data(), &target, sizeof target);
  }
  template <class... P, class Call>
  static void Give(Call&& call, A&... values) {
    static_assert(sizeof...(P) <= sizeof...(A), "it takes more parameters than are given");
    auto all = std::forward_as_tuple(values...);
    detail::CallWithFirst<std::tuple<P...>>(call, all, std::index_sequence_for<P...>());
  }
  template <class... P, class O, class M>
  void Bind(O* object, M method) {
    static_assert(std::derived_from<O, Tracked>, "only objects that end visibly can be called back");
    owner_ = const_cast<std::remove_const_t<O>*>(object);
    owned_ = true;
    Remember(method);
    call_ = [](const Callback& self, A... values) {
      M method;
      std::memcpy(&method, self.target_.data(), sizeof method);
      O* object = static_cast<O*>(self.owner_.Get());
      Give<P...>([object, method](auto&&... p) { return (object->*method)(std::forward<decltype(p)>(p)...); },
                 values...);
    };
  }

  void (*call_)(const Callback&, A...) = nullptr;
  alignas(void*) std::array<std::byte, 2 * sizeof(void*)> target_{};
  Ref<Tracked> owner_;
  bool owned_ = false;
  std::shared_ptr<std::function<void(A...)>> code_;
};

// Calls in the order in which they were added, duplicates included. A pass works on the list as it stood when it began;
// adding, removing and calling inside it are legal. Calls of ended objects drop out by themselves.
template <class... A>
class CallbackList {
 public:
  using Item = Callback<A...>;

  const Item& Add(Item item) {
    std::vector<Item>& items = Own();
    if (items.size() == items.capacity()) DropEnded(items);
    return items.emplace_back(std::move(item));
  }
  // The last added of those that are equal. False when there is none.
  bool Remove(const Item& item) {
    if (!items_) return false;
    const auto found = std::find(items_->rbegin(), items_->rend(), item);
    if (found == items_->rend()) return false;
    const auto place = items_->rend() - found - 1;
    std::vector<Item>& items = Own();
    items.erase(items.begin() + place);
    return true;
  }
  void Clear() { items_.reset(); }
  bool Empty() const {
    return !items_ || std::all_of(items_->begin(), items_->end(), [](const Item& item) { return item.Ended(); });
  }

  // A failure ends the pass and reaches the caller.
  void operator()(A... values) {
    if (!items_) return;
    if (std::any_of(items_->begin(), items_->end(), [](const Item& item) { return item.Ended(); })) DropEnded(Own());
    // The list itself may be moved or destroyed by what is called.
    const std::shared_ptr<std::vector<Item>> pass = items_;
    for (const Item& item : *pass) item(values...);
  }

 private:
  // A pass that still runs keeps the old list.
  std::vector<Item>& Own() {
    if (!items_) {
      items_ = std::make_shared<std::vector<Item>>();
    } else if (items_.use_count() > 1) {
      items_ = std::make_shared<std::vector<Item>>(*items_);
    }
    return *items_;
  }
  static void DropEnded(std::vector<Item>& items) {
    std::erase_if(items, [](const Item& item) { return item.Ended(); });
  }

  std::shared_ptr<std::vector<Item>> items_;
};

}  // namespace engine

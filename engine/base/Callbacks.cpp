/*
 * Keeps callbacks in a shared vector that is copied before a change when somebody else holds it.
 * Call takes a second reference for its pass, so a callback that reaches Own through Add or a
 * removal changes a copy.
 */
#include "engine/base/Callbacks.h"

#include <algorithm>

namespace engine::detail {

CallbackList::List& CallbackList::Own() {
  if (!list_) {
    list_ = std::make_shared<List>();
  } else if (list_.use_count() > 1) {
    list_ = std::make_shared<List>(*list_);
  }
  return *list_;
}

CallbackToken CallbackList::Add(Callback callback) {
  static CallbackToken last = 0;
  callback.token = ++last;
  List& list = Own();
  // Dead entries are swept only when the vector is full, so most calls skip the search: 8 entries
  // with 3 dead shrink to 5 and need no growth.
  if (list.size() == list.capacity()) std::erase_if(list, [](const Callback& entry) { return !entry.Alive(); });
  list.push_back(std::move(callback));
  return last;
}

bool CallbackList::Remove(CallbackToken token) {
  if (Empty()) return false;
  List& list = Own();
  return std::erase_if(list, [token](const Callback& entry) { return entry.token == token; }) > 0;
}

bool CallbackList::RemoveLast(const Callback& equal) {
  if (Empty()) return false;
  List& list = Own();
  const auto at =
      std::find_if(list.rbegin(), list.rend(), [&](const Callback& entry) { return entry.SameMethod(equal); });
  if (at == list.rend()) return false;
  // A reverse iterator's base lies one place behind its entry, hence the step.
  list.erase(std::next(at).base());
  return true;
}

bool CallbackList::Empty() const {
  return !list_ || std::none_of(list_->begin(), list_->end(), [](const Callback& entry) { return entry.Alive(); });
}

void CallbackList::Call(void* arguments) const {
  // This list may be gone after the first call.
  const std::shared_ptr<const List> list = list_;
  if (!list) return;
  for (const Callback& entry : *list) {
    if (entry.Alive()) entry.invoke(entry, arguments);
  }
}

}  // namespace engine::detail

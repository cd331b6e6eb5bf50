#pragma once

#include <cstddef>
#include <vector>

namespace engine {

// Objects that are gone through in the order in which they came, again and again. Each keeps its own place in one of
// its members, -1 while it is in no list. A call may add and remove any: whoever leaves is passed over at once, and
// whoever comes during a pass has to wait for the next one.
template <class T, int T::*Place>
class GapList {
 public:
  void Add(T* entry) {
    entry->*Place = static_cast<int>(entries_.size());
    entries_.push_back(entry);
  }
  // Does nothing for one that is not in the list.
  void Remove(T* entry) {
    int& place = entry->*Place;
    if (place < 0) return;
    entries_[static_cast<std::size_t>(place)] = nullptr;
    place = -1;
    gaps_ = true;
  }
  template <class Call>
  void ForEach(Call call) {
    const std::size_t count = entries_.size();
    for (std::size_t i = 0; i < count; ++i) {
      if (entries_[i]) call(*entries_[i]);
    }
    if (!gaps_) return;
    gaps_ = false;
    std::size_t place = 0;
    for (T* entry : entries_) {
      if (!entry) continue;
      entry->*Place = static_cast<int>(place);
      entries_[place++] = entry;
    }
    entries_.resize(place);
  }

 private:
  std::vector<T*> entries_;
  bool gaps_ = false;
};

}  // namespace engine

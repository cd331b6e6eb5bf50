#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "game/data/records/UserAssetData.h"

namespace DataModule {

// While it lives, a record may be read anew. Objects that the list or map held before and that are in it again then
// stay the same and take over the new values, so that nobody is left with one that is no longer saved. A class that
// holds such objects itself says how in its TakeOver.
template <class T>
class KeepKnown {
 public:
  // Told apart by a member, or by what a function makes of each; of equals the first is the first again.
  template <class Key>
  KeepKnown(SharedList<T>& list, Key key)
      : each_([&list, key](const Visit& visit) {
          for (std::shared_ptr<T>& each : list) {
            if (each) visit(std::invoke(key, *each), each);
          }
        }) {
    Remember();
  }
  // Of a row of places: by their place.
  explicit KeepKnown(SharedList<T>& places)
      : each_([&places](const Visit& visit) {
          for (std::size_t i = 0; i < places.size(); ++i) {
            if (places[i]) visit(std::to_string(i), places[i]);
          }
        }) {
    Remember();
  }
  template <class K>
  explicit KeepKnown(SharedMap<T, K>& map)
      : each_([&map](const Visit& visit) {
          for (auto& [key, value] : map) {
            if constexpr (std::is_enum_v<K>) {
              visit(std::to_string(static_cast<int>(key)), value);
            } else {
              visit(key, value);
            }
          }
        }) {
    Remember();
  }
  KeepKnown(const KeepKnown&) = delete;
  ~KeepKnown() {
    each_([this](const std::string& key, std::shared_ptr<T>& object) {
      const auto found = known_.lower_bound(key);
      if (found == known_.end() || found->first != key) return;
      const std::shared_ptr<T> old = found->second;
      known_.erase(found);
      if (old == object) return;
      if constexpr (requires { old->TakeOver(std::move(*object)); }) {
        old->TakeOver(std::move(*object));
      } else {
        *old = std::move(*object);
      }
      object = old;
    });
  }

 private:
  using Visit = std::function<void(const std::string& key, std::shared_ptr<T>& object)>;
  void Remember() {
    each_([this](const std::string& key, std::shared_ptr<T>& object) { known_.emplace(key, object); });
  }

  const std::function<void(const Visit&)> each_;
  std::multimap<std::string, std::shared_ptr<T>> known_;
};

}  // namespace DataModule

/*
 * Keeps a shared set of keys that holders add to and erase from, and runs shared callbacks once a
 * holder has let go.
 */
#include "game/ui/framework/HeldTutorials.h"

#include <utility>

namespace UIFramework {

// Both outlast the last panel.
std::set<std::string>& HeldTutorials::Keys() {
  static auto* const keys = new std::set<std::string>;
  return *keys;
}
engine::Callbacks<>& HeldTutorials::OnLetGo() {
  static auto* const onLetGo = new engine::Callbacks<>;
  return *onLetGo;
}

void HeldTutorials::Hold(std::string key) {
  key_ = std::move(key);
  Keys().insert(key_);
}

void HeldTutorials::HoldFor(const engine::Tracked& owner, std::string key) {
  Hold(std::move(key));
  if (!HasOwner()) JoinOwner(owner);
}

void HeldTutorials::LetGo() {
  if (key_.empty()) return;
  // key_ is emptied before the callbacks run, so a LetGo that they lead to returns at once.
  Keys().erase(std::exchange(key_, {}));
  OnLetGo()();
}

}  // namespace UIFramework

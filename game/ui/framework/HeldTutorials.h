#pragma once

#include <set>
#include <string>

#include "engine/base/Callbacks.h"

namespace UIFramework {

// Holds tutorials back by a key, until it lets go or ends. Panels that want to be read in peace have one.
class HeldTutorials final : public engine::EndsWithOwner {
 public:
  HeldTutorials() = default;
  ~HeldTutorials() { LetGo(); }
  void Hold(std::string key);
  // No longer than the owner lives.
  void HoldFor(const engine::Tracked& owner, std::string key);
  void LetGo();
  // Somebody else holds the key from here on.
  void Leave() { key_.clear(); }
  void OwnerEnded() override { LetGo(); }

  // While there is any, no tutorial begins.
  static std::set<std::string>& Keys();
  // Called whenever one of these has let go.
  static engine::Callbacks<>& OnLetGo();

 private:
  std::string key_;
};

}  // namespace UIFramework

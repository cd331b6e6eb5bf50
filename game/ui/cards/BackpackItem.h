#pragma once

#include "game/ui/bindings/BackpackItemComponents.h"

namespace GameModule {
struct BackpackData;
}

namespace UIModule {

class RewardItemUI;

// A place of the backpack, with what lies there.
class BackpackItem : public BackpackItemComponents {
 public:
  void InitItem(const GameModule::BackpackData& entry);
  static bool IsEmpty(const GameModule::BackpackData& entry);

 private:
  RewardItemUI* Reward() const;
};

}  // namespace UIModule

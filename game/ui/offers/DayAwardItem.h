#pragma once

#include "game/ui/bindings/DayAwardItemComponents.h"

namespace UIModule {

// What a day of the newcomers' pack brings.
class DayAwardItem : public DayAwardItemComponents {
 public:
  void Init(int day, bool isGetAward, const std::string& dataDayRewards, bool canClaim);
};

}  // namespace UIModule

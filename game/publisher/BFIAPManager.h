#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// What is sold for money.
class BFIAPManager : public ToolModule::ManagerBase<BFIAPManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // As the player reads it; empty for what is not sold.
  std::string GetLocalizedPrice(std::string_view productId) const;
};

}  // namespace SDKModule

#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace DataModule {
struct GlobalIAPInfo;
}

namespace GameModule {

class WeeklyCardActivityManager;

// The three packs of the hero of the week, each sold once a week.
class GoldCardGiftPackController : public engine::Component {
 public:
  void Init(WeeklyCardActivityManager& activity);

  // Their products, in the table's order.
  static std::vector<const DataModule::GlobalIAPInfo*> GetGiftPackIapInfo();
  bool IsAnyPurchased() const;
  // Also when there are none.
  bool AreAllPurchased() const;
  // A new week.
  void ClearGiftPackData();
  // With the packs' records, whether a battle has just ended, and the placement.
  void ShowGoldCardWeekGiftPack(bool fromGameEnd, std::string_view placement);

 private:
  void GoldCardWeeklyGiftPackBuySuccess(const std::string& productId);
};

}  // namespace GameModule

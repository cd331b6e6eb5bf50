#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"
#include "game/meta/progression/CurrencyType.h"

namespace SDKModule {

// Reports what players do.
class ReportEventsManager : public ToolModule::ManagerBase<ReportEventsManager> {
 public:
  engine::Task<> Init() override { co_return; }

  void UnlockedUnitEvent();
  void UnitUpgradeEvent();
  // The player reached a rank for the first time.
  void DanUpGradeRbi();
  void ChangeNameRbi();
  void GetNewCardRbi(const std::string& cardID);
  // Copies of cards that come or go; nothing for none.
  void ShardsItemTransaction(bool earn, GameModule::CurrencyTransactionSceneType type, int num,
                             GameModule::CurrencyType currencyUsedType, std::string_view placementOverride);
};

}  // namespace SDKModule

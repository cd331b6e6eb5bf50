#pragma once

#include <string>
#include <vector>

#include "engine/base/BigInt.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"
#include "game/meta/progression/CurrencyType.h"

namespace UIFramework {
class UIPanel;
}

namespace GameModule {

// The player's balances, and the bar that shows them.
class UserResourcesManager : public ToolModule::ManagerBase<UserResourcesManager> {
 public:
  engine::Task<> Init() override;

  engine::BigInt Trophy() const;
  engine::BigInt OutSideCoin() const;
  // Gems.
  engine::BigInt Diamond() const;
  engine::BigInt Wood() const;
  engine::BigInt AbilityStone() const;
  // Divine crystals.
  engine::BigInt Crystal() const;
  engine::BigInt Exp() const;
  // The player's level, and that of so much experience: the highest one that it reaches, -1 below the first.
  int ExpLevel() const { return GetExpLEvel(Exp()); }
  int GetExpLEvel(const engine::BigInt& exp) const;
  // What summons bring goes by it.
  int SummonLevel() const;

  // Both pass over an id without a balance, with a warning.
  void AddResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                        CurrencyTransactionSceneType type, bool isIap = false,
                        CurrencyType currencyUsedType = CurrencyType::none);
  // Leaves at least 0: the caller looks at the balance first.
  void LoseResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                         CurrencyTransactionSceneType type);

  // --- The bar
  static std::string UserResourcesPanelPath();
  engine::Task<> ShowUserResourcesPanel();
  void HideUserResourcesPanel();
  void RefreshResourcesUI();
  bool UserResourcesPanelIsShow = false;
  // As the bar shows them: coins, gems, wood, ability stones, crystals.
  std::vector<std::string> GetResourcesCountList() const;

 private:
  engine::Ref<UIFramework::UIPanel> _userResourcesPanel;
};

}  // namespace GameModule

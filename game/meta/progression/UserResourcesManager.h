#pragma once

#include <string>
#include <vector>

#include "engine/base/BigInt.h"
#include "engine/base/Callbacks.h"
#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"
#include "game/meta/progression/CurrencyType.h"

namespace UIFramework {
class UIPanel;
}

namespace GameModule {

// The player's balances, and the bar that shows them. Whatever changes one comes through here.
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
  engine::BigInt SummonExp() const;
  // Of any resource, as near as an int comes to it; 0 without a balance.
  int GetResourceCount(std::string_view id) const;

  // The player's level, and that of so much experience: the highest one that it reaches, -1 below the first.
  int ExpLevel() const { return GetExpLEvel(Exp()); }
  int GetExpLEvel(const engine::BigInt& exp) const;
  // What summons bring goes by it.
  int SummonLevel() const { return GetSummonLevel(SummonExp()); }
  int GetSummonLevel(const engine::BigInt& summonExp) const;

  // --- Paying
  // Takes the price and has everything saved in the next frame, together with what the caller gives for it right after:
  // `if (!balances.Pay(…)) return;`, then the goods. Or takes nothing, says what is missing and leads to where that is
  // sold. What bets and lost battles take is no price: it goes through LoseResourceCount.
  bool Pay(std::string_view id, const engine::BigInt& price, CurrencyTransactionSceneType type);
  // For buttons that are grey until then.
  bool CanPay(std::string_view id, const engine::BigInt& price) const;
  // Only says what is missing, for a screen that the player can't leave now.
  static void TellMissing(std::string_view id);

  // --- Changes. An id without a balance is passed over, with a warning. First the balance changes, then those who show
  // it or count with it hear of it; if one of them fails, the caller goes on all the same.
  // The sum may be negative.
  void AddResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                        CurrencyTransactionSceneType type, bool isIap = false,
                        CurrencyType currencyUsedType = CurrencyType::none);
  // Leaves at least 0.
  void LoseResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                         CurrencyTransactionSceneType type);
  void SetResourceCount(std::string_view id, const engine::BigInt& count);
  // Called with the new balance as players read it, "1.2K"; see engine::Callbacks.
  template <class... C>
  void RegisterResourceChangeAction(std::string_view id, C... callback) {
    _userResourceChangeActionDict[id].Add(callback...);
  }
  template <class... C>
  void UnRegisterResourceChangeAction(std::string_view id, C... callback) {
    if (auto* actions = _userResourceChangeActionDict.Find(id)) actions->Remove(callback...);
  }

  // Coins for a video: more in later arenas.
  int OneVideoGetCoinNumber(bool useMinValue) const;

  // --- The bar
  static std::string UserResourcesPanelPath();
  engine::Task<> ShowUserResourcesPanel();
  void HideUserResourcesPanel();
  void RefreshResourcesUI();
  bool UserResourcesPanelIsShow = false;
  // As the bar shows them: coins, gems, wood, ability stones, crystals.
  std::vector<std::string> GetResourcesCountList() const;

 private:
  engine::Task<> TellBalance(std::string id, engine::BigInt count);
  engine::Task<> TellSpent(std::string id, int count);

  engine::OrderedMap<std::string, engine::Callbacks<const std::string&>> _userResourceChangeActionDict;
  engine::Ref<UIFramework::UIPanel> _userResourcesPanel;
};

}  // namespace GameModule

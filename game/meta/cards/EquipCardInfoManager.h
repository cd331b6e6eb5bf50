#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/meta/cards/BattleDeck.h"

namespace GameModule {

// The player's selected deck as battles use it; follows every change of it.
class EquipCardInfoManager : public ToolModule::ManagerBase<EquipCardInfoManager> {
 public:
  engine::Task<> Init() override;

  const BattleDeck& Deck() const { return deck_; }

 private:
  void CardEquip();

  BattleDeck deck_;
};

}  // namespace GameModule

#pragma once

#include "engine/base/EventBus.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// A tap on the tab that is already shown leads on within its page, one place further with each. The page hears of it by
// an event that brings the number of the place; 0 is where it begins.
class MetaBtnSecondClickManager : public ToolModule::ManagerBase<MetaBtnSecondClickManager> {
 public:
  engine::Task<> Init() override;

 private:
  engine::Task<> OnSecondClick(std::string metaId);
  void NextInShop();
  void NextInCards();

  // Pages also tell where they are.
  int ShopStep = 0, CardStep = 0, AllianceStep = 0;
};

}  // namespace GameModule

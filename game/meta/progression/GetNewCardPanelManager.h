#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/meta/progression/PanelQueue.h"

namespace GameModule {

// Shows new cards, one after the other.
class GetNewCardPanelManager : public ToolModule::ManagerBase<GetNewCardPanelManager> {
 public:
  engine::Task<> Init() override;
  static std::string GetNewCardPanelPath();
  void AddQuene(DataModule::UserHeroCardData config) { queue_.Add({std::move(config)}); }
  void OnTick() override { queue_.ShowNext(GetNewCardPanelPath()); }

 private:
  void GoldCardPanelBoolChange(bool showing) {
    if (!showing) queue_.isPanelAniIng = false;
  }

  PanelQueue queue_;
};

}  // namespace GameModule

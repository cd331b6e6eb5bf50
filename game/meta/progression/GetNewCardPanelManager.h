#pragma once

#include <functional>
#include <string>
#include <vector>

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
  // Once, when the last card that waits is shown.
  void AddAnimationCallBack(std::function<void()> callback) { callbacks_.push_back(std::move(callback)); }
  void OnTick() override;

 private:
  void GoldCardPanelBoolChange(bool showing) {
    if (!showing) queue_.isPanelAniIng = false;
  }

  PanelQueue queue_;
  std::vector<std::function<void()>> callbacks_;
};

}  // namespace GameModule

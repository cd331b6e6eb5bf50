#pragma once

#include <string>

#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/PanelQueue.h"

namespace GameModule {

// A legendary card that came up in a battle, with the odds that the player is told.
struct GoldCardAniConfig {
  bool isEnemy = false;
  int odds = 0;
  std::string id;
};

// Celebrates them, one after the other, while the battle runs.
class GoldCardAnimationPanelManager : public ToolModule::ManagerBase<GoldCardAnimationPanelManager> {
 public:
  engine::Task<> Init() override;
  static std::string GetGoldCardAnimationPanelPath();
  void AddQuene(GoldCardAniConfig config) { queue_.Add({std::move(config)}); }
  void OnTick() override;

 private:
  void GoldCardPanelBoolChange(bool showing) { queue_.isPanelAniIng = showing; }
  void OnGameOver() { queue_ = {}; }

  PanelQueue queue_;
};

}  // namespace GameModule

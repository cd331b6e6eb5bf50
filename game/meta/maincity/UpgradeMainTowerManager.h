#pragma once

#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Stands between the lobby's fourth tab and the city: the land is made when the player first turns to it.
class UpgradeMainTowerManager : public ToolModule::ManagerBase<UpgradeMainTowerManager> {
 public:
  engine::Task<> Init() override;

  // Tells what one of the MainCityPropertyIds is worth now.
  static void UpgradeTalent(std::string_view id);
  // Of the first city's talents.
  static int GetMaxTalentLevel();

 private:
  engine::Task<> ShowUpgradeMainTowerPanel(bool tapped);
  void HideUpgradeMainTowerPanel();

  // How often the player has turned to the city since the start.
  int index = 0;
};

}  // namespace GameModule

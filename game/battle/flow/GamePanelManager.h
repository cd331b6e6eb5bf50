#pragma once

#include <memory>
#include <string>

#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct RankItemData;
}
namespace UIFramework {
class UIPanel;
}

namespace GameModule {

// The panel that lies over the board for the whole of a battle. Battles without a screen have none.
class GamePanelManager : public ToolModule::ManagerBase<GamePanelManager> {
 public:
  // Makes it, hidden.
  engine::Task<> Init() override;
  static std::string CurrentGamePanelPath();

  // With the opponent, and the id of the opponent's artifact. Nothing where it shows already.
  void ShowGamePanel(std::shared_ptr<DataModule::RankItemData> info, const std::string& proId);
  void UpdateInfo(int coins, const std::string& time);
  // The clock shows that time is up.
  void DoAni();
  void Hide();

 private:
  engine::Ref<UIFramework::UIPanel> _gamePanel;
};

}  // namespace GameModule

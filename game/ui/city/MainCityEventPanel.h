#pragma once

#include <functional>

#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/ui/bindings/MainCityEventPanelComponents.h"

namespace UIModule {

// What a tile of the city asks of the player. Opened with the kind of event and what belongs to it:
// - "1": land that waits for a building. The answer is "ChooseBuilding" with the building's id and that of what it
//   raises.
// - "2": an opponent, with what beating him brings, or how he was beaten; his configuration, whether he is beaten, and
//   his number. The answer is "ChooseRun", or "ChooseBattle" with his deck.
// - "3": a family that wants to live there.
class MainCityEventPanel : public MainCityEventPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  void OnButtonExtendEnemyInfoClicked() override;
  void OnButtonExtendFightClicked() override;
  void OnButtonExtendRunClicked() override;
  void OnButtonExtendHpBuilding1Clicked() override;
  void OnButtonExtendHpBuilding2Clicked() override;
  void OnButtonExtendAtkBuilding1Clicked() override;
  void OnButtonExtendAtkBuilding2Clicked() override;
  void OnButtonExtendSureClicked() override;

 private:
  void ShowEnemy(const PanelArgs& args);
  void ShowFamily(const PanelArgs& args);
  void UpdateBuilding();
  void Build(std::string_view building);
  // Shrinks, hides, and then says what comes next.
  engine::Task<> Close(std::function<void()> then);

  std::shared_ptr<DataModule::EnemyBattleDataCofig> enemyConfig;
  engine::Tween pulse_;
  // One answer for each opening.
  bool answered_ = false;
};

}  // namespace UIModule

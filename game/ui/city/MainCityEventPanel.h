#pragma once

#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/ui/bindings/MainCityEventPanelComponents.h"

namespace UIModule {

// The opponent on a tile of the city, with what beating him brings, or how he was beaten. Opened with the kind of
// event, his configuration, whether he is beaten, and his number. It answers by events: "ChooseRun", or "ChooseBattle"
// with his deck.
class MainCityEventPanel : public MainCityEventPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  void OnButtonExtendEnemyInfoClicked() override;
  void OnButtonExtendFightClicked() override;
  void OnButtonExtendRunClicked() override;

 private:
  engine::Task<> Close(bool fight);

  std::shared_ptr<DataModule::EnemyBattleDataCofig> enemyConfig;
  engine::Tween pulse_;
  // One answer for each opening.
  bool answered_ = false;
};

}  // namespace UIModule

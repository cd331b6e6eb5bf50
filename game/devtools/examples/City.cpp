// How the city's panels look in play.
#include "game/core/constants/SharedTexts.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/records/RankItemData.h"
#include "game/devtools/Examples.h"

namespace GameModule {

using UIFramework::PanelArgs;

static const Examples::Entry kCamp("MainCityEventPanel", [] {
  auto enemy = std::make_shared<DataModule::EnemyBattleDataCofig>();
  enemy->info = std::make_shared<DataModule::RankItemData>();
  return PanelArgs{StrConstants::Other::MainCity_EventType_Enemy, enemy, false, "12"};
});

}  // namespace GameModule

// How the city's panels look in play.
#include "game/core/constants/SharedTexts.h"
#include "game/core/time/TimeManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/records/RankItemData.h"
#include "game/data/records/UserTileData.h"
#include "game/data/tables/GlobalMainCityHouseInfo.h"
#include "game/devtools/Examples.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"

namespace GameModule {

using StrConstants::Other;
using UIFramework::PanelArgs;

static const Examples::Entry kCamp("MainCityEventPanel", [] {
  auto enemy = std::make_shared<DataModule::EnemyBattleDataCofig>();
  enemy->info = std::make_shared<DataModule::RankItemData>();
  return PanelArgs{Other::MainCity_EventType_Enemy, enemy, false, "12"};
});
static const Examples::Entry kLand("MainCityEventPanel/Land",
                                   [] { return PanelArgs{Other::MainCity_EventType_Grass}; });
static const Examples::Entry kFamily("MainCityEventPanel/Family", [] {
  const auto& house = DataModule::DataManager::GlobalInfo->mainCityHouseInfos[0];
  return PanelArgs{Other::MainCity_EventType_Family, std::make_shared<DataModule::UserFamilyData>("0_0_2", house)};
});
static const Examples::Entry kIdle("MainCityIdleRewardPanel", [] {
  HomelLandCtrlNew::Instance().CheckIdleReward();
  TimeModule::TimeManager::Instance().AddOffsetHours(1);
  return PanelArgs{};
});
static const Examples::Entry kDeck("MainCityEnemyCardPanel", [] {
  return PanelArgs{std::vector<std::string>{"1003", "1001", "1016", "1017", "1018", "1020"}};
});

}  // namespace GameModule

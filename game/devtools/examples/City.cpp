// How the city's panels look in play.
#include "game/core/constants/Keys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/data/DataManager.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/records/RankItemData.h"
#include "game/data/records/UserTileData.h"
#include "game/data/tables/GlobalMainCityHouseInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/Examples.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/ui/city/MainCityLevelUpPanel.h"
#include "game/ui/city/NewMainCityItem.h"

namespace GameModule {

using StrConstants::Other;
using UIFramework::PanelArgs;

// Builds a blank enemy and gives it a RankItemData of its own, so info is not null when the panel
// receives the record.
static const Examples::Entry kCamp("MainCityEventPanel", [] {
  auto enemy = std::make_shared<DataModule::EnemyBattleDataCofig>();
  enemy->info = std::make_shared<DataModule::RankItemData>();
  return PanelArgs{Other::MainCity_EventType_Enemy, enemy, false, "12"};
});
// The part after the slash keeps a second example of the same panel apart from the first. Here the
// event type is the one argument, with no record behind it.
static const Examples::Entry kLand("MainCityEventPanel/Land",
                                   [] { return PanelArgs{Other::MainCity_EventType_Grass}; });
static const Examples::Entry kFamily("MainCityEventPanel/Family", [] {
  // Reads the first house of the table, which therefore must not be empty, and builds a fresh
  // family record around it without touching the player's own.
  const auto& house = DataModule::DataManager::GlobalInfo->mainCityHouseInfos[0];
  return PanelArgs{Other::MainCity_EventType_Family, std::make_shared<DataModule::UserFamilyData>("0_0_2", house)};
});
// Two hours after he was here last.
static const Examples::Entry kIdle("MainCityIdleRewardPanel", [] {
  // Runs before the timer is fetched, because the timer is used below without a null check and has
  // to exist by then.
  HomelLandCtrlNew::Instance().CheckIdleReward();
  const auto& time = TimeModule::TimeManager::Instance();
  const auto timer = time.GetTimer(StrConstants::TimerKeys::MainCityIdleTimer);
  // The full length is measured before StartTime moves. Taken afterwards, it would include the
  // shift and the end would come out wrong.
  const engine::TimeSpan cap = timer->TargetEndTime - timer->StartTime;
  timer->StartTime = time.GetNetworkTime() - engine::TimeSpan::Hours(2);
  // Moves the end along with the start, so the length stays as it was. With a span of 8 hours, the
  // start lies 2 hours back and the end 6 hours ahead.
  timer->TargetEndTime = timer->StartTime + cap;
  return PanelArgs();
});
// UpdateUI gets no arguments, so the item draws from whatever city state is loaded already.
static const Examples::Entry kCity("NewMainCityItem", [](UIModule::NewMainCityItem& city) { city.UpdateUI(); });
// Its numbers count up one after the other.
static const Examples::Entry kTitle("MainCityLevelUpPanel",
                                    [](UIModule::MainCityLevelUpPanel&) { ExampleGame::Pass(2, 0.05); });
// The ids are wrapped in one vector, so the panel receives a single argument that holds the list
// and not six separate strings.
static const Examples::Entry kDeck("MainCityEnemyCardPanel", [] {
  return PanelArgs{std::vector<std::string>{"1003", "1001", "1016", "1017", "1018", "1020"}};
});

}  // namespace GameModule

// Rewards that were still waiting when the game ended.
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/CheckStayGetRewardManager.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;
using DataModule::DataManager;

class StayRewards : public BoardTest {};

TEST_F(StayRewards, OneNewCardIsGivenAtATime) {
  CheckStayGetRewardManager::Instance().Init().Forget();
  auto& waiting = DataManager::newUserData->playerCardData->userStayGetCardData;
  waiting = {"1020", "1021", "1022"};
  const auto ask = [] { EventManager::Instance().TriggerEvent(Events::InitGameEndCheckIsHasLegacyBox); };
  ask();
  EXPECT_EQ(waiting.size(), 3u) << "the lobby has not been explained yet";
  for (const char* step : {"1008", "1009"}) Wayfinch::TutorialManager::Instance().SetComplete(step);
  EventManager::Instance().TriggerEvent(Events::ArenaCompleteShowBoxPanel, true);
  EXPECT_EQ(waiting.size(), 3u) << "that asks for a chest alone";
  ask();
  EXPECT_EQ(waiting, (std::vector<std::string>{"1020", "1021"}));
  EXPECT_GE(HeroCardManager::Instance().GetCardInfo("1022")->level, 1);

  // A chest that cannot be opened stays, and so does what comes after it.
  auto chest = std::make_shared<DataModule::UserBoxData>();
  DataManager::newUserData->playerChestData->userStayOpenBoxData = {chest};
  ask();
  EXPECT_EQ(DataManager::newUserData->playerChestData->userStayOpenBoxData.size(), 1u);
  EXPECT_EQ(waiting.size(), 2u);
}

}  // namespace

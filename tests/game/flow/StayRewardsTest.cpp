// Rewards that were still waiting when the game ended.
#include "game/core/constants/ConfigIds.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/CheckStayGetRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;
using DataModule::DataManager;

// Checks how cards and chests that were earned but not yet shown are handed out. They wait in two
// lists of the player's records, and an event raised when the game has started, or a direct call,
// takes from them. Chests go before cards. The second case follows the other end as well: how a
// level or a roll puts a card on the list, and when a chest is put there instead.
class StayRewards : public BoardTest {};

TEST_F(StayRewards, OneNewCardIsGivenAtATime) {
  CheckStayGetRewardManager::Instance().Init().Forget();
  auto& waiting = DataManager::newUserData->playerCardData->userStayGetCardData;
  waiting = {"1020", "1021", "1022"};
  const auto ask = [] { EventManager::Instance().TriggerEvent(Events::InitGameEndCheckIsHasLegacyBox); };
  ask();
  // Nothing is handed out until steps 1008 and 1009 are complete.
  EXPECT_EQ(waiting.size(), 3u) << "the lobby has not been explained yet";
  for (const char* step : {"1008", "1009"}) Wayfinch::TutorialManager::Instance().SetComplete(step);
  EventManager::Instance().TriggerEvent(Events::ArenaCompleteShowBoxPanel, true);
  EXPECT_EQ(waiting.size(), 3u) << "that asks for a chest alone";
  ask();
  // Cards are taken from the end of the list, so 1022 goes first and the others keep their order.
  EXPECT_EQ(waiting, (std::vector<std::string>{"1020", "1021"}));
  EXPECT_GE(HeroCardManager::Instance().GetCardInfo("1022")->level, 1);

  // A chest comes first.
  auto chest = std::make_shared<DataModule::UserBoxData>();
  chest->boxRewardCofig = "0,0,0,0,0;7,5";
  const engine::BigInt coins = GameModule::UserResourcesManager::Instance().OutSideCoin();
  DataManager::newUserData->playerChestData->userStayOpenBoxData = {chest};
  ask();
  EXPECT_TRUE(DataManager::newUserData->playerChestData->userStayOpenBoxData.empty());
  EXPECT_EQ(GameModule::UserResourcesManager::Instance().OutSideCoin(), coins + 7);
  // The one request opened the chest and then gave the next card as well, leaving 1020.
  EXPECT_EQ(waiting.size(), 1u);
  CheckStayGetRewardManager::Instance().GetNewCardAni();
  EXPECT_TRUE(waiting.empty());

  waiting = {"1023", "1099"};
  // 1099 is last in the list but has no card. It must neither be lost nor block 1023 before it, so
  // after two calls it alone remains.
  for (int i = 0; i < 2; ++i) CheckStayGetRewardManager::Instance().GetNewCardAni();
  EXPECT_EQ(waiting, std::vector<std::string>{"1099"}) << "there is no such card just now";
}

TEST_F(StayRewards, ALevelsCardWaitsAndWhoeverHasItGetsAChest) {
  CheckStayGetRewardManager::Instance().Init().Forget();
  for (const char* step : {"1008", "1009"}) Wayfinch::TutorialManager::Instance().SetComplete(step);
  HeroCardManager& cards = HeroCardManager::Instance();
  const auto& waiting = DataManager::newUserData->playerCardData->userStayGetCardData;
  const auto& chests = DataManager::newUserData->playerChestData->userStayOpenBoxData;
  // Exactly the experience of level 2, which is the level whose card is 1008.
  GameModule::UserResourcesManager::Instance().SetResourceCount(StrConstants::ResourcesId::Exp,
                                                                DataManager::GlobalInfo->UserLevelDic.Get(2).exp);
  ASSERT_TRUE(cards.UnlockNewCard());
  EXPECT_EQ(waiting, std::vector<std::string>{"1008"});
  // No card is added twice: the second call leaves a chest in its stead.
  EXPECT_FALSE(cards.UnlockNewCard()) << "it waits already";
  EXPECT_EQ(chests.size(), 1u);
  // At the next start.
  EventManager::Instance().TriggerEvent(Events::InitGameEndCheckIsHasLegacyBox);
  EXPECT_EQ(cards.GetCardInfo("1008")->level, 1);
  EXPECT_TRUE(waiting.empty() && chests.empty());

  // Only one is left: every roll leads to it.
  for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
    // Raising a locked card by a level unlocks it, so this leaves 1036 as the last one locked.
    if (!card->IsUnlock() && card->id != "1036") card->AddCardLevel();
  }
  ASSERT_TRUE(cards.GetNewCardData());
  EXPECT_EQ(waiting, std::vector<std::string>{"1036"});
  CheckStayGetRewardManager::Instance().GetLastCardAndShowPanel(false);
  EXPECT_TRUE(cards.HasAllCard());
  // With all cards owned the roll has nothing to give and puts a chest on the empty list.
  EXPECT_FALSE(cards.GetNewCardData());
  EXPECT_EQ(chests.size(), 1u);
}

}  // namespace

// The season's pass and the hero of the week in the real program.
#include <gtest/gtest.h>

#include "engine/ui/Image.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/GlobalWeeklyCardStageInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using DataModule::FundType;
using GameModule::FundManager;
using GameModule::WeeklyCardActivityManager;

// Starts each test in the lobby with every purchase granted at once. As with the clash, the
// parameter is the text of the flags, and "{}" means the old art.
class EventScreens : public testing::TestWithParam<const char*> {
 protected:
  EventScreens() : flags(GetParam()) {
    game.Play();
    SDKModule::BFIAPManager::Instance().ask = [](const DataModule::GlobalIAPInfo&, std::function<void(bool)> answer) {
      answer(true);
    };
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    game.Seconds(1);
  }
  void Picture(const std::string& name) {
    const char* folder = std::getenv("BF_PICTURES");
    // The art becomes part of the file's name, so the two runs of a test don't overwrite each
    // other's pictures.
    const std::string art = std::string(GetParam()) == "{}" ? "old" : "new";
    if (folder) game.SavePicture(std::string(folder) + "/" + name + "-" + art + ".png");
  }
  static int Owned(const char* id) {
    return DataManager::newUserData->playerResourcesData->GetResourceCount(id).ToInt();
  }

  GameRun game;
  kit::Flags flags;
};

// Brings the pass halfway to level three, checks what the panel says about it, then buys the pass
// and checks what this pays, unlocks and records.
TEST_P(EventScreens, ThePassFillsUpAndIsSold) {
  auto& funds = FundManager::Instance();
  const auto pass = funds.GetFundData(FundType::SeasonPass);
  // Half of the way from the second level to the third.
  const auto& levels = DataManager::GlobalInfo->globalFundInfos_SeasonPass;
  // The needs are totals from the start of the pass, and row 1 is the second level. With needs of
  // 100 and 300 the way is 200 and the panel must read 100/200.
  const int way = levels[2].need - levels[1].need;
  // AddActivity takes an increase, so what the player already has is subtracted: to reach 200 from
  // 30 it adds 170.
  funds.AddActivity(FundType::SeasonPass, levels[1].need + way / 2 - pass->currentActivity);
  funds.ShowSeasonPassPanel("main_menu");
  game.Seconds(2);
  Picture("pass-1");
  EXPECT_EQ(pass->currentLevel, 2);
  EXPECT_EQ(game.Text("LevelProgressText"), std::to_string(way / 2) + "/" + std::to_string(way));
  EXPECT_EQ(game.Text("NextLevel"), "3");
  // An odd way is halved downwards, so the bar may stand a little under one half; 75 of 151 gives
  // 0.497, which the tolerance allows.
  EXPECT_NEAR(game.Element("LevelProgressBar")->Get<engine::Image>()->Fill(), 0.5f, 0.01f);

  // The lock over an item in the preview of the last level. It has to be there before the purchase
  // and gone after it.
  constexpr const char* kGreat = "NewMaxLevelRewardPreviewItem_Line2/TotalItems/NewSeasonPassRewardItem2/LockImage";
  EXPECT_TRUE(game.Shows(kGreat));
  const int gems = Owned("20006");
  game.Tap("Safe/Buy");
  game.Seconds(2);
  Picture("pass-2");
  // Buying pays the first level of the bought track right away. The second level, also reached, is
  // left for the player to claim, as the next check shows.
  EXPECT_EQ(Owned("20006") - gems, GameModule::RewardConfig(levels[0].reward2B, {}).GetRewardAssetNum("20006"))
      << "the first level of the track";
  EXPECT_TRUE(pass->fundItem.back()->hadBuy && pass->fundItem.back()->CanClaim(2));
  EXPECT_FALSE(game.Shows("Safe/Buy"));
  EXPECT_FALSE(game.Shows(kGreat)) << "the great reward is the buyer's as well";
  // The purchase is noted in the season's record as well as in the pass, and the two must agree.
  EXPECT_TRUE(GameModule::SeasonManager::Instance().GetCurrentSeasonData()->hadBuyPass);
}

// Walks through the event in its second week: progress between two stages, a task done and
// claimed, then the first of the packs bought.
TEST_P(EventScreens, TheHeroOfTheWeekHasTasksStagesAndPacks) {
  auto& time = TimeModule::TimeManager::Instance();
  auto& week = WeeklyCardActivityManager::Instance();
  auto& core = *DataManager::newUserData->playerCoreData;
  time.AddOffsetHours(24 * 15);
  game.Until([&] { return week.ShouldShowEntryButton(); }, 10, "the second week");
  game.Seconds(1);
  // Half of the way from the first stage to the second.
  const auto& stages = DataManager::GlobalInfo->globalWeeklyCardStageInfo;
  // With stages at 20 and 60 points this is 40, halfway between them. It is also the base to which
  // the task's points are added later.
  const int reached = (stages[0].reachStageRequire + stages[1].reachStageRequire) / 2;
  core.userWeeklyActivityData->weeklyProgress.currentActivityLevel = reached;
  // Marks today's popups as already shown, so that the event doesn't come up by itself over the
  // panel under test.
  core.WeeklyCardLastPopupDate = time.GetNetworkTime();
  core.WeeklyCardDailyPopupCount = 3;
  week.ShowWeeklyCardActivityPanel("main_menu");
  game.Seconds(1);
  Picture("hero-1");
  EXPECT_NEAR(game.Element("Bar/ImgProgress")->Get<engine::Image>()->Fill(), 0.165f, 0.003f);

  const auto* task = week.GetSortedTasks().front();
  // One event stands for one battle played, so a task with a value of 3 gets three of them. This
  // needs a task about playing games at the front, which the assertion below makes sure of
  // indirectly.
  for (int battle = 0; battle < task->value; ++battle) {
    EventModule::EventManager::Instance().TriggerEvent(
        StrConstants::Events::WeeklyCardActivityTaskTrigger,
        GameModule::WeeklyCardTask{DataModule::WeekLyTaskType::PlayGames});
  }
  // The order is asked for again because progress can change it: a finished task that waits for
  // its claim belongs at the front, and a claimed one at the back.
  task = week.GetSortedTasks().front();
  ASSERT_TRUE(week.GetDailyTaskIsComplete(task->id));
  // Shown again so that the panel draws the finished task with its claim button.
  week.ShowWeeklyCardActivityPanel("main_menu");
  game.Seconds(1);
  const int wild = Owned("20011");
  game.Tap("BtnClaim");
  game.Seconds(1);
  Picture("hero-2");
  EXPECT_EQ(Owned("20011") - wild, GameModule::RewardConfig(task->reward, {}).GetRewardAssetNum("20011"));
  // The claim adds the task's own points to the progress set above, besides paying its reward.
  EXPECT_EQ(week.GetActivityPoints(), reached + task->activityNumber);
  EXPECT_FALSE(game.Shows("BtnClaim"));
  EXPECT_EQ(week.GetSortedTasks().back(), task);
  game.Seconds(2);
  game.Tap("ConfirmBtn");
  game.Seconds(1);

  // The packs come one after the other, and go back into their button.
  const auto& packs = DataManager::newUserData->playerShopData->goldCardWeeklyGiftPackData;
  // The popup's elements sit under a different parent in each art.
  const std::string popup = std::string(GetParam()) == "{}" ? "Contents/" : "ContentsBg/";
  game.Tap("BtnCardGiftPack");
  game.Seconds(1.5);
  // Taken from the shop, not written out here, so the test holds for any price. The later check
  // needs the second pack to cost something else, since a new price is how it sees that the popup
  // has moved on.
  const std::string price = SDKModule::BFIAPManager::Instance().GetLocalizedPrice(packs[0]->IAP_id);
  EXPECT_EQ(game.Text(popup + "Buy/PriceText"), price);
  game.Tap(popup + "Buy");
  game.Seconds(4);
  // It is the player's first copy of the hero.
  game.TapAt(540, 2100);
  game.Seconds(1);
  game.Tap("ConfirmBtn");
  game.Seconds(1);
  Picture("hero-3");
  EXPECT_TRUE(packs[0]->IsPurchase && !packs[1]->IsPurchase);
  EXPECT_NE(game.Text(popup + "Buy/PriceText"), price);
  game.Tap(popup + "BtnClose");
  game.Seconds(2);
  Picture("hero-4");
  // The popup shrinks into this button when it closes. Two seconds later the button must be back
  // at its full size.
  EXPECT_FLOAT_EQ(game.Element("BtnCardGiftPack")->LocalScale().x, 1);
  // Nothing else has come up over the event.
  game.Tap("BtnBack");
}

INSTANTIATE_TEST_SUITE_P(Arts, EventScreens, testing::Values(R"({"ArtVisualV1": 1})", "{}"));

}  // namespace

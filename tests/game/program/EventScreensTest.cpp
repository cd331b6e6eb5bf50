// The season's pass and the hero of the week in the real program.
#include <gtest/gtest.h>

#include "engine/ui/Image.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/time/TimeManager.h"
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
    const std::string art = std::string(GetParam()) == "{}" ? "old" : "new";
    if (folder) game.SavePicture(std::string(folder) + "/" + name + "-" + art + ".png");
  }
  static int Owned(const char* id) {
    return DataManager::newUserData->playerResourcesData->GetResourceCount(id).ToInt();
  }

  GameRun game;
  kit::Flags flags;
};

TEST_P(EventScreens, ThePassFillsUpAndIsSold) {
  auto& funds = FundManager::Instance();
  const auto pass = funds.GetFundData(FundType::SeasonPass);
  funds.AddActivity(FundType::SeasonPass, 105 - pass->currentActivity);
  funds.ShowSeasonPassPanel("main_menu");
  game.Seconds(2);
  Picture("pass-1");
  EXPECT_EQ(pass->currentLevel, 2);
  EXPECT_EQ(game.Text("LevelProgressText"), "35/70");
  EXPECT_EQ(game.Text("NextLevel"), "3");
  EXPECT_FLOAT_EQ(game.Element("LevelProgressBar")->Get<engine::Image>()->Fill(), 0.5f);

  constexpr const char* kGreat = "NewMaxLevelRewardPreviewItem_Line2/TotalItems/NewSeasonPassRewardItem2/LockImage";
  EXPECT_TRUE(game.Shows(kGreat));
  const int gems = Owned("20006");
  game.Tap("Safe/Buy");
  game.Seconds(2);
  Picture("pass-2");
  EXPECT_EQ(Owned("20006") - gems, 25) << "the first level of the track";
  EXPECT_TRUE(pass->fundItem.back()->hadBuy && pass->fundItem.back()->CanClaim(2));
  EXPECT_FALSE(game.Shows("Safe/Buy"));
  EXPECT_FALSE(game.Shows(kGreat)) << "the great reward is the buyer's as well";
  EXPECT_TRUE(GameModule::SeasonManager::Instance().GetCurrentSeasonData()->hadBuyPass);
}

TEST_P(EventScreens, TheHeroOfTheWeekHasTasksStagesAndPacks) {
  auto& time = TimeModule::TimeManager::Instance();
  auto& week = WeeklyCardActivityManager::Instance();
  auto& core = *DataManager::newUserData->playerCoreData;
  time.AddOffsetHours(24 * 15);
  game.Until([&] { return week.ShouldShowEntryButton(); }, 10, "the second week");
  game.Seconds(1);
  core.userWeeklyActivityData->weeklyProgress.currentActivityLevel = 45;
  core.WeeklyCardLastPopupDate = time.GetNetworkTime();
  core.WeeklyCardDailyPopupCount = 3;
  week.ShowWeeklyCardActivityPanel("main_menu");
  game.Seconds(1);
  Picture("hero-1");
  EXPECT_NEAR(game.Element("Bar/ImgProgress")->Get<engine::Image>()->Fill(), 0.165f, 0.001f);

  const auto* task = week.GetSortedTasks().front();
  for (int battle = 0; battle < 3; ++battle) {
    EventModule::EventManager::Instance().TriggerEvent(
        StrConstants::Events::WeeklyCardActivityTaskTrigger,
        GameModule::WeeklyCardTask{DataModule::WeekLyTaskType::PlayGames});
  }
  task = week.GetSortedTasks().front();
  ASSERT_TRUE(week.GetDailyTaskIsComplete(task->id));
  week.ShowWeeklyCardActivityPanel("main_menu");
  game.Seconds(1);
  const int wild = Owned("20011");
  game.Tap("BtnClaim");
  game.Seconds(1);
  Picture("hero-2");
  EXPECT_EQ(Owned("20011") - wild, 20);
  EXPECT_EQ(week.GetActivityPoints(), 55);
  EXPECT_FALSE(game.Shows("BtnClaim"));
  EXPECT_EQ(week.GetSortedTasks().back(), task);
  game.Seconds(2);
  game.Tap("ConfirmBtn");
  game.Seconds(1);

  // The packs come one after the other, and go back into their button.
  const auto& packs = DataManager::newUserData->playerShopData->goldCardWeeklyGiftPackData;
  const std::string popup = std::string(GetParam()) == "{}" ? "Contents/" : "ContentsBg/";
  game.Tap("BtnCardGiftPack");
  game.Seconds(1.5);
  EXPECT_EQ(game.Text(popup + "Buy/PriceText"), "$1.99");
  game.Tap(popup + "Buy");
  game.Seconds(4);
  // It is the player's first copy of the hero.
  game.TapAt(540, 2100);
  game.Seconds(1);
  game.Tap("ConfirmBtn");
  game.Seconds(1);
  Picture("hero-3");
  EXPECT_TRUE(packs[0]->IsPurchase && !packs[1]->IsPurchase);
  EXPECT_NE(game.Text(popup + "Buy/PriceText"), "$1.99");
  game.Tap(popup + "BtnClose");
  game.Seconds(2);
  Picture("hero-4");
  EXPECT_FLOAT_EQ(game.Element("BtnCardGiftPack")->LocalScale().x, 1);
  // Nothing else has come up over the event.
  game.Tap("BtnBack");
}

INSTANTIATE_TEST_SUITE_P(Arts, EventScreens, testing::Values(R"({"ArtVisualV1": 1})", "{}"));

}  // namespace

// Offers in the real program: they greet a player one at a time, and what was bought outlives the end of the game.
#include <gtest/gtest.h>

#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobaMultistageNewcomerPackageInfo.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/meta/shop/UserLablePushPackManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "tests/kit/GameRun.h"

namespace {

using SDKModule::BFIAPManager;
using StrConstants::IApId;

// Reads the balance anew at each call. The tests keep the number from before a purchase and
// compare the difference, so what a player starts with does not matter.
int Gems() {
  return GameModule::UserResourcesManager::Instance().GetResourceCount("20006");
}

// Goes through the purchase by taps alone. No answer is set for the store here, so NewConfirmPanel
// asks, and the goods wait for its DoneBtn.
TEST(ShopRun, ThePackOfNewcomersGreetsThemAndIsBoughtAtATap) {
  constexpr std::string_view kPack = "NewMultistageNewcomerPackageV1Panel";
  GameRun run;
  run.opensPacks = true;
  run.Play();
  ASSERT_TRUE(run.Until([&] { return run.Shows(kPack); }, 10, "the pack"));
  run.Seconds(1);
  // Read when the pack is already open, just before the tap, so that nothing the start itself gave
  // is counted.
  const int before = Gems();
  run.Tap("NewMultistageNewcomerPackageV1Panel/Content/Frame/BFIAPButton");
  run.Seconds(1);
  run.Tap("NewConfirmPanel/PopUp/DoneBtn");
  run.Seconds(0.5);
  const auto& stages = DataModule::DataManager::GlobalInfo->multistageNewcomerPackage;
  // The expected sum comes from the table row that is sold, so new figures in the table do not
  // break the test.
  EXPECT_EQ(Gems() - before, GameModule::RewardConfig(stages[0].day1RewardsB, {}).GetRewardAssetNum("20006"));
  EXPECT_TRUE(run.Shows("NewRewardPanel"));
  run.Seconds(2);
  run.Tap("NewRewardPanel/ConfirmBtn");
  run.Seconds(1);
  // The next stage is shown.
  EXPECT_EQ(run.Text("NewMultistageNewcomerPackageV1Panel/Content/Frame/BFIAPButton/PriceText"),
            BFIAPManager::Instance().GetLocalizedPrice(stages[1].iapId));
  // The weekly pack is tapped only after this one is closed, as the offers come one after the
  // other.
  run.Tap("NewMultistageNewcomerPackageV1Panel/Content/Frame/Close");
  run.Seconds(2);
  // Then the hero of the week offers his.
  run.Tap("NewWeeklyGoldCardGiftPackPanel/ContentsBg/BtnClose");
  run.Seconds(1);
  run.Tap("BtnBack");
  run.Seconds(2);
  run.Tap("NewMainReadyPanel/PvP/StartBtn");
}

TEST(ShopRun, ThePackAlsoGreetsWhoeverIsStillInTraining) {
  GameRun run;
  run.Play();
  // Saved before the restart, because the second start has to find a player in training.
  DataModule::DataManager::newUserData->playerGuideData->isTrainingComplete = false;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
  // Turned on between the two starts, so the panel checked below belongs to the second one.
  run.opensPacks = true;
  run.Restart();
  run.Seconds(3);
  EXPECT_TRUE(GameModule::PlayerProgress::IsInTraining());
  EXPECT_TRUE(run.Shows("NewMultistageNewcomerPackageV1Panel"));
}

// The pack's time begins when GetShowArenaPackData() first lists it, not when the arena is
// completed. So the dot is 0 with enough trophies, 1 after that call, 0 twenty days later, and 1
// again once the clock is back.
TEST(ShopRun, AnArenasPackBeginsWithTheFirstLookAndItsDotOutlivesAClockThatWasAhead) {
  GameRun run;
  run.Play();
  run.Seconds(1);
  auto& time = TimeModule::TimeManager::Instance();
  auto& shop = GameModule::ShopManager::Instance();
  const auto dot = [&] {
    shop.AskForRedDot();
    run.Seconds(3);
    return Pipwork::BadgeManager::Instance().GetBadgeNodeNumber(Pipwork::BadgeName::Feature_Arena);
  };
  DataModule::DataManager::newUserData->playerArenaData->userArenaDataList[1]->trophyNum =
      DataModule::DataManager::GlobalInfo->arenaInfos[1].completeTrophyRequire;
  EXPECT_EQ(dot(), 0);
  EXPECT_EQ(shop.GetShowArenaPackData().size(), 1u);
  EXPECT_EQ(dot(), 1);
  time.AddOffsetHours(24 * 20);
  EXPECT_EQ(dot(), 0);
  // Both shifts are 480 hours and cancel out. A pack that seemed to be over must not have been
  // ended for good meanwhile.
  time.AddOffsetHours(-24 * 20);
  EXPECT_EQ(dot(), 1);
}

// The battery was empty for one start: what ran goes on, and what would have begun then begins with the right date.
TEST(ShopRun, AClockThatShows1970EndsNoOffer) {
  GameRun run;
  run.Play();
  const auto now = [] { return TimeModule::TimeManager::Instance().GetNetworkTime(); };
  // Whole hours, with the rest cut off: a present time of 12:30 becomes 00:30 on the first of
  // January 1970, and the clock does not fall into 1969.
  const int hours = static_cast<int>((now() - engine::DateTime(1970, 1, 1)).TotalHours());
  // Offsets add up, so startAfter(-hours) and startAfter(hours) together bring the right time
  // back. The shift comes before the restart, since the start itself has to see that clock.
  const auto startAfter = [&](int shift) {
    TimeModule::TimeManager::Instance().AddOffsetHours(shift);
    run.Restart();
    run.Seconds(3);
  };
  // Looked up at each call, so that the checks after a restart do not use a record from before it.
  const auto shop = []() -> auto& {
    return *DataModule::DataManager::newUserData->playerShopData;
  };
  const auto core = []() -> auto& {
    return *DataModule::DataManager::newUserData->playerCoreData;
  };
  const auto entered = core().firstEnterGameTime;
  // Also called for its effect: asking for the list lets the time of a completed arena's pack
  // begin.
  const auto offered = [] { return GameModule::ShopManager::Instance().GetShowArenaPackData().size(); };
  const auto complete = [&](std::size_t arena) {
    DataModule::DataManager::newUserData->playerArenaData->userArenaDataList[arena]->trophyNum =
        DataModule::DataManager::GlobalInfo->arenaInfos[arena].completeTrophyRequire;
    SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerArenaData>();
  };
  complete(1);
  ASSERT_EQ(offered(), 1u);
  const auto began = shop().multistageNewcomerPackageData[0]->AppearTime;
  // An empty date stands for an offer that has not begun. It has to get its date from the start
  // with the right clock, not from 1970.
  shop().multistageNewcomerPackageData[2]->AppearTime = {};
  DataModule::PlayerShopData::Save();
  // The special offer, as for whoever watches videos.
  const auto special = StrConstants::TimerKeys::SpecialOffer;
  TimeModule::TimeManager::Instance().CreateTimer(special, engine::TimeSpan::Hours(24), true);

  startAfter(-hours);
  ASSERT_EQ(now().Year(), 1970);
  EXPECT_EQ(core().firstEnterGameTime, entered) << "a wrong clock can't tell";
  // Completed while the clock shows 1970. The call of offered() below gives its pack the chance to
  // begin at that date.
  complete(2);
  offered();
  auto& newcomers = GameModule::MultistageNewcomerPackageManager::Instance();
  EXPECT_TRUE(newcomers.isShowMultistageNewBieGiftPackPanel);
  // A purchase dated 1970. Counted from there, the awards of the later days would be due at once
  // when the right date returns.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::StarterpackPurchase,
                                                     shop().multistageNewcomerPackageData[1]->IAP_id);
  // As for whoever plays for the first time.
  core().firstEnterGameTime = now();
  const std::string byDays = "Feature_GiftChain2";
  // Taken off the list so that the next start has to decide again. Seen from a first entry in
  // 1970, decades would have been played.
  DataModule::DataManager::newUserData->playerGuideData->UserUnlockFeatureList.Remove(byDays);

  startAfter(hours);
  EXPECT_FALSE(GameModule::FeatureUnlockManager::Instance().IsUnlock(byDays, false));
  EXPECT_LT((now() - core().firstEnterGameTime).TotalSeconds(), 60);
  EXPECT_FALSE(GameModule::MultistageNewcomerPackageManager::Instance().IsAwardDue(1)) << "a gift a day";
  EXPECT_TRUE(GameModule::PacksTipManager::IsNewcomerWindowOpen());
  // What had a date before the clock went wrong keeps it, while the one without a date begins now.
  EXPECT_EQ(shop().multistageNewcomerPackageData[0]->AppearTime, began);
  EXPECT_LT((now() - shop().multistageNewcomerPackageData[2]->AppearTime).TotalSeconds(), 60);
  EXPECT_EQ(offered(), 2u);
  EXPECT_TRUE(GameModule::UserLablePushPackManager::Instance().HasSpecialOffer());
  for (const auto& pack : GameModule::ShopManager::Instance().GetShowArenaPackData()) {
    const auto timer = TimeModule::TimeManager::Instance().GetTimer(pack->TimeKey);
    EXPECT_TRUE(timer && !timer->IsCompleted()) << "the popup would close at once";
  }

  // Early, but a possible date, so it must stay as it is. startAfter(0) shifts nothing and just
  // restarts.
  const engine::DateTime early(2025, 6, 1);
  core().firstEnterGameTime = early;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  startAfter(0);
  EXPECT_EQ(core().firstEnterGameTime.Date(), early) << "before the first season";
}

TEST(ShopRun, AnOfferWaitsUntilTheRewardsOfThePurchaseThatBroughtItAreSeen) {
  GameRun run;
  run.Play();
  for (const char* arena : {"1002", "1003", "1004"}) GameModule::ArenaManager::Instance().UnLockArena(arena);
  run.Seconds(1);
  // Says yes at once, so no confirm panel stands between the purchase and its rewards.
  BFIAPManager::Instance().ask = [](const DataModule::GlobalIAPInfo&, BFIAPManager::Answer answer) { answer(true); };
  BFIAPManager::Instance().PurchaseProduct(IApId::HumanPack, "shop");
  run.Seconds(4);
  // One reward panel may follow another, so this goes on until none is left. The offer has to hold
  // back through all of them.
  while (run.Shows("NewRewardPanel")) {
    EXPECT_FALSE(run.Shows("NewElitePackGiftPackPanel"));
    run.Tap(run.Shows("NewGetNewCardPanel") ? "NewGetNewCardPanel/BG" : "NewRewardPanel/ConfirmBtn");
    run.Seconds(3);
  }
  EXPECT_TRUE(run.Shows("NewElitePackGiftPackPanel"));
}

TEST(ShopRun, WhatWasBoughtIsThereAfterAKill) {
  GameRun run;
  run.Play();
  run.Seconds(1);
  // The answer is set again for each purchase, so the one after the kill does not depend on what
  // was set before it.
  const auto buy = [&] {
    BFIAPManager::Instance().ask = [](const DataModule::GlobalIAPInfo&, BFIAPManager::Answer answer) { answer(true); };
    BFIAPManager::Instance().PurchaseProduct(IApId::Gem2, "shop");
    run.Seconds(0.5);
  };
  const int before = Gems();
  buy();
  run.Crash();
  // Read after the kill, so it is what the save kept. The first purchase counts double and the
  // second single: with 1000 and then 500 gems, twice + twice / 2 is 1500.
  const int twice = Gems() - before;
  EXPECT_GT(twice, 0);
  run.Seconds(1);
  buy();
  EXPECT_EQ(Gems() - before, twice + twice / 2);
}

// Killed while the store asks, and right after the answer.
TEST(ShopRun, TheGoodsAreThereAsSoonAsThePlayerSaysYes) {
  GameRun run;
  run.Play();
  run.Seconds(1);
  const int before = Gems();
  const auto ask = [&] {
    BFIAPManager::Instance().PurchaseProduct(IApId::Gem2, "shop");
    run.Seconds(1);
  };
  ask();
  // Killed with the question still open: nothing may have been given yet.
  run.Crash();
  EXPECT_EQ(Gems(), before);
  run.Seconds(1);
  ask();
  run.Tap("NewConfirmPanel/PopUp/DoneBtn");
  // Returns as soon as the balance rises, so the kill follows before some later save could help.
  run.Until([&] { return Gems() > before; }, 1, "the gems");
  const int after = Gems();
  run.Crash();
  EXPECT_EQ(Gems(), after);
}

}  // namespace

#pragma once

#include "engine/base/BigInt.h"
#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/SeasonData.h"
#include "game/data/records/UserWeeklyActivityData.h"

namespace DataModule {

// One card's battles, for reports.
struct CardBattleStatisticsData {
  RECORD(CardBattleStatisticsData);
  // With the card in the deck, while it was unlocked, and won with it in the deck.
  STORED_AS(nbrGameUsed, "ngu", int) = 0;
  STORED_AS(nbrGamePossible, "ngp", int) = 0;
  STORED_AS(nbrWin, "nw", int) = 0;
};

// The player's way through the game: battles, ranks, seasons, what happened when. The services that own the counters
// change them.
struct PlayerCoreData : BFServerBaseData {
  RECORD(PlayerCoreData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerCoreData";
  // Set once; the minimum before.
  STORED(firstEnterGameTime, engine::DateTime);
  STORED_AS(moraleNum, "mn", int) = 0;
  STORED_AS(moraleNewSystemIsHandle, "mnsih", bool) = false;
  STORED_AS(handledDanGetData, "hdgd", bool) = false;

  // Battles in all, this week and today.
  STORED_AS(PlayerGameCount, "pgc", int) = 0;
  STORED_AS(WonGameCount, "wgc", int) = 0;
  STORED(PlayerWeeklyPlayGameCount, int) = 0;
  STORED(PlayerWeeklyWonGameCount, int) = 0;
  STORED(PlayerDailyPlayGameCount, int) = 0;
  STORED(PlayerDailyWonGameCount, int) = 0;
  // Coins won today without a bet.
  STORED(DailyNoBetGoldEarned, int) = 0;

  // Ranks ever reached; see ReachedDan.
  STORED_AS(getSliverDan, "gsd", bool) = false;
  STORED_AS(getWoodDan, "gwd", bool) = false;
  STORED_AS(getBronzeDan, "gbd", bool) = false;
  STORED_AS(getGoldenDan, "ggd", bool) = false;
  STORED_AS(getPlatinumDan, "gpd", bool) = false;
  STORED_AS(getDiamondDan, "gdd", bool) = false;
  STORED_AS(getMasterDan, "gmd", bool) = false;
  STORED_AS(getGrandMasterDan, "ggmd", bool) = false;
  STORED_AS(getChallengerDan, "gcd", bool) = false;
  STORED_AS(getDiamondTwoStarDan, "gdtsd", bool) = false;
  STORED_AS(getDiamondThereStarDan, "gdtesd", bool) = false;
  STORED_AS(getMasterTwoStarDan, "gmtsd", bool) = false;
  STORED_AS(getMasterThereStarDan, "gmtesd", bool) = false;
  STORED_AS(getGrandMasterTwoStarDan, "ggmtsd", bool) = false;
  STORED_AS(getGrandMasterThereStarDan, "ggmtesd", bool) = false;

  // Timers of an older form have been moved to the time record.
  STORED_AS(playerTimeInfoConverted, "ptic", bool) = false;
  // The longest streaks ever.
  STORED_AS(userWinStreak, "uws", int) = 0;
  STORED_AS(userLoseStreak, "uls", int) = 0;
  // The first offers of packs have still to be shown.
  STORED_AS(isPopPacks, "ipps", bool) = false;
  // Rewards of the four marks of the experience bar: 1 coins, 2 gems.
  STORED_AS(nowExpProgressRewardConfig, "neprc", std::vector<int>);
  STORED_AS(hadFixedHexData, "hfhd", bool) = false;
  // An account has been linked at least once.
  STORED_AS(LoginSuccessfully, "lsuc", bool) = false;
  STORED_AS(lastHideLoginRedDotTime, "lhlrdt", engine::DateTime);
  // Claimed rewards of player levels, by row.
  STORED(UpgradeReward, engine::OrderedMap<std::string, bool>);
  STORED(TheHighestTrophy, engine::BigInt);
  STORED(seasonData, SeasonData);
  // Today's blessings.
  STORED(playerDayBless, std::vector<std::string>);
  // None until the activity begins.
  STORED(userWeeklyActivityData, std::shared_ptr<UserWeeklyActivityData>);
  STORED(WeeklyCardLastPopupDate, engine::DateTime);
  STORED(WeeklyCardDailyPopupCount, int) = 0;
  STORED_AS(cardBattleStatisticsDic, "cbsd", engine::OrderedMap<std::string, CardBattleStatisticsData>);

  // The flag of a rank from 1 to 15.
  bool& ReachedDan(int dan);
  // Draws what the four marks of the experience bar bring.
  void RollExpProgressRewards();

  void InitFromDefaults() override;
  void Init() override;

 private:
  void ReadOver(const Read& read) override;
};

}  // namespace DataModule

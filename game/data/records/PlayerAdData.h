#pragma once

#include "game/data/records/BFServerBaseData.h"

namespace DataModule {

// What rewarded adverts still give today.
struct PlayerAdData : BFServerBaseData {
  RECORD(PlayerAdData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerAdData";
  // Watched today for the pack after a battle, and how many may be.
  STORED_AS(WatchDailyGiftPackAdCount, "wdgpac", int) = 0;
  STORED(MaxWatchDailyGiftPackAdCount, int) = 0;
  // Left today.
  STORED_AS(WatchCoinAdCount, "wcac", int) = 0;
  STORED_AS(WatchWoodAdCount, "wwac", int) = 0;
  STORED_AS(WatchStoneAdCount, "wsac", int) = 5;
  // An advert between two screens was shown today.
  STORED(ShowInterstitialEd, bool) = false;

  void InitFromDefaults() override;
  void Init() override;
  // For a new day.
  void InitializeVideosNumber();
};

}  // namespace DataModule

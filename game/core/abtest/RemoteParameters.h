#pragma once

#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/Record.h"

namespace SDKModule {

// When interstitial adverts may follow a battle.
struct InterstitialInfoV1 {
  RECORD(InterstitialInfoV1);
  // None before so many minutes since the installation; 0 for no such limit.
  STORED(MinutesSinceInstall, int) = 0;
  STORED(TriggerWinEnabled, bool) = false;
  STORED(TriggerLoseEnabled, bool) = false;
  // A screen that announces the break comes first.
  STORED(IsAdBreakEnabled, bool) = false;
  // Players who have paid may get them too.
  STORED(IsPayingUserFilterEnabled, bool) = false;
};

struct SeasonConfigZandor {
  RECORD(SeasonConfigZandor);
  // Year, month and day.
  STORED(Season1StartTime, std::string) = "2025_10_27";

  engine::DateTime GetSeason1StartTime() const;
};

// What the publisher's remote configuration assigns to this player. A missing item is -1.
struct RemoteParameters {
  RECORD(RemoteParameters);
  // The tests that this player takes part in.
  STORED(cohorts, std::vector<std::string>);
  STORED(UnitsCountLimit, int) = -1;
  STORED(NewInterstitialAB_iOS, int) = -1;
  STORED(NewCardsV2, int) = -1;
  STORED(NewInterstitialAB, int) = -1;
  STORED(SeasonConfigZandor, struct SeasonConfigZandor);
  STORED(ChestImprove01, int) = -1;
  STORED(BattleOverhaulV1, int) = -1;
  STORED(PerformanceImproveV1, int) = -1;
  STORED(ArtVisualV1, int) = -1;
  STORED(LegendaryImproveV1, int) = -1;
  STORED(NewArtifactsPlay, int) = -1;
  STORED(NewArtifactsPlayV2, int) = -1;
  STORED(InterstitialInfoV1, struct InterstitialInfoV1);
  STORED(ShopImproveV2, int) = -1;
  STORED(ArenaBalanceV1, int) = -1;
  STORED(ArtifactsUnlockV1, int) = -1;
  STORED(NewTutorialV3, int) = -1;
  STORED(SurrenderFeature, int) = -1;
  STORED(SummonChanceImproveV1, int) = -1;
};

}  // namespace SDKModule

#pragma once

#include <string>
#include <string_view>

#include "game/core/abtest/RemoteParameters.h"
#include "game/core/startup/Singleton.h"

// The lists from which the getters come, and their names for configured texts.
// Concluded tests: everybody plays the variant that won.
// clang-format off
#define ABTEST_ALWAYS_ON(FLAG) \
  FLAG(ArenaIsBTest) FLAG(LevelIsBTest) FLAG(MinesCountIsBTest) FLAG(ArenaDifficultyV2IsBTest) FLAG(AdsLimitTo8On) \
  FLAG(FundSystemIsOn) FLAG(SelectableOfferIsOn) FLAG(NewMapIsBTest) FLAG(ArtifactsSystemIsBTest) \
  FLAG(StackedStarterPackIsBTest) FLAG(ArtifactsImproveAbIsOn) FLAG(NewArenaProcessIsBTest) FLAG(UniversalCardsIsOn) \
  FLAG(ArenaPackIsB) FLAG(UserSegmentationABIsBTest) FLAG(SalesPurchaseLimitIsBTest) FLAG(NewMainCity2) \
  FLAG(NewMachineCardIsB) FLAG(NewCardsV1IsB) FLAG(WeeklyCardEventIsB) FLAG(SeasonIsBTest) \
  FLAG(BalanceAdjustment02IsBTest) FLAG(NewAbilitySystemAbIsOn) FLAG(CoinBalanceIsBTest) \
  FLAG(DoubleGemsOnFirstPurchaseIsBTest) FLAG(MysticMarketIsOn) FLAG(ResourceEconomyV1IsBTest) \
  FLAG(ShopImproveV1IsBTest) FLAG(WeeklyClashImprove01IsBTest) FLAG(ArenaRewardImprove01) \
  FLAG(NewbieTutorialIsBTest) FLAG(GamePlayImprove01IsBTest) FLAG(LegendaryTileV1IsBTest) \
  FLAG(IAPRewardAdjustment01) FLAG(BottomChestUIIsBTest) FLAG(NoBetIsBTest) FLAG(GameCenterIsBTest) \
  FLAG(StarterPackImproveV1IsBTest) FLAG(WeeklyHeroPackImproveV1) FLAG(WeeklyHeroImproveV2IsBTest)
#define ABTEST_ALWAYS_OFF(FLAG) \
  FLAG(CardIsBTest) FLAG(NewMainCitySystemIsBTest) FLAG(DynamicCoinsOn) FLAG(NewMoraleSystemIsBTest) \
  FLAG(AbilityTreeSystemIsOn) FLAG(MaxArtifactUsageIsOn) FLAG(BalanceAdjustment01IsBTest) \
  FLAG(ChainRewardsIAPIsBTest) FLAG(ChainRewards2IsBTest) FLAG(AbilitiesInAdvanceIsBTest) \
  FLAG(FundRewardsImproveIsB) FLAG(InterstitialABIsB) FLAG(NewHexaTypeABIsBTest) FLAG(BalanceAdjustment03IsBTest) \
  FLAG(Dailybless_onIsBTest) FLAG(ShopImproveV2IsBTest) FLAG(WeeklyClashImprove02IsBTest) \
  FLAG(GamePlayImprove01IsCTest) FLAG(GoldMinePrice01IsBTest) FLAG(GoldMinePriceV2IsBTest) \
  FLAG(GoldMineRevampV1IsBTest) FLAG(HigherViewIsBTest) FLAG(HigherViewV2IsBTest) FLAG(DynamicDifficulty01IsBTest) \
  FLAG(UnitCollisionEnableIsBTest)
// clang-format on
// Tests that still run, and when a player is in their second group.
#define ABTEST_REMOTE(FLAG)                                                                               \
  FLAG(NewCardsV2IsB, parameters_.NewCardsV2 == 1)                                                        \
  FLAG(NewInterstitialAbIsOn, parameters_.NewInterstitialAB > 0)                                          \
  FLAG(NewInterstitialAB_iOSAbIsOn, parameters_.NewInterstitialAB_iOS > 0)                                \
  FLAG(ArenaBalanceV1IsBTest, parameters_.ArenaBalanceV1 > 0)                                             \
  FLAG(ArtifactsUnlockV1IsBTest, parameters_.ArtifactsUnlockV1 > 0)                                       \
  FLAG(NewTutorialV3IsBTest, parameters_.NewTutorialV3 > 0)                                               \
  FLAG(SurrenderFeatureIsBTest, parameters_.SurrenderFeature > 0)                                         \
  FLAG(SummonChanceImproveV1IsBTest, parameters_.SummonChanceImproveV1 > 0)                               \
  FLAG(ChestImprove01IsBTest, parameters_.ChestImprove01 > 0)                                             \
  FLAG(BattleOverhaulV1IsBTest, parameters_.BattleOverhaulV1 > 0)                                         \
  FLAG(PerformanceImproveV1IsBTest, parameters_.PerformanceImproveV1 > 0)                                 \
  FLAG(ArtVisualV1IsBTest, parameters_.ArtVisualV1 > 0)                                                   \
  FLAG(ShouldUseUpgradeCardPanelNewUI, BattleOverhaulV1IsBTest() && ArtVisualV1IsBTest())                 \
  FLAG(ShouldUseUpgradeCardPanelNewUIOldTalent, !BattleOverhaulV1IsBTest() && ArtVisualV1IsBTest())       \
  FLAG(ShouldUseUpgradeCardPanelNewTalent, BattleOverhaulV1IsBTest() && !ArtVisualV1IsBTest())            \
  FLAG(LegendaryImproveV1IsBTest, parameters_.LegendaryImproveV1 > 0)                                     \
  FLAG(NewArtifactsPlayIsBTest, parameters_.NewArtifactsPlayV2 == 1 || parameters_.NewArtifactsPlay == 1) \
  FLAG(NewArtifactsPlayV2IsBTest, parameters_.NewArtifactsPlayV2 == 1)                                    \
  FLAG(UnitsCountIsBTest, parameters_.UnitsCountLimit == 1)

namespace SDKModule {

// Tells which variant of a feature this player gets. All answers hold for the whole run.
class ABTestManager : public Wayfinch::Singleton<ABTestManager> {
 public:
  // Reads this file of local test flags instead of the shipped one, from the next Init on.
  static void UseFile(std::string path);
  // The file's flags, but in this art.
  static void UseArt(bool newest);

  // Fetches the parameters; until then no test runs.
  engine::Task<> Init() override;
  bool hadGetAbTestValue = false;

#define FLAG(name)               \
  static constexpr bool name() { \
    return true;                 \
  }
  ABTEST_ALWAYS_ON(FLAG)
#undef FLAG
#define FLAG(name)               \
  static constexpr bool name() { \
    return false;                \
  }
  ABTEST_ALWAYS_OFF(FLAG)
#undef FLAG
  static constexpr int FiefBalance01TestValue() {
    return 1;
  }
  static constexpr int GamePlayImproveV2Variant() {
    return 0;
  }

#define FLAG(name, condition) \
  bool name() const {         \
    return condition;         \
  }
  ABTEST_REMOTE(FLAG)
#undef FLAG
  // The panel in which cards are upgraded.
  std::string_view UpgradeCardPanelPath() const;

  // Whether the player takes part in this test; names compare exactly.
  bool GetTestVariantIsOpen(std::string_view testName) const;
  const InterstitialInfoV1& GetInterstitialInfoV1() const {
    return parameters_.InterstitialInfoV1;
  }
  const SeasonConfigZandor& seasonConfigZandor() const {
    return parameters_.SeasonConfigZandor;
  }

  // For developers: writes the running tests into the log.
  void ShowAllAB() const;

 private:
  RemoteParameters parameters_;
};

}  // namespace SDKModule

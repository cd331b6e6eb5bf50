// Keys, kinds and codes.
#pragma once

#include "game/core/constants/Constants.h"

namespace StrConstants {

// Holds fixed texts in one struct per subject, so that code can name a constant instead of
// repeating a literal. Entries with an equals sign spell out their text, which may differ from the
// identifier in case or wording, so changing the literal changes what is compared while renaming
// the identifier doesn't. AStarTags holds integers instead, and IApId adds two functions that work
// on product ids. The structs don't depend on each other and some texts occur in more than one, so
// the struct has to tell which meaning is wanted.
struct AssetsFirstChar {
  CONSTANTS(Card = "1", Resources = "2", Prop = "3", Box = "4", RandomCard = "5", Banner = "6", Expression = "7");
};

// This set differs from the RareLevel_ entries in CommonSymbols: UR is here but not there, and
// SSSR is there but not here. One can't stand in for the other.
struct RareLevels {
  CONSTANTS(NAMED(N), NAMED(R), NAMED(SR), NAMED(SSR), NAMED(UR));
};

// The text of Resource starts with a small letter, so a case-sensitive comparison with "Resource"
// fails.
struct ResourcesType {
  CONSTANTS(NAMED(Display), Resource = "resource");
};

// Resource has the same text as ResourcesType::Resource, so the text alone doesn't tell which of
// the two sets it came from.
struct InfoTypes {
  CONSTANTS(Resource = "resource", CoreUpgrade = "coreUpgrade");
};

// The seven entries match the kinds in AssetsFirstChar but stand in another order, so a position
// here can't be turned into a digit there: ApplyRewardResources comes first, while Resources is
// "2".
struct RewardClass {
  CONSTANTS(NAMED(ApplyRewardResources), NAMED(ApplyRewardHeroCard), NAMED(ApplyRewardRandomHeroCard),
            NAMED(ApplyRewardProp), NAMED(ApplyRewardBox), NAMED(ApplyRewardBanner), NAMED(ApplyRewardExpression));
};

// Most texts are lower case with underscores, but Idle_Double is "Idle_double" with a capital I.
// Use the constant rather than deriving the text from the pattern.
struct RvRewardType {
  CONSTANTS(Free_Gems = "free_gems", Free_Coins = "free_coins", Free_Woods = "free_woods", Free_Stones = "free_stones",
            NAMED(Epic_Card), Reduce_Chest_UnlockTime = "reduce_chest_unlocktime",
            Refresh_Daily_Shop = "refresh_daily_shop", Refresh_Daily_Bless = "refresh_daily_bless",
            Success_Pack = "success_pack", Shop_Lottery = "shop_lottery", Defeat_Pack = "defeat_pack",
            Morale_Keep = "morale_keep", Morale_Double = "morale_double", Idle_Double = "Idle_double");
};

// ArenaGiftPack keeps its capitals while the other three texts are lower case, so lowering the
// case of an input before comparing would lose that match.
struct BattleBannerType {
  CONSTANTS(BannerTypeEnemy = "enemy", BannerTypePlayer = "player", BannerTypeDefault = "default",
            BannerTypeArenaGiftPack = "ArenaGiftPack");
};

struct CollectNames {
  CONSTANTS(NAMED(CollectCoin), NAMED(GamePanelCoin), NAMED(InBattleWoodLeft), NAMED(InBattleWoodRight),
            NAMED(CollectStar), NAMED(CollectGem), NAMED(CollectStamina));
};

struct MaskPanelKeys {
  CONSTANTS(NAMED(BattGameEndShowMask), NAMED(GiftPackage), NAMED(SummonMask), NAMED(HomelLand), NAMED(Login),
            NAMED(DefaultMaskKey), NAMED(ArenaProgress), NAMED(CheckTutorial), NAMED(TutorialStepInputLock),
            NAMED(SeasonLeaderboard), NAMED(GiftChain2Animation));
};

struct PanelsMethods {
  CONSTANTS(NAMED(ShowCheat), NAMED(SetLoadingIconActive), NAMED(ChangeShowFundType));
};

// GiftChain2 has the text "GiftChain2CutDownKey", so a timer stored under that key isn't found by
// the identifier's spelling.
struct TimerKeys {
  CONSTANTS(NAMED(TimeToZeroKey), NAMED(TimeToZeroKeyStandardNetworkTime), NAMED(TimeToWeekKey),
            NAMED(TimeToRefreshADKey), NAMED(NewBieGiftPackKey), NAMED(ShopLotteryTimer), NAMED(CanGiftPackagePushKey),
            NAMED(GiftPackagePushOffsetKey), NAMED(GiftPackagePushCountdownKey), NAMED(MoraleWeeklyCard),
            NAMED(SpecialOffer), NAMED(ElitePack), NAMED(MainCityIdleTimer), GiftChain2 = "GiftChain2CutDownKey");
};

// The leading underscore of "_StartTime" and "_TargetEndTime" is part of the text and has to be
// kept when a key is built or searched for.
struct DataKeys {
  CONSTANTS(NAMED(PlayerInstalledVersion), NAMED(UserDataJsonKey), NAMED(TestOffsetHours), NAMED(TimerKeysKey),
            StartTimeKey = "_StartTime", TargetEndTimeKey = "_TargetEndTime");
};

struct FeatureExtraDataId {
  CONSTANTS(NAMED(CycleType_CurrentIndex), NAMED(CycleType_CycleStartTime), NAMED(CycleType_CurrentFeature),
            NAMED(CycleType_RemainingActiveTime));
};

// SeasonBattleBannerDefaultValue is one text with two numbers in it: split at the comma, "5,4"
// gives 5 and 4. The default id is a text too, and the square brackets belong to the placeholder.
struct FundExtraDataId {
  CONSTANTS(NAMED(SeasonFundSeasonId), SeasonBattleBannerPlaceholder = "[SeasonBattleBanner]",
            SeasonBattleBannerDefaultId = "20006", SeasonBattleBannerDefaultValue = "5,4");
};

struct GameSettingConfigId {
  CONSTANTS(NAMED(WeeklyUnlockPVPWinRequirement), NAMED(SeasonDefaultBattleCount), NAMED(NormalPVPWinExp),
            NAMED(NormalPVPLoseExp), NAMED(SeasonPVPWinExp), NAMED(SeasonPVPLoseExp), NAMED(NormalPVPWinSeasonPassExp),
            NAMED(DailySPPointsMatches));
};

// Each text is its identifier with a small first letter. JSON names are case-sensitive, so looking
// up "ProjectileCount" doesn't find a member "projectileCount", and a text changed here no longer
// matches data written with the old one.
struct TalentV3ConfigJsonKeys {
  CONSTANTS(ResetOnTrigger = "resetOnTrigger", RefreshDurationOnTrigger = "refreshDurationOnTrigger",
            ConsumeStacksOnTrigger = "consumeStacksOnTrigger", ProjectileCount = "projectileCount",
            SummonCount = "summonCount", MaxTargets = "maxTargets", DamageScale = "damageScale", Radius = "radius",
            IntervalSec = "intervalSec", AngleOffset = "angleOffset", DashDistance = "dashDistance", Chance = "chance",
            RedirectRatio = "redirectRatio", HealPercentPerSecond = "healPercentPerSecond",
            SummonUnitId = "summonUnitId", StatusId = "statusId", ZoneEffectId = "zoneEffectId",
            ActiveCast = "activeCast", AnimationKey = "animationKey", FallbackAnimationKey = "fallbackAnimationKey",
            Buffs = "buffs");
};

struct TaskConditionType {
  CONSTANTS(NAMED(WatchAd), NAMED(UpgradeAbility), NAMED(MergeEquipment), NAMED(CraftEquipment),
            NAMED(OpenAbilityChest), NAMED(OpenHeroChest), NAMED(StartChapterGame), NAMED(SweepChapterGame),
            NAMED(ClaimIdleReward), NAMED(Login));
};

struct TaskType {
  CONSTANTS(NAMED(DailyTask), NAMED(AchievementTask), NAMED(MainTask));
};

// MaskPanelKeys has a constant with this struct's name; that one is a single key, this one a set.
struct SeasonLeaderboard {
  CONSTANTS(NAMED(Season), NAMED(WeeklyClash));
};

struct GameCenterLeaderboardIds {
  CONSTANTS(Default = "default_leaderboard");
};

// Only Spanish and Chinese carry a region. A locale such as "fr-FR" therefore matches only after
// its region is cut off, but cutting "zh-TW" down to "zh" would lose the difference between the
// two Chinese entries.
struct LanguageCode {
  CONSTANTS(En = "en", EsEs = "es-ES", Ru = "ru", Ja = "ja", De = "de", Pt = "pt", Ko = "ko", Fr = "fr", ZhCn = "zh-CN",
            ZhTw = "zh-TW", Vi = "vi", Id = "id", Tr = "tr", Th = "th", It = "it", Tl = "tl");
};

struct MetricsIDs {
  CONSTANTS(NAMED(custom_unlock_arena), NAMED(custom_days_first_purchase));
};

// The win and lose texts have the outcome in the middle, so neither starts with
// "endbattle_auto_popup". A prefix test for EndBattleAutoPopup misses both; compare with each
// constant.
struct IAPPlacement {
  CONSTANTS(MainMenu = "main_menu", Shop = "shop", Territory = "territory", WeeklyClash = "weekly_clash",
            LoginAutoPopup = "login_auto_popup", EndBattleAutoPopup = "endbattle_auto_popup",
            WinAutoPopup = "endbattle_win_auto_popup", LoseAutoPopup = "endbattle_lose_auto_popup",
            TimingPush = "timing_push");
};

// These are plain numbers, not bits: PlayerWall | EnemyWall is 3, the same number as PlayerBuild.
// A mask of several tags needs a shift for each, as in 1 << EnemyBuild, which is 16.
struct AStarTags {
  static constexpr int BasicGround = 0, PlayerWall = 1, EnemyWall = 2, PlayerBuild = 3, EnemyBuild = 4;
};

// Identifiers and id endings don't always agree: AllFetterGiftPack ends in "allfactionpack", and
// GiftChain1_1 in "heroshoard1". RuneStonePack1 to 3 hold the ids with "new" in them,
// OldRuneStonePack1 to 3 those without, so a comparison with one group misses the other.
// NormalizeRuneStonePackId returns a string of its own, which stays valid after the text behind
// its argument is gone.
struct IApId {
  CONSTANTS(NewbiewPack = "com.tovrin.brackenfall.newbiewpack", HumanPack = "com.tovrin.brackenfall.humanpack",
            OrcPack = "com.tovrin.brackenfall.orcpack", UndeadPack = "com.tovrin.brackenfall.undeadpack",
            ArtifactPack = "com.tovrin.brackenfall.artifacts",
            AllFetterGiftPack = "com.tovrin.brackenfall.allfactionpack", Gem1 = "com.tovrin.brackenfall.gem1",
            Gem2 = "com.tovrin.brackenfall.gem2", Gem3 = "com.tovrin.brackenfall.gem3",
            Gem4 = "com.tovrin.brackenfall.gem4", Gem5 = "com.tovrin.brackenfall.gem5",
            Gem6 = "com.tovrin.brackenfall.gem6", abilityfund = "com.tovrin.brackenfall.abilityfund",
            summonfund = "com.tovrin.brackenfall.artifactsummonfund", cardfund = "com.tovrin.brackenfall.cardfund",
            maincitypass = "com.tovrin.brackenfall.maincitypass.advanced",
            maincitypasspro = "com.tovrin.brackenfall.maincitypass.premium",
            CardCustomPack = "com.tovrin.brackenfall.selectablecardpack",
            ArtifactCustomPack = "com.tovrin.brackenfall.selectableartifactspack",
            ResourcesLuxuryPack = "com.tovrin.brackenfall.deluxeresourcespack",
            GiftChain1_1 = "com.tovrin.brackenfall.heroshoard1", GiftChain1_2 = "com.tovrin.brackenfall.heroshoard2",
            GiftChain1_3 = "com.tovrin.brackenfall.heroshoard3", GiftChain1_4 = "com.tovrin.brackenfall.heroshoard4",
            GiftChain1_5 = "com.tovrin.brackenfall.heroshoard5", starterpack1 = "com.tovrin.brackenfall.starterpack1",
            starterpack2 = "com.tovrin.brackenfall.starterpack2", starterpack3 = "com.tovrin.brackenfall.starterpack3",
            moraleweeklycard = "com.tovrin.brackenfall.moraleweeklycard",
            UniversalCard_1 = "com.tovrin.brackenfall.universalcards1",
            UniversalCard_2 = "com.tovrin.brackenfall.universalcards2",
            UniversalCard_3 = "com.tovrin.brackenfall.universalcards3",
            UniversalCard_4 = "com.tovrin.brackenfall.universalcards4",
            SpecialOffer = "com.tovrin.brackenfall.specialoffer", ElitePack = "com.tovrin.brackenfall.elitepack",
            SeasonPass = "com.tovrin.brackenfall.seasonpass", MachinePack = "com.tovrin.brackenfall.machinepack",
            CommonCardPack = "com.tovrin.brackenfall.commoncardpack",
            RuneStonePack1 = "com.tovrin.brackenfall.newrunestonepack1",
            RuneStonePack2 = "com.tovrin.brackenfall.newrunestonepack2",
            RuneStonePack3 = "com.tovrin.brackenfall.newrunestonepack3",
            OldRuneStonePack1 = "com.tovrin.brackenfall.runestonepack1",
            OldRuneStonePack2 = "com.tovrin.brackenfall.runestonepack2",
            OldRuneStonePack3 = "com.tovrin.brackenfall.runestonepack3",
            WeeklyHeroPack1 = "com.tovrin.brackenfall.weeklyheropack1",
            WeeklyHeroPack2 = "com.tovrin.brackenfall.weeklyheropack2",
            WeeklyHeroPack3 = "com.tovrin.brackenfall.weeklyheropack3");

  // The three packs exist under an old and a new id each.
  static bool IsRuneStonePack(std::string_view productId);
  // The new id for an old one; any other text as it is.
  static std::string NormalizeRuneStonePackId(std::string_view productId);
};

}  // namespace StrConstants

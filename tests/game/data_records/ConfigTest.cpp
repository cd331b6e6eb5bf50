/*
 * Runs the choice of a device profile on invented devices, checks what the resulting tier does to
 * the picture, and reads typed game settings. Device facts go into a selector, the selector into a
 * RuntimeDeviceProfileService, and the service answers with profile, tier or refusal. For the
 * picture, a selector with a fixed tier takes that place, and the applier writes the outcome to
 * engine::Quality::Shared(). That object and the screen size outlive a test, so the test that
 * changes them sets them again at its end.
 */
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/render/Quality.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panels.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/config/DevicePerformanceSettingsApplier.h"
#include "game/data/config/DeviceProfileService.h"
#include "game/data/config/GameConfigManager.h"

namespace {

using namespace JQDeviceProfiles;

// Silences the log for a scope. SetHandler returns the handler it replaces, and the destructor
// puts that one back, also when an assertion leaves the test early. It needs a named variable: a
// temporary would end at once.
struct Quiet {
  ~Quiet() { engine::Log::SetHandler(before); }
  engine::Log::Handler before = engine::Log::SetHandler([](auto...) {});
};

FAndroidCommonDeviceProfileConfig Rules() {
  FAndroidCommonDeviceProfileConfig rules;
  // The literal needs its own delimiter, because the pattern for Painter contains a closing
  // parenthesis followed by a quote. The white list entry with SRC_Wrong stands first, so the
  // search has to get past it. In the next one the order of the matches counts: the second
  // compares the number that the regex before it has captured.
  const engine::Result<> read = engine::ReadJson(R"json({
    "MaxScore": 100,
    "GradeScoreProfileName": [{"ProfileName": "weak", "DeviceTier": "Grade04", "Score": 20},
                              {"ProfileName": "fair", "DeviceTier": "Grade03", "Score": 50},
                              {"ProfileName": "best", "DeviceTier": "Grade01", "Score": 70}],
    "GradeScoreTypePercentage": [{"value": 0.25}, {"value": 0.25}, {"value": 0.25}, {"value": 0.25}],
    "GradeMatchProfile": [
      {"ScoreType": "GST_Memory", "Score": 10,
       "Match": [{"SourceType": "SRC_MemorySizeInGB", "CompareType": "CMP_LessEqual", "MatchString": "16"}]},
      {"ScoreType": "GST_Memory", "Score": 90,
       "Match": [{"SourceType": "SRC_MemorySizeInGB", "CompareType": "CMP_GreaterEqual", "MatchString": "8"}]},
      {"ScoreType": "GST_CPUCore", "Score": 100,
       "Match": [{"SourceType": "SRC_CPUCoreNum", "CompareType": "CMP_Equal", "MatchString": "64"}]},
      {"ScoreType": "GST_Nothing", "Score": 100, "Match": []}],
    "GradeMatchProfileWhiteList": [
      {"Profile": "broken", "DeviceTier": "Grade01",
       "Match": [{"SourceType": "SRC_Wrong", "CompareType": "CMP_Equal", "MatchString": ""}]},
      {"Profile": "painter-7", "DeviceTier": "Grade02",
       "Match": [{"SourceType": "SRC_GpuFamily", "CompareType": "CMP_Regex", "MatchString": "^Painter (\\d+)"},
                 {"SourceType": "SRC_PreviousRegexMatch", "CompareType": "CMP_Greater", "MatchString": "6"}]}]})json",
                                                 rules);
  EXPECT_TRUE(read) << read.Error();
  return rules;
}

TEST(DeviceProfiles, KnownDevicesGoBeforeScores) {
  const Quiet quiet;
  // Four dimensions weigh a quarter each. Unscored they give 4 * 12.5 = 50, just enough for
  // "fair". With 12 GB the memory counts 90: 22.5 + 37.5 = 60, where the earlier rule would give
  // 40 and "weak". With 64 cores as well it is 22.5 + 25 + 25 = 72.5, "best". Painter 7 is on the
  // white list, so its 2 GB don't matter; Painter 5 fails the test for more than 6.
  const std::tuple<DeviceFacts, const char*, EDeviceTier> cases[] = {
      // Nothing is scored: half of the highest score in every dimension.
      {{}, "fair", EDeviceTier::Mid},
      // Of two rules that fit, the later one counts.
      {{.MemorySizeInGB = "12"}, "fair", EDeviceTier::Mid},
      {{.MemorySizeInGB = "12", .CPUNumCores = "64"}, "best", EDeviceTier::VeryHigh},
      {{.MemorySizeInGB = "2"}, "weak", EDeviceTier::Low},
      {{.GPUFamily = "Painter 7", .MemorySizeInGB = "2"}, "painter-7", EDeviceTier::High},
      {{.GPUFamily = "Painter 5"}, "fair", EDeviceTier::Mid}};
  for (const auto& [facts, profile, tier] : cases) {
    const RuntimeDeviceProfileService service(std::make_unique<AndroidDeviceProfileSelector>(facts, Rules()));
    EXPECT_EQ(service.FindMatchingProfile(), profile);
    EXPECT_EQ(service.GetDeviceGrade(), tier);
  }
  const RuntimeDeviceProfileService lawless(
      std::make_unique<AndroidDeviceProfileSelector>(DeviceFacts(), FAndroidCommonDeviceProfileConfig()));
  EXPECT_EQ(lawless.GetDeviceGrade(), EDeviceTier::VeryLow);
  EXPECT_THROW(RuntimeDeviceProfileService(nullptr), engine::ArgumentError);
}

TEST(DeviceProfiles, ModelsAreKnownByTheirNumbers) {
  const Quiet quiet;
  // A space after the number does no harm. An unknown family gets the lowest tier whatever its
  // number, but unlike iPhone5,1 it isn't refused.
  const std::tuple<const char*, EDeviceTier, bool> models[] = {{"iPhone5,1", EDeviceTier::VeryLow, true},
                                                               {"iPhone11,8", EDeviceTier::Mid, false},
                                                               {"iPad5,2 ", EDeviceTier::Low, false},
                                                               {"iPad8,3", EDeviceTier::High, false},
                                                               {"Toaster14,5", EDeviceTier::VeryLow, false}};
  for (const auto& [model, tier, isRefused] : models) {
    const RuntimeDeviceProfileService service(
        std::make_unique<IOSDeviceProfileSelector>(DeviceFacts{.DeviceModel = model}));
    EXPECT_EQ(service.GetDeviceGrade(), tier) << model;
    EXPECT_EQ(service.IsInBlackList(), isRefused) << model;
  }
}

TEST(DeviceProfiles, SetTheCostOfThePicture) {
  const Quiet quiet;
  struct Selector : DevelopmentDeviceProfileSelector {
    explicit Selector(EDeviceTier tier) : tier(tier) {}
    EDeviceTier GetDeviceGrade() const override { return tier; }
    EDeviceTier tier;
  };
  // Returns a copy of the shared quality, so that a result stays as it was when the next tier is
  // applied.
  const auto apply = [](EDeviceTier tier) {
    const RuntimeDeviceProfileService service(std::make_unique<Selector>(tier));
    GameConfigModule::DevicePerformanceSettingsApplier(service).ApplyOptimalPerformanceSettings();
    return engine::Quality::Shared();
  };
  engine::Panels::SetScreen(1080, 2400);
  const engine::Quality high = apply(EDeviceTier::Mid), low = apply(EDeviceTier::Low),
                        least = apply(EDeviceTier::VeryLow);
  EXPECT_EQ(high.frameRate, 60);
  EXPECT_FLOAT_EQ(high.renderScale, 0.9f);
  EXPECT_EQ(low.frameRate, 50);
  EXPECT_EQ(low.detailLimit, 200);
  EXPECT_FLOAT_EQ(low.renderScale, 0.75f);
  EXPECT_FLOAT_EQ(low.Limit(1080, 2400), 1);
  // 2400 by 1080 becomes 1920 by 864, also when a small window is made so large later.
  EXPECT_FLOAT_EQ(least.renderScale, 0.75f);
  // Both sides are already below 1920, so nothing is scaled down.
  EXPECT_FLOAT_EQ(least.Limit(402, 828), 1);
  EXPECT_FLOAT_EQ(least.Limit(1080, 2400), 0.8f);
  engine::Quality::Shared() = {};
  engine::Panels::SetScreen(1080, 2220);
}

TEST(GameConfig, SettingsHaveOneTypeEach) {
  const Quiet quiet;
  DataModule::DataManager::Instance().LoadConfig().Forget();
  auto& config = GameConfigModule::GameConfigManager::Instance();
  using StrConstants::GameSettingConfigId;
  EXPECT_GT(config.GetConfigInt(GameSettingConfigId::NormalPVPWinExp), 0);
  // A number isn't turned into text on request: the wrong type throws, and so does an unknown
  // name.
  EXPECT_THROW(config.GetConfigStr(GameSettingConfigId::NormalPVPWinExp), engine::InvalidCast);
  EXPECT_THROW(config.GetConfigInt("Nothing"), engine::ArgumentError);
  engine::Scene::Clear();
}

}  // namespace

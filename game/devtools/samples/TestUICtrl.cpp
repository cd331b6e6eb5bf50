// What the rules for devices say of this one, and of others.
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/json/Json.h"
#include "engine/storage/Shipped.h"
#include "game/data/config/DeviceProfileService.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/devtools/tools/ToolPage.h"

namespace JQDeviceProfiles {
namespace {

// Some are kept with a blank behind them, as they are reported.
constexpr std::string_view kModels =
    "iPhone5,1;iPhone5,2;iPhone5,3;iPhone5,4;iPhone6,1;iPhone6,2;iPhone7,1;iPhone7,2;iPhone8,1;iPhone8,2;iPhone8,3;"
    "iPhone8,4;iPhone9,1;iPhone9,2;iPhone9,3;iPhone9,4;iPhone10,1;iPhone10,2;iPhone10,3;iPhone10,4;iPhone10,5;"
    "iPhone10,6;iPhone11,2;iPhone11,4 ;iPhone11,6 ;iPhone11,8;iPod5,1;iPod7,1;iPad2,1;iPad2,2;iPad2,3;iPad2,4;iPad3,1;"
    "iPad3,2;iPad3,3;iPad2,5;iPad2,6;iPad2,7;iPad3,4;iPad3,5;iPad3,6;iPad4,1;iPad4,2;iPad4,3;iPad4,4;iPad4,5;iPad4,6;"
    "iPad4,7;iPad4,8;iPad4,9;iPad5,1;iPad5,2 ;iPad5,3 ;iPad5,4;iPad6,3 ;iPad6,4 ;iPad6,7 ;iPad6,8 ;iPad6,11 ;iPad6,12;"
    "iPad7,1 ;iPad7,2;iPad7,3 ;iPad7,4;iPad7,5 ;iPad7,6;iPad8,1;iPad8,2 ;iPad8,3;iPad8,4 ;iPad8,5 ;iPad8,6;iPad8,7;"
    "iPad8,8";

// Runs every model of the list through the shipped rules and logs one line for each, with the
// profile and tier found.
void TestIOS() {
  engine::Log::Info("TestIOS");
  FIOSCommonDeviceProfileConfig rules;
  const auto text = engine::Shipped::Read("IOSCommonDeviceProfileConfig.json");
  // The text is parsed only if it could be read, and either failure ends up in the same result, so
  // one check covers both.
  const engine::Result<> read = text ? engine::ReadJson(*text, rules) : engine::Failure{text.Error()};
  if (!read) return engine::Log::Error(read.Error());
  for (const std::string_view model : engine::Split(kModels, ';')) {
    const FIOSProfileMatch* match = MatchModel(rules, model);
    // VeryLow stands both for a model that no rule matches and for a match whose grade cannot be
    // parsed. The first of these also has an empty profile in its line.
    const EDeviceTier tier =
        match ? DeviceTierGradeHelper::TryParseGrade(match->DeviceTier).value_or(EDeviceTier::VeryLow)
              : EDeviceTier::VeryLow;
    engine::Log::Info(engine::Format("{0} {1} {2}", model, match ? match->Profile : "", engine::EnumName(tier)));
  }
}

// Tries made-up GPU names on the two ways of matching, the white list and the scores, and logs
// both answers under the same prefix.
void TestAndroid() {
  engine::Log::Info("TestAndroid");
  const FAndroidCommonDeviceProfileConfig rules = AndroidDeviceProfileSelector::LoadRules();
  for (const char* gpu : {"NVIDIA Tegra", "PowerVR", "Adreno (TM) 700", "Mali-G88", "GPUTest"}) {
    // New facts for each GPU, so that the memory and processor figures set further down do not
    // reach the next one's white list check.
    DeviceFacts facts;
    facts.GPUFamily = gpu;
    const std::string said = std::string("OutProfileName") + gpu;
    // Only the GPU family is set at this point; the other facts still have their defaults.
    engine::Log::Info(said + MatchList(rules.GradeMatchProfileWhiteList, facts));
    facts.MemorySizeInGB = "3";
    facts.CPUNumCores = "4";
    facts.CPUMaxFreq = "1200";
    engine::Log::Info(said + MatchScores(rules, facts));
  }
}

void ShowDevice(GameModule::DebugPage& page) {
  const IDeviceProfileService& service = IDeviceProfileService::Shared();
  const DeviceFacts& facts = service.Facts();
  // The label's function keeps its own copy of the value, since the argument is gone once tell
  // returns. The rows therefore show the facts as they were when the page was built.
  const auto tell = [&](const char* name, std::string value) { page.Label(name, [value] { return value; }); };
  tell("ProfileName", service.FindMatchingProfile());
  tell("Grade", std::string(engine::EnumName(service.GetDeviceGrade())));
  tell("GPUFamily", facts.GPUFamily);
  tell("GLVersion", facts.GLVersion);
  tell("DeviceModel", facts.DeviceModel);
  tell("DeviceMake", facts.DeviceMake);
  tell("OSVersion", facts.OSVersion);
  tell("MemorySizeInGB", facts.MemorySizeInGB);
  tell("CPUNumCores", facts.CPUNumCores);
  tell("CPUMaxFreq", facts.CPUMaxFreq);
  tell("BlackList", service.IsInBlackList() ? "Yes" : "No");
  page.Button("TestIOS", TestIOS);
  page.Button("TestAndroid", TestAndroid);
}

// Opening the scene runs both tests once, and the buttons on the page repeat them. Rules that
// cannot be read show up only in the log, as the scene reports success either way.
const GameModule::DeveloperScenes::Entry test("DeviceTest", [] {
  UIModule::ToolPage::Open("Device", ShowDevice);
  TestIOS();
  TestAndroid();
  return engine::Result<>();
});

}  // namespace
}  // namespace JQDeviceProfiles

/*
 * Works out a device's profile name and tier from rules shipped as JSON and from facts about the
 * device. The service passes each question on to one selector, which its constructor has made
 * ready through InitData. The Android selector matches rules against facts anew at each question,
 * while the iOS one settles its answer once in InitData and then only returns it. In both, a
 * device that fits no rule ends up as VeryLow.
 */
#include "game/data/config/DeviceProfileService.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Shipped.h"

namespace JQDeviceProfiles {

// The constructor runs InitData, so the first call reads the rules and the facts; later calls
// return the same object.
IDeviceProfileService& IDeviceProfileService::Shared() {
  static RuntimeDeviceProfileService service(std::make_unique<AndroidDeviceProfileSelector>());
  return service;
}

RuntimeDeviceProfileService::RuntimeDeviceProfileService(std::unique_ptr<IDeviceProfileSelector> deviceProfileSelector)
    : selector_(std::move(deviceProfileSelector)) {
  if (!selector_) throw engine::ArgumentMissing("deviceProfileSelector");
  selector_->InitData();
}

// A failed read is only logged and the rules are returned all the same. Without the file they keep
// their defaults, so the lists are empty and match nothing.
template <class Rules>
static Rules Load(const char* file, const std::string& loaded, const char* missing) {
  Rules rules;
  const auto text = engine::Shipped::Read(file);
  const engine::Result<> read = text ? engine::ReadJson(*text, rules) : engine::Failure{text.Error()};
  if (read) {
    engine::Log::Info(loaded + " config Data loaded!");
  } else {
    engine::Log::Error(std::string(missing) + " " + read.Error());
  }
  return rules;
}

// --- Known devices and scores

FAndroidCommonDeviceProfileConfig AndroidDeviceProfileSelector::LoadRules() {
  return Load<Rules>("AndroidCommonDeviceProfileConfig.json", "AndroidCommonDeviceProfile",
                     "Cannot find AndroidCommonDeviceProfileConfig.json!");
}

void AndroidDeviceProfileSelector::InitData() {
  if (!rules_) rules_ = LoadRules();
  // The white list is written second, so its tier wins for a profile named in both. Tiers stay as
  // text here; a bad one is logged only when GetDeviceGrade needs it.
  for (const auto& profile : rules_->GradeScoreProfileName) profileGradeMap_[profile.ProfileName] = profile.DeviceTier;
  for (const auto& entry : rules_->GradeMatchProfileWhiteList) profileGradeMap_[entry.Profile] = entry.DeviceTier;
  if (!facts_) facts_ = DeviceFacts::Read();
}

std::string AndroidDeviceProfileSelector::FindMatchingProfile() const {
  // A known device never reaches the scores, however high or low its total would be.
  const std::string known = MatchList(rules_->GradeMatchProfileWhiteList, *facts_);
  return known.empty() ? MatchScores(*rules_, *facts_) : known;
}

EDeviceTier AndroidDeviceProfileSelector::GetDeviceGrade() const {
  const std::string profile = FindMatchingProfile();
  const auto grade = profileGradeMap_.find(profile);
  // An empty name, when neither list nor scores fit, normally ends here too and gives VeryLow.
  if (grade == profileGradeMap_.end()) {
    engine::Log::Error("RuntimeDeviceProfileService: no tier mapping for profile: " + profile);
    return EDeviceTier::VeryLow;
  }
  const auto tier = DeviceTierGradeHelper::TryParseGrade(grade->second);
  if (!tier) engine::Log::Error("DeviceTier config error: " + grade->second);
  return tier.value_or(EDeviceTier::VeryLow);
}

// --- Models with numbers

void IOSDeviceProfileSelector::InitData() {
  rules_ = Load<FIOSCommonDeviceProfileConfig>("IOSCommonDeviceProfileConfig.json", "IOSCommonDeviceProfile",
                                               "Cannot find IOSCommonDeviceProfile.json!");
  if (!facts_) facts_ = DeviceFacts::Read(true);
  const std::string& model = facts_->DeviceModel;
  // Without a model there is nothing to match: the profile stays empty and the tier VeryLow, with
  // no error logged.
  if (model.empty()) return;
  const FIOSProfileMatch* match = MatchModel(rules_, model);
  if (!match) {
    return engine::Log::Error("This IOS device type is not supported by IOSDeviceProfile :" + model);
  }
  // Set before the tier is parsed, so a bad tier text still leaves the profile in place, with
  // VeryLow.
  Profile = match->Profile;
  if (const auto tier = DeviceTierGradeHelper::TryParseGrade(match->DeviceTier)) {
    QualityGrade = *tier;
  } else {
    engine::Log::Error("DeviceTier config error : " + match->DeviceTier);
  }
  engine::Log::Info(engine::Format("{0} -> {1} {2}", model, Profile, QualityGrade));
}

bool IOSDeviceProfileSelector::IsInBlackList() const {
  return !Profile.empty() && std::ranges::count(rules_.GradeMatchProfileBlackList, Profile) > 0;
}

// --- Development

const DeviceFacts& DevelopmentDeviceProfileSelector::Facts() const {
  // Built at the first call and shared by all instances, so the returned reference stays valid.
  // The Vulkan and Houdini facts are left empty.
  static const DeviceFacts facts = [] {
    DeviceFacts all;
    for (std::string* fact : {&all.GPUFamily, &all.GLVersion, &all.DeviceModel, &all.DeviceMake, &all.OSVersion,
                              &all.MemorySizeInGB, &all.CPUNumCores, &all.CPUMaxFreq}) {
      *fact = "Development";
    }
    return all;
  }();
  return facts;
}

}  // namespace JQDeviceProfiles

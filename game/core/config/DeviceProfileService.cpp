/*
 * Finds a profile for the device from the shipped rules and translates it into a tier. The rules
 * and the device facts are taken once, when the service is made; the constructor builds the table
 * from profile to tier, and each later question matches the facts against the rules anew. Whatever
 * goes wrong on the way is logged and ends in the lowest answer, VeryLow, so callers always get a
 * tier.
 */
#include "game/core/config/DeviceProfileService.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Shipped.h"

namespace JQDeviceProfiles {

// The facts are read at the first call and kept for the rest of the run, so a call made too early
// would fix incomplete ones. C++ makes sure that a local static is constructed once even when
// several threads ask together.
IDeviceProfileService& IDeviceProfileService::Shared() {
  static RuntimeDeviceProfileService service(RuntimeDeviceProfileService::LoadRules(), DeviceFacts::Read());
  return service;
}

FAndroidCommonDeviceProfileConfig RuntimeDeviceProfileService::LoadRules() {
  FAndroidCommonDeviceProfileConfig rules;
  const auto text = engine::Shipped::Read("AndroidCommonDeviceProfileConfig.json");
  const engine::Result<> read = text ? engine::ReadJson(*text, rules) : engine::Failure{text.Error()};
  if (read) {
    engine::Log::Info("AndroidCommonDeviceProfile config Data loaded!");
  } else {
    // Also reached when the text was found but could not be parsed; the appended error tells the
    // two apart.
    engine::Log::Error("Cannot find AndroidCommonDeviceProfileConfig.json! " + read.Error());
  }
  // Returned after a failure too, so that the service can still be made. With no tiers to enter in
  // its table, GetDeviceGrade then answers VeryLow.
  return rules;
}

RuntimeDeviceProfileService::RuntimeDeviceProfileService(FAndroidCommonDeviceProfileConfig rules, DeviceFacts facts)
    : rules_(std::move(rules)), facts_(std::move(facts)) {
  // Reads the members, not the parameters, which were moved from above. The list of known devices
  // is entered second and wins: a profile with tier "High" here and "Low" there ends up as "Low".
  for (const auto& profile : rules_.GradeScoreProfileName) profileGradeMap_[profile.ProfileName] = profile.DeviceTier;
  for (const auto& entry : rules_.GradeMatchProfileWhiteList) profileGradeMap_[entry.Profile] = entry.DeviceTier;
}

// Scores count only when no known device matches, so an entry in the list overrules any score.
std::string RuntimeDeviceProfileService::FindMatchingProfile() const {
  const std::string known = MatchList(rules_.GradeMatchProfileWhiteList, facts_);
  return known.empty() ? MatchScores(rules_, facts_) : known;
}

EDeviceTier RuntimeDeviceProfileService::GetDeviceGrade() const {
  const std::string profile = FindMatchingProfile();
  const auto grade = profileGradeMap_.find(profile);
  // An empty profile, the sign that no rule fitted, normally ends here too, since it has no entry
  // in the table.
  if (grade == profileGradeMap_.end()) {
    engine::Log::Error("RuntimeDeviceProfileService: no tier mapping for profile: " + profile);
    return EDeviceTier::VeryLow;
  }
  const auto tier = DeviceTierGradeHelper::TryParseGrade(grade->second);
  if (!tier) engine::Log::Error("DeviceTier config error: " + grade->second);
  // A tier text that can't be parsed counts as VeryLow, like a profile without an entry.
  return tier.value_or(EDeviceTier::VeryLow);
}

}  // namespace JQDeviceProfiles

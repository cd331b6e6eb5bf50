// Which of five tiers a device belongs to: rules, facts, and the matches between them.
#pragma once

#include <string>
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/json/Record.h"

namespace JQDeviceProfiles {

NAMED_ENUM(EDeviceTier, VeryLow = 1, Low, Mid, High, VeryHigh);
// Which fact an item of a rule tests.
NAMED_ENUM(ESourceType, SRC_PreviousRegexMatch, SRC_GpuFamily, SRC_GlVersion, SRC_AndroidVersion, SRC_DeviceMake,
           SRC_DeviceModel, SRC_VulkanVersion, SRC_UsingHoudini, SRC_VulkanAvailable, SRC_MemorySizeInGB,
           SRC_CPUCoreNum, SRC_CPUMaxFreq, SRC_GLExtensions, SRC_DeviceID, SRC_DeviceID_MAJOR, SRC_DeviceID_MINOR,
           SRC_MAX);
NAMED_ENUM(ECompareType, CMP_Equal, CMP_Less, CMP_LessEqual, CMP_Greater, CMP_GreaterEqual, CMP_NotEqual, CMP_Regex,
           CMP_StartWith, CMP_MAX);
// What a device is scored for.
NAMED_ENUM(EGradeScoreType, GST_GPU, GST_Memory, GST_CPUCore, GST_CPUFreq, GST_MAX);

struct DeviceTierGradeHelper {
  // "Grade01" is VeryHigh, "Grade05" VeryLow. None for other names.
  static std::optional<EDeviceTier> TryParseGrade(std::string_view grade);
  static std::string TierToGrade(EDeviceTier tier);
};

// All as texts, as the rules compare them.
struct DeviceFacts {
  std::string GPUFamily, GLVersion, DeviceModel, DeviceMake, OSVersion, MemorySizeInGB, CPUNumCores, CPUMaxFreq;
  std::string VulkanAvailable, VulkanVersion, UsingHoudini;

  // Of this computer; each is written into the log. Where all devices are of one make, the model is the whole name.
  static DeviceFacts Read(bool isIOS = false);
};

struct FProfileMatchItem {
  RECORD(FProfileMatchItem);
  STORED_TEXTS(SourceType, CompareType, MatchString);
};
struct FProfileMatch {
  RECORD(FProfileMatch);
  STORED_TEXTS(Profile, DeviceTier);
  STORED(Match, std::vector<FProfileMatchItem>);
};
struct FGradeProfileMatch {
  RECORD(FGradeProfileMatch);
  STORED(ScoreType, std::string);
  STORED(Score, int) = 0;
  STORED(Match, std::vector<FProfileMatchItem>);
};
struct FGradeScoreProfileName {
  RECORD(FGradeScoreProfileName);
  STORED_TEXTS(ProfileName, DeviceTier);
  // The least total for it.
  STORED(Score, int) = 0;
};
struct FGradeScoreTypePercentage {
  RECORD(FGradeScoreTypePercentage);
  STORED(index, int) = 0;
  STORED(value, float) = 0;
};

struct FAndroidCommonDeviceProfileConfig {
  RECORD(FAndroidCommonDeviceProfileConfig);
  STORED(MaxScore, int) = 0;
  // With rising scores.
  STORED(GradeScoreProfileName, std::vector<FGradeScoreProfileName>);
  // One weight for each kind of score, in their order.
  STORED(GradeScoreTypePercentage, std::vector<FGradeScoreTypePercentage>);
  STORED(GradeMatchProfile, std::vector<FGradeProfileMatch>);
  STORED(GradeMatchProfileWhiteList, std::vector<FProfileMatch>);
  STORED(GradeMatchProfileBlackList, std::vector<FProfileMatch>);
};

// Phones and tablets of one maker are known by family and numbers alone: "iPad8,3".
struct FIOSProfileMatchItem {
  RECORD(FIOSProfileMatchItem);
  // The bounds are whole numbers and belong to it.
  STORED_TEXTS(StartWith, MajorBegin, MajorEnd, MinorBegin, MinorEnd);
};
struct FIOSProfileMatch {
  RECORD(FIOSProfileMatch);
  STORED_TEXTS(Profile, DeviceTier);
  STORED(Match, FIOSProfileMatchItem);
};
struct FIOSCommonDeviceProfileConfig {
  RECORD(FIOSCommonDeviceProfileConfig);
  STORED(GradeMatchProfileWhiteList, std::vector<FIOSProfileMatch>);
  // Names of profiles.
  STORED(GradeMatchProfileBlackList, std::vector<std::string>);
};

// The first entry that the model belongs to; null when there is none.
const FIOSProfileMatch* MatchModel(const FIOSCommonDeviceProfileConfig& rules, std::string_view model);
// The profile of the first entry whose items all hold; empty when there is none.
std::string MatchList(const std::vector<FProfileMatch>& list, const DeviceFacts& facts);
// The best profile that the device's total reaches; empty when it reaches none.
std::string MatchScores(const FAndroidCommonDeviceProfileConfig& rules, const DeviceFacts& facts);

}  // namespace JQDeviceProfiles

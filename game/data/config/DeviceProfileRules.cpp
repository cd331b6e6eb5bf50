/*
 * Collects facts about the device as text and matches them against configured rules to find a
 * profile. MatchModel checks a model against ranges of numbers, MatchList takes the first entry
 * whose tests all hold, and MatchScores adds up weighted scores and looks up the sum. The last two
 * share AllHold, each with its own choice of facts. The order of the entries matters in all three.
 */
#include "game/data/config/DeviceProfileRules.h"

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Regex.h"
#include "engine/platform/Device.h"
#include "game/core/tools/StringTool.h"

namespace JQDeviceProfiles {

RECORD_TABLES(FProfileMatchItem, FProfileMatch, FGradeProfileMatch, FGradeScoreProfileName, FGradeScoreTypePercentage,
              FAndroidCommonDeviceProfileConfig, FIOSProfileMatchItem, FIOSProfileMatch, FIOSCommonDeviceProfileConfig);

// Compares with what TierToGrade writes, so both directions stay in step; any other spelling gives
// no tier.
std::optional<EDeviceTier> DeviceTierGradeHelper::TryParseGrade(std::string_view grade) {
  for (const EDeviceTier tier :
       {EDeviceTier::VeryLow, EDeviceTier::Low, EDeviceTier::Mid, EDeviceTier::High, EDeviceTier::VeryHigh}) {
    if (TierToGrade(tier) == grade) return tier;
  }
  return {};
}

std::string DeviceTierGradeHelper::TierToGrade(EDeviceTier tier) {
  const int number = static_cast<int>(tier);
  // Tiers count upwards and grades downwards: tier 5 is "Grade01" and tier 1 is "Grade05". A
  // number outside 1 to 5 is treated as the weakest.
  return "Grade0" + std::to_string(number >= 1 && number <= 5 ? 6 - number : 5);
}

// Numbers are kept as text too, because the rules compare text. Memory is rounded up to whole
// gigabytes: 5700 MB gives 6723 / 1024, which is 6.
DeviceFacts DeviceFacts::Read(bool isIOS) {
  const engine::Device& device = engine::Device::Facts();
  DeviceFacts facts;
  const auto set = [](std::string& fact, const char* label, std::string value) {
    engine::Log::Info(std::string(label) + ": " + value);
    fact = std::move(value);
  };
  set(facts.GPUFamily, "GPUFamily", device.graphics);
  set(facts.GLVersion, "GLVersion", device.graphicsVersion);
  // Except on iOS the name is split at its first blank: "Acme X 10" gives the make "Acme" and the
  // model "X 10". Without a blank the whole name is the model, and no make is set here.
  const std::size_t blank = isIOS ? std::string::npos : device.model.find(' ');
  set(facts.DeviceModel, "DeviceModel", blank == std::string::npos ? device.model : device.model.substr(blank + 1));
  if (isIOS) set(facts.DeviceMake, "DeviceMake", "Apple");
  if (blank != std::string::npos && blank > 0) set(facts.DeviceMake, "DeviceMake", device.model.substr(0, blank));
  set(facts.OSVersion, isIOS ? "IOSVersion" : "AndroidVersion", device.system);
  set(facts.MemorySizeInGB, "MemorySizeInGB", std::to_string((device.memoryMb + 1023) / 1024));
  set(facts.CPUNumCores, "CPUNumCores", std::to_string(device.cores));
  set(facts.CPUMaxFreq, "CPUMaxFreq", std::to_string(device.megahertz));
  return facts;
}

namespace {

// The fact that an item tests; none when the item holds without a test.
const std::string* ListFact(ESourceType source, const DeviceFacts& facts, const std::string& previous) {
  switch (source) {
    case ESourceType::SRC_PreviousRegexMatch:
      // What the last regex of the same entry captured, so that a later item can compare a number
      // cut out of a longer text.
      return &previous;
    case ESourceType::SRC_GpuFamily:
      return &facts.GPUFamily;
    case ESourceType::SRC_GlVersion:
      return &facts.GLVersion;
    case ESourceType::SRC_AndroidVersion:
      return &facts.OSVersion;
    case ESourceType::SRC_DeviceMake:
      return &facts.DeviceMake;
    case ESourceType::SRC_DeviceModel:
      return &facts.DeviceModel;
    case ESourceType::SRC_VulkanVersion:
      return &facts.VulkanVersion;
    case ESourceType::SRC_UsingHoudini:
      return &facts.UsingHoudini;
    case ESourceType::SRC_VulkanAvailable:
      return &facts.VulkanAvailable;
    default:
      return nullptr;
  }
}

// Covers other facts than ListFact: memory, cores and clock speed are known here, while make,
// model and an earlier regex match are not.
const std::string* ScoreFact(ESourceType source, const DeviceFacts& facts, const std::string&) {
  switch (source) {
    case ESourceType::SRC_GpuFamily:
      return &facts.GPUFamily;
    case ESourceType::SRC_GlVersion:
      return &facts.GLVersion;
    case ESourceType::SRC_MemorySizeInGB:
      return &facts.MemorySizeInGB;
    case ESourceType::SRC_CPUCoreNum:
      return &facts.CPUNumCores;
    case ESourceType::SRC_CPUMaxFreq:
      return &facts.CPUMaxFreq;
    default:
      return nullptr;
  }
}

bool Compare(ECompareType how, const std::string& fact, const std::string& wanted, std::string& previous) {
  switch (how) {
    case ECompareType::CMP_Equal:
      return fact == wanted;
    case ECompareType::CMP_NotEqual:
      return fact != wanted;
    // A pattern that doesn't compile is logged and counts as no match, so its entry fails and the
    // search goes on with the others.
    case ECompareType::CMP_Regex: {
      const auto regex = engine::Regex::Compile(wanted);
      if (!regex) {
        engine::Log::Error(regex.Error());
        return false;
      }
      const auto match = regex->Find(fact);
      // With the pattern "GPU ([0-9]+)" the fact "GPU 650" leaves "650" for the next item, which
      // may then ask for at least 600.
      if (match) previous = std::string(match[1]);
      return static_cast<bool>(match);
    }
    default:
      break;
  }
  // The comparisons by size need whole numbers on both sides and fail otherwise. As numbers 10 is
  // greater than 9, which a comparison of the texts would deny.
  const auto a = engine::ParsePlainInt(fact), b = engine::ParsePlainInt(wanted);
  if (!a || !b) return false;
  switch (how) {
    case ECompareType::CMP_Less:
      return *a < *b;
    case ECompareType::CMP_LessEqual:
      return *a <= *b;
    case ECompareType::CMP_Greater:
      return *a > *b;
    case ECompareType::CMP_GreaterEqual:
      return *a >= *b;
    default:
      return false;
  }
}

template <class E>
std::optional<E> ParseName(std::string_view text, const char* type) {
  for (const auto& [name, value] : engine::EnumNames::Of<E>().All()) {
    if (name == text) return static_cast<E>(value);
  }
  engine::Log::Error(std::string(type) + " config error : " + std::string(text));
  return {};
}

using FactOf = const std::string* (*)(ESourceType source, const DeviceFacts& facts, const std::string& previous);
bool AllHold(const std::vector<FProfileMatchItem>& items, const DeviceFacts& facts, FactOf factOf) {
  // Starts empty for each entry, so a capture does not pass from one entry to the next.
  std::string previous;
  for (const FProfileMatchItem& item : items) {
    const auto source = ParseName<ESourceType>(item.SourceType, "ESourceType");
    // A misspelt name in the configuration makes the entry fail rather than dropping the test,
    // which would let the entry match too many devices.
    if (!source) return false;
    const std::string* fact = factOf(*source, facts, previous);
    if (!fact) continue;
    const auto how = ParseName<ECompareType>(item.CompareType, "ECompareType");
    // The fact may be the very string that Compare overwrites with a capture; the copy keeps the
    // text it reads unchanged.
    if (!how || !Compare(*how, std::string(*fact), item.MatchString, previous)) return false;
  }
  // Reached without any test when the list of items is empty, so such an entry holds for every
  // device.
  return true;
}

}  // namespace

const FIOSProfileMatch* MatchModel(const FIOSCommonDeviceProfileConfig& rules, std::string_view model) {
  using ToolModule::StringTool::ToInt;
  // The digits at the beginning; 0 without any.
  const auto number = [](std::string_view text) {
    // When the text is digits to its end the search gives npos, and min turns that into the full
    // length.
    return ToInt(text.substr(0, std::min(text.find_first_not_of("0123456789"), text.size())));
  };
  const std::size_t comma = model.find(',');
  for (const FIOSProfileMatch& entry : rules.GradeMatchProfileWhiteList) {
    const FIOSProfileMatchItem& match = entry.Match;
    if (!model.starts_with(match.StartWith)) continue;
    const bool numbered = comma != std::string_view::npos;
    // With the start "Model", "Model14,5" gives 14 and 5. Without a comma both numbers are 0, and
    // only an entry whose ranges include 0 can match.
    const int major = numbered ? number(model.substr(match.StartWith.size())) : 0;
    const int minor = numbered ? number(model.substr(comma + 1)) : 0;
    // All bounds are inclusive, and the two numbers are tested apart: majors 12 to 14 with minors
    // 1 to 3 leave out 13,5, although 13 lies well inside its range.
    if (major >= ToInt(match.MajorBegin) && major <= ToInt(match.MajorEnd) && minor >= ToInt(match.MinorBegin) &&
        minor <= ToInt(match.MinorEnd)) {
      return &entry;
    }
  }
  return nullptr;
}

// The first entry that holds wins, so narrow rules belong before broad ones. An empty text means
// that none did.
std::string MatchList(const std::vector<FProfileMatch>& list, const DeviceFacts& facts) {
  for (const FProfileMatch& entry : list) {
    if (AllHold(entry.Match, facts, ListFact)) return entry.Profile;
  }
  return {};
}

std::string MatchScores(const FAndroidCommonDeviceProfileConfig& rules, const DeviceFacts& facts) {
  constexpr std::size_t kKinds = static_cast<std::size_t>(EGradeScoreType::GST_MAX);
  int scores[kKinds] = {};
  for (const FGradeProfileMatch& entry : rules.GradeMatchProfile) {
    if (!AllHold(entry.Match, facts, ScoreFact)) continue;
    const auto kind = ParseName<EGradeScoreType>(entry.ScoreType, "EGradeScoreType");
    // A later entry of the same kind replaces the score of an earlier one, so the last that holds
    // decides. GST_MAX is the length of the array and would index past its end.
    if (kind && *kind != EGradeScoreType::GST_MAX) scores[static_cast<int>(*kind)] = entry.Score;
  }
  float total = 0;
  for (std::size_t i = 0; i < kKinds && i < rules.GradeScoreTypePercentage.size(); ++i) {
    // A kind without a positive score counts as half of the maximum, so an unknown part pulls the
    // device towards the middle, not to the bottom. With a maximum of 100, two weights of 0.5 and
    // the scores 80 and none, the total is 40 + 25 = 65.
    total += rules.GradeScoreTypePercentage[i].value * (scores[i] > 0 ? scores[i] : rules.MaxScore / 2);
  }
  const auto& profiles = rules.GradeScoreProfileName;
  // Searched from the end, which expects the profiles in order of rising score: with 0, 40 and 70
  // a total of 65 takes the one at 40. A total below all of them gives an empty name.
  const auto best =
      std::find_if(profiles.rbegin(), profiles.rend(), [&](const auto& profile) { return profile.Score <= total; });
  return best == profiles.rend() ? std::string() : best->ProfileName;
}

}  // namespace JQDeviceProfiles

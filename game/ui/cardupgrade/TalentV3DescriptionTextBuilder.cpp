/*
 * Fills the numbered placeholders of a talent's text with the talent's numbers. BuildText counts
 * how many values the text needs, takes a snapshot of the talent's fields and JSON arguments, and
 * compares it with snapshots of the levels in its series. What differs between levels goes to the
 * front of the list, what stays the same follows if there is room, and the list is cut to the
 * wanted count. The values are then coloured and put in by Fill. A placeholder's number is thus a
 * position in that list, not a fixed column of the table.
 */
#include "game/ui/cardupgrade/TalentV3DescriptionTextBuilder.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <tuple>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalGoldTalentVariantRouteInfo.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"

namespace UIModule {

using GameModule::GoldTalentVariantResolver;
using GameModule::GoldTalentVariantUiOverrideInfo;
using GameModule::TalentV3TalentConfigEntry;

namespace {

constexpr std::string_view kPercent = "Percent";
// SnapshotOf fills its array in this order, and OrderedValues walks it in this order too, so
// moving an entry changes which placeholder gets which number.
enum Field { Value1, Value2, Value3, Duration, TriggerCount, kFields };

struct JsonNumber {
  std::string key;
  float value = 0;
  // A view of kPercent or of the talent row's own string, so the row must outlive it.
  std::string_view valueType;
};

// The numbers of one level of a talent, as far as it has them.
struct Snapshot {
  // Empty where the talent has no such number, so that it takes up no placeholder.
  std::array<std::optional<float>, kFields> fields;
  std::vector<JsonNumber> json;

  const JsonNumber* Find(std::string_view key) const {
    const auto found = std::ranges::find(json, key, &JsonNumber::key);
    return found == json.end() ? nullptr : &*found;
  }
};

// How the values of a number differ between the levels.
struct Spread {
  std::size_t distinct = 0;
  float range = 0;
  // Nearly equal values count as one, so that float noise doesn't make a number look as if it
  // varied. Levels with 10, 10 and 15 give 2 distinct values and a range of 5.
  explicit Spread(const std::vector<float>& values) {
    std::vector<float> seen;
    for (const float value : values) {
      if (std::ranges::none_of(seen, [&](float other) { return engine::Approximately(value, other); }))
        seen.push_back(value);
    }
    distinct = seen.size();
    if (!values.empty()) range = std::ranges::max(values) - std::ranges::min(values);
  }
};

bool EndsWith(std::string_view text, std::string_view end) {
  return text.size() >= end.size() && engine::EqualIgnoringCase(text.substr(text.size() - end.size()), end);
}

std::string_view JsonValueType(std::string_view key, std::string_view otherwise) {
  // The ending of the key, or "percent" anywhere in it, decides before the talent's own type does.
  // Case doesn't matter in either test.
  const bool isShare = std::ranges::any_of(std::array{"Scale", "Slow", "Chance", "Ratio"},
                                           [&](std::string_view end) { return EndsWith(key, end); }) ||
                       engine::Lower(key).find("percent") != std::string::npos;
  return isShare ? kPercent : otherwise;
}

std::vector<JsonNumber> JsonNumbers(const TalentV3TalentConfigEntry& talent) {
  // They tell how the talent works, not how strongly.
  static constexpr std::array<std::string_view, 10> kIgnored{"resetOnTrigger",
                                                             "refreshDurationOnTrigger",
                                                             "consumeStacksOnTrigger",
                                                             "summonUnitId",
                                                             "statusId",
                                                             "zoneEffectId",
                                                             "activeCast",
                                                             "animationKey",
                                                             "fallbackAnimationKey",
                                                             "buffs"};
  std::vector<JsonNumber> numbers;
  for (const auto& [key, text] : talent.parsedJsonArgs.rawValues) {
    if (engine::IsBlank(key) || std::ranges::find(kIgnored, key) != kIgnored.end()) continue;
    // Arguments that don't parse as a number have nothing to show and are passed over.
    if (const auto value = engine::ParseFloat(text))
      numbers.push_back({key, *value, JsonValueType(key, talent.valueType)});
  }
  return numbers;
}

Snapshot SnapshotOf(const TalentV3TalentConfigEntry& talent, const GoldTalentVariantUiOverrideInfo& shown) {
  // A row's empty cell reads as 0.
  const auto filled = [](float value) { return value == 0 ? std::optional<float>() : value; };
  // An override wins even when it is 0, because only the row's own value goes through filled.
  const auto field = [&](const std::optional<float>& instead, float value) {
    return instead ? instead : filled(value);
  };
  return {{field(shown.Value1, talent.value1), field(shown.Value2, talent.value2), field(shown.Value3, talent.value3),
           field(shown.Duration, talent.duration), filled(static_cast<float>(talent.triggerCount))},
          JsonNumbers(talent)};
}

// The card whose skill comes in two forms, if the talent is one of these.
std::string CardOf(const TalentV3TalentConfigEntry& talent) {
  // The first route that matches by talent or by series decides. Blank cells are ruled out first,
  // or a route without a series would match a talent without one.
  for (const auto& route : DataModule::DataManager::GlobalInfo->globalGoldTalentVariantRouteInfos) {
    if ((!engine::IsBlank(route.v3TalentId) && route.v3TalentId == talent.talentId) ||
        (!engine::IsBlank(route.v3TalentSeriesId) && route.v3TalentSeriesId == talent.talentSeriesId))
      return route.cardId;
  }
  return {};
}

std::vector<Snapshot> SeriesOf(const TalentV3TalentConfigEntry& talent, const Snapshot& current) {
  std::vector<Snapshot> series;
  auto* config = GameModule::CardTalentV3Manager::Instance().ConfigService();
  if (config && !engine::IsBlank(talent.talentSeriesId)) {
    const std::string card = CardOf(talent);
    // Every level is given the override for its own id and level, so that the levels are compared
    // by the numbers they would show.
    for (const auto* level : config->GetTalentSeriesConfigs(talent.talentSeriesId)) {
      series.push_back(SnapshotOf(*level, GoldTalentVariantResolver::ResolveV3UiOverride(
                                              card, level->talentId, level->talentSeriesId, level->talentLevel)));
    }
  }
  // With nothing to compare against, the talent stands alone. Each number then has one distinct
  // value and counts as constant.
  if (series.empty()) series.push_back(current);
  return series;
}

std::string FormatNumber(float value) {
  // Infinity and NaN have no sensible text. A value that is a whole number but for float noise is
  // printed as that whole number, others with at most two decimals, so 12.5 stays 12.5.
  if (!std::isfinite(value)) return "0";
  const float whole = engine::RoundHalfEven(value);
  return engine::FormatNumber(engine::Approximately(whole, value) ? whole : value, "0.##");
}

std::string FormatValue(float value, std::string_view valueType) {
  // Shares are stored as fractions: 0.25 becomes 25%.
  return valueType == kPercent ? FormatNumber(value * 100) + "%" : FormatNumber(value);
}

// All numbers in the order in which placeholders take them, at most so many.
std::vector<std::string> OrderedValues(const TalentV3TalentConfigEntry& talent, const Snapshot& current,
                                       std::size_t wanted) {
  const std::vector<Snapshot> series = SeriesOf(talent, current);
  std::vector<std::string> varying, constant;
  for (int field = 0; field < kFields; ++field) {
    // The current level decides whether a field appears at all; the series only decides whether it
    // counts as varying.
    const auto& value = current.fields[field];
    if (!value) continue;
    std::vector<float> values;
    for (const Snapshot& level : series) {
      if (level.fields[field]) values.push_back(*level.fields[field]);
    }
    // The value type of the row describes these three fields. The duration and the trigger count
    // are printed as plain numbers.
    const bool isShare = field == Value1 || field == Value2 || field == Value3;
    (Spread(values).distinct > 1 ? varying : constant)
        .push_back(FormatValue(*value, isShare ? std::string_view(talent.valueType) : std::string_view()));
  }

  struct Candidate {
    const JsonNumber* number;
    Spread spread;
  };
  std::vector<Candidate> json;
  for (const JsonNumber& number : current.json) {
    std::vector<float> values;
    for (const Snapshot& level : series) {
      if (const JsonNumber* same = level.Find(number.key)) values.push_back(same->value);
    }
    json.push_back({&number, Spread(values)});
  }
  // Descending by whether the number varies, then by how many distinct values it has, then by its
  // range. The sort is stable, so equal candidates keep the order in which the arguments were
  // read.
  std::ranges::stable_sort(json, std::greater(), [](const Candidate& candidate) {
    return std::tuple(candidate.spread.distinct > 1, candidate.spread.distinct, candidate.spread.range);
  });
  std::vector<std::string> constantJson;
  for (const Candidate& candidate : json) {
    (candidate.spread.distinct > 1 ? varying : constantJson)
        .push_back(FormatValue(candidate.number->value, candidate.number->valueType));
  }
  // Constants are added group by group while values are still lacking. With 3 wanted, 1 varying
  // value and 3 constant fields, the list grows to 4, the JSON constants are left out, and the cut
  // below brings it back to 3.
  for (const auto* more : {&constant, &constantJson}) {
    if (varying.size() < wanted) varying.insert(varying.end(), more->begin(), more->end());
  }
  if (varying.size() > wanted) varying.resize(wanted);
  return varying;
}

// One more than the highest number of a placeholder.
std::size_t RequiredArgCount(std::string_view text) {
  // The highest index counts, not the number of placeholders: "{0} and {2}" needs 3 values,
  // although the one at index 1 is never shown, and "{0} or {0}" needs 1.
  std::size_t count = 0;
  for (std::size_t brace = text.find('{'); brace != text.npos; brace = text.find('{', brace + 1)) {
    const std::size_t end = std::min(text.find_first_not_of("0123456789", brace + 1), text.size());
    // With no closing brace left, no later placeholder can be complete either.
    if (text.find('}', end) == text.npos) break;
    if (const auto index = engine::ParsePlainInt(text.substr(brace + 1, end - brace - 1)))
      count = std::max(count, static_cast<std::size_t>(*index) + 1);
  }
  return count;
}

// None for a text whose braces don't fit together. Placeholders without a value become blank.
std::optional<std::string> Fill(std::string_view text, const std::vector<std::string>& values) {
  // Placeholders have the form {index,width:format}. The width is optional and the part after the
  // colon is ignored. A width beyond 100 in either direction makes the whole text count as one
  // that can't be filled.
  constexpr int kWidest = 100;
  std::string filled;
  while (!text.empty()) {
    const std::size_t brace = std::min(text.find_first_of("{}"), text.size());
    filled += text.substr(0, brace);
    text.remove_prefix(brace);
    if (text.empty()) break;
    // A doubled brace stands for a single literal one.
    if (text.size() > 1 && text[1] == text[0]) {
      filled += text[0];
      text.remove_prefix(2);
      continue;
    }
    const std::size_t end = text.find('}');
    // Doubled braces are dealt with above, so a closing brace here has no partner, and an opening
    // one without an end is just as broken.
    if (text[0] == '}' || end == text.npos) return std::nullopt;
    const std::string_view inside = text.substr(1, end - 1), place = inside.substr(0, inside.find(':'));
    const std::size_t comma = place.find(',');
    const auto index = engine::ParsePlainInt(place.substr(0, comma));
    const auto width = comma == place.npos ? 0 : engine::ParsePlainInt(place.substr(comma + 1));
    if (!index || *index < 0 || !width || std::abs(*width) > kWidest) return std::nullopt;
    std::string value = static_cast<std::size_t>(*index) < values.size() ? values[*index] : std::string();
    const std::size_t wanted = static_cast<std::size_t>(std::abs(*width)), size = engine::CountCharacters(value);
    // A positive width pads on the left and a negative one on the right: the value 12 with width 5
    // gets three spaces before it, with -5 three after it.
    if (size < wanted) value.insert(*width > 0 ? 0 : value.size(), wanted - size, ' ');
    filled += value;
    text.remove_prefix(end + 1);
  }
  return filled;
}

}  // namespace

std::string TalentV3DescriptionTextBuilder::BuildText(const TalentV3TalentConfigEntry* talentInfo,
                                                      const GoldTalentVariantUiOverrideInfo& uiOverride,
                                                      const std::string& textTemplate,
                                                      std::string_view highlightColor) {
  if (!talentInfo || engine::IsBlank(textTemplate)) return {};
  const std::size_t wanted = RequiredArgCount(textTemplate);
  // A text that asks for no values goes back untouched and never reaches Fill.
  if (!wanted) return textTemplate;
  std::vector<std::string> values = OrderedValues(*talentInfo, SnapshotOf(*talentInfo, uiOverride), wanted);
  // Without a single number the placeholders stay visible, where Fill would have turned them into
  // blanks.
  if (values.empty()) return textTemplate;
  // Colouring comes before filling, so that the highlight wraps the numbers and leaves the words
  // around them alone.
  for (std::string& value : values) value = ToolModule::StringExtend::AddColor(value, highlightColor);
  return Fill(textTemplate, values).value_or(textTemplate);
}

}  // namespace UIModule

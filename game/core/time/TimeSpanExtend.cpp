/*
 * Turns lengths of time into text, from a TimeSpan in a chosen style or from a bare count of
 * seconds or minutes. Clock styles have fixed two-digit fields; the others join numbers with
 * localized words, and the largest unit that is not empty decides which units appear.
 */
#include "game/core/time/TimeSpanExtend.h"

#include "engine/base/Format.h"
#include "game/core/tools/StringTool.h"

namespace ToolModule::TimeSpanExtend {

std::string GetFormattedString(engine::TimeSpan span, int unit) {
  if (span < engine::TimeSpan()) span = {};
  // Days are folded into the hours, as the clock style has no field for them: 1 day and 1 hour
  // give 25.
  const int allHours = span.DayPart() * 24 + span.HourPart();
  const int days = span.DayPart(), hours = span.HourPart(), minutes = span.MinutePart(), seconds = span.SecondPart();
  using engine::Format;
  if (unit == 1) return Format("{0:00}", seconds);
  if (unit == 2) return Format("{0:00}:{1:00}", minutes, seconds);
  if (unit == 0 || unit == 3 || unit == 5) {
    const auto two = [](int large, const char* largeWord, int small, const char* smallWord) {
      return Format("{0}{1} {2}{3}", large, StringTool::GetLocalization(largeWord), small,
                    StringTool::GetLocalization(smallWord));
    };
    // Style 5 turns to days at the first full day, styles 0 and 3 only from 25 hours on: 24 hours
    // 30 minutes still reads as hours and minutes there.
    if (unit == 5 ? days > 0 : allHours > 24) return two(days, "DayKey", hours, "HourKey");
    if (allHours > 0) return two(allHours, "HourKey", minutes, "MinutesKey");
    if (minutes > 0) return two(minutes, "MinutesKey", seconds, "SecondsKey");
    // Nothing left is a bare "0" in styles 0 and 3, while style 5 keeps the word for seconds.
    return seconds == 0 && unit != 5 ? "0" : std::to_string(seconds) + StringTool::GetLocalization("SecondsKey");
  }
  return Format("{0:00}:{1:00}:{2:00}", allHours, minutes, seconds);
}

}  // namespace ToolModule::TimeSpanExtend

namespace TimeUtili {

namespace {

void Append(std::string& text, int number, const char* word) {
  if (!text.empty()) text += ' ';
  text += std::to_string(number) + ToolModule::StringTool::GetLocalization(word);
}

}  // namespace

std::string GetTimeLocalizationString(int seconds) {
  std::string text;
  if (seconds >= 3600) Append(text, seconds / 3600, "HourKey");
  if (seconds % 3600 >= 60) Append(text, seconds % 3600 / 60, "MinutesKey");
  // Seconds appear only below an hour: 61 gives one minute and one second, 3661 one hour and one
  // minute. The test for an empty text lets 0 come out as zero seconds.
  if ((seconds < 3600 && seconds % 60 > 0) || text.empty()) Append(text, seconds % 60, "SecondsKey");
  return text;
}

std::string GetTimeLocalizationStringByMinutes(int totalMinutes) {
  std::string text;
  if (totalMinutes >= 60) Append(text, totalMinutes / 60, "HourKey");
  // Full hours stand alone, so 120 is just two hours, but 0 still shows zero minutes.
  if (totalMinutes % 60 > 0 || totalMinutes < 60) Append(text, totalMinutes % 60, "MinutesKey");
  return text;
}

}  // namespace TimeUtili

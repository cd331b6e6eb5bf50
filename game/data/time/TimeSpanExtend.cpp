/*
 * Turns lengths of time into text by cutting them into whole units and joining the numbers with
 * words looked up for the language. GetFormattedString takes a span and a style, while the two
 * TimeUtili functions take plain seconds or minutes and leave out parts that are zero. Nothing is
 * rounded up: what is smaller than the last unit shown is dropped.
 */
#include "game/data/time/TimeSpanExtend.h"

#include "engine/base/Format.h"
#include "game/core/tools/StringTool.h"

namespace ToolModule::TimeSpanExtend {

std::string GetFormattedString(engine::TimeSpan span, int unit) {
  if (span < engine::TimeSpan()) span = {};
  // Days are folded in, so 1 day and 2 hours count as 26. The styles that test this number go over
  // to days from 25 hours on, and exactly 24 hours still read as hours.
  const int allHours = span.DayPart() * 24 + span.HourPart();
  const int days = span.DayPart(), hours = span.HourPart(), minutes = span.MinutePart(), seconds = span.SecondPart();
  using engine::Format;
  const auto word = [](const char* key) { return StringTool::GetLocalization(key); };
  const std::string d = word("DayKey"), h = word("HourKey"), m = word("MinutesKey"), s = word("SecondsKey");
  switch (unit) {
    case 0:
      if (allHours > 24) {
        return Format("{0}{1}{2:00}{3}{4:00}{5}{6:00}{7}", allHours / 24, d, hours, h, minutes, m, seconds, s);
      }
      if (allHours > 0) return Format("{0:00}{1}{2:00}{3}{4:00}{5}", allHours, h, minutes, m, seconds, s);
      if (minutes > 0) return Format("{0:00}{1}{2:00}{3}", minutes, m, seconds, s);
      // Less than a second gives a bare 0 without a word.
      return seconds > 0 ? Format("{0:00}{1}", seconds, s) : "0";
    case 1:
      return Format("{0:00}", seconds);
    case 2:
      return Format("{0:00}:{1:00}", minutes, seconds);
    case 3:
      if (allHours > 24) return Format("{0}{1} {2}{3}", allHours / 24, d, hours, h);
      if (allHours > 0) return Format("{0}{1} {2}{3}", allHours, h, minutes, m);
      if (minutes > 0) return Format("{0}{1} {2}{3}", minutes, m, seconds, s);
      return seconds > 0 ? Format("{0}{1}", seconds, s) : "0";
    case 5:
      return days > 0 ? Format("{0}{1}{2}{3}{4}{5}", days, d, hours, h, minutes, m)
                      : Format("{0}{1}{2}{3}{4}{5}", hours, h, minutes, m, seconds, s);
    default:
      return Format("{0:00}:{1:00}:{2:00}", allHours, minutes, seconds);
  }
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
  // With nothing else to show, the seconds appear even at zero: 3605 gives 1h 5s, and 0 gives 0s.
  if (seconds % 60 > 0 || text.empty()) Append(text, seconds % 60, "SecondsKey");
  return text;
}

std::string GetTimeLocalizationStringByMinutes(int totalMinutes) {
  std::string text;
  if (totalMinutes >= 60) Append(text, totalMinutes / 60, "HourKey");
  // A full hour stands alone, so 60 gives 1h, but 0 gives 0m and not an empty text.
  if (totalMinutes % 60 > 0 || totalMinutes < 60) Append(text, totalMinutes % 60, "MinutesKey");
  return text;
}

}  // namespace TimeUtili

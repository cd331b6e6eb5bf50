#include "game/core/time/TimeSpanExtend.h"

#include "engine/base/Format.h"
#include "game/core/tools/StringTool.h"

namespace ToolModule::TimeSpanExtend {

namespace {

struct Words {
  std::string day = StringTool::GetLocalization("DayKey"), hour = StringTool::GetLocalization("HourKey"),
              minute = StringTool::GetLocalization("MinutesKey"), second = StringTool::GetLocalization("SecondsKey");
};

}  // namespace

std::string GetFormattedString(engine::TimeSpan span, int unit) {
  if (span < engine::TimeSpan()) span = {};
  const int allHours = span.DayPart() * 24 + span.HourPart();
  const int days = span.DayPart(), hours = span.HourPart(), minutes = span.MinutePart(), seconds = span.SecondPart();
  using engine::Format;
  if (unit == 1) return Format("{0:00}", seconds);
  if (unit == 2) return Format("{0:00}:{1:00}", minutes, seconds);
  const Words words;
  if (unit == 0 || unit == 3) {
    if (allHours == 0 && minutes == 0) {
      return seconds == 0 ? "0" : Format(unit == 0 ? "{0:00}{1}" : "{0}{1}", seconds, words.second);
    }
    if (unit == 0) {
      if (allHours > 24) {
        return Format("{0}{1}{2:00}{3}{4:00}{5}{6:00}{7}", days, words.day, hours, words.hour, minutes, words.minute,
                      seconds, words.second);
      }
      if (allHours > 0) {
        return Format("{0:00}{1}{2:00}{3}{4:00}{5}", allHours, words.hour, minutes, words.minute, seconds,
                      words.second);
      }
      return Format("{0:00}{1}{2:00}{3}", minutes, words.minute, seconds, words.second);
    }
    constexpr const char* kTwo = "{0}{1} {2}{3}";
    if (allHours > 24) return Format(kTwo, days, words.day, hours, words.hour);
    if (allHours > 0) return Format(kTwo, allHours, words.hour, minutes, words.minute);
    return Format(kTwo, minutes, words.minute, seconds, words.second);
  }
  if (unit == 5) {
    constexpr const char* kThree = "{0}{1}{2}{3}{4}{5}";
    if (days > 0) return Format(kThree, days, words.day, hours, words.hour, minutes, words.minute);
    return Format(kThree, hours, words.hour, minutes, words.minute, seconds, words.second);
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
  if (seconds % 60 > 0 || text.empty()) Append(text, seconds % 60, "SecondsKey");
  return text;
}

std::string GetTimeLocalizationStringByMinutes(int totalMinutes) {
  std::string text;
  if (totalMinutes >= 60) Append(text, totalMinutes / 60, "HourKey");
  if (totalMinutes % 60 > 0 || totalMinutes < 60) Append(text, totalMinutes % 60, "MinutesKey");
  return text;
}

}  // namespace TimeUtili

/*
 * Checks the texts made from spans of time and from plain counts of seconds or minutes. The unit
 * letters come from the one shared Localisation, so the test swaps in its own words first and puts
 * the saved copy back last. In between, tables of input and expected text are run through the
 * formatters.
 */
#include "engine/text/Localisation.h"
#include "game/data/time/TimeSpanExtend.h"

namespace {

using engine::TimeSpan;
using ToolModule::TimeSpanExtend::GetFormattedString;

TEST(TimeTexts, HaveTheirStyles) {
  engine::Localisation& words = engine::Localisation::Shared();
  const engine::Localisation before = words;
  words = {};
  ASSERT_TRUE(words.Add({"English", "en"}, R"({"DayKey": "d", "HourKey": "h", "MinutesKey": "m", "SecondsKey": "s"})"));

  const auto span = [](double d, double h, double m, double s) {
    return TimeSpan::Days(d) + TimeSpan::Hours(h) + TimeSpan::Minutes(m) + TimeSpan::Seconds(s);
  };
  // In style 0 days appear only past 24 hours: 25 hours give 1d01h, exactly one day stays 24h.
  // Style 2 drops the hours of 26:07:08 while style 4 keeps them, and a negative span reads as
  // zero.
  const std::tuple<TimeSpan, int, const char*> cases[] = {
      {span(0, 25, 5, 6), 0, "1d01h05m06s"}, {span(1, 0, 0, 0), 0, "24h00m00s"}, {span(0, 0, 5, 6), 0, "05m06s"},
      {span(0, 0, 0, 59), 0, "59s"},         {span(0, 0, 0, 0), 0, "0"},         {span(0, 0, 0, -5), 0, "0"},
      {span(0, 0, 0, 6), 1, "06"},           {span(0, 26, 7, 8), 2, "07:08"},    {span(2, 3, 4, 0), 3, "2d 3h"},
      {span(0, 3, 5, 0), 3, "3h 5m"},        {span(0, 0, 0, 45), 3, "45s"},      {span(1, 2, 3, 0), 5, "1d2h3m"},
      {span(0, 0, 59, 58), 5, "0h59m58s"},   {span(4, 0, 0, 0), 5, "4d0h0m"},    {span(0, 0, 0, 0), 5, "0h0m0s"},
      {span(0, 26, 7, 8), 4, "26:07:08"}};
  for (const auto& [time, style, text] : cases) EXPECT_EQ(GetFormattedString(time, style), text);

  const std::pair<int, const char*> seconds[] = {{3600, "1h"}, {61, "1m 1s"}, {0, "0s"}, {3661, "1h 1m 1s"}};
  for (const auto& [time, text] : seconds) EXPECT_EQ(TimeUtili::GetTimeLocalizationString(time), text);
  const std::pair<int, const char*> minutes[] = {{90, "1h 30m"}, {120, "2h"}, {45, "45m"}, {0, "0m"}};
  for (const auto& [time, text] : minutes) EXPECT_EQ(TimeUtili::GetTimeLocalizationStringByMinutes(time), text);
  words = before;
}

}  // namespace

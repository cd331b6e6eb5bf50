/*
 * Checks reading, writing, converting and reckoning with dates and time spans. The fixture sets
 * the process's time zone to a fixed rule, so that local results do not depend on the machine.
 * Most checks compare ISO text, which shows the kind of a time as well: Z for UTC, an offset for
 * local time and nothing where no zone is known.
 */
#include "engine/base/DateTime.h"

#include <cstdlib>
#include <ctime>

#include "engine/base/Clock.h"

namespace engine {

namespace {

// The zone is one hour ahead of UTC, and two from the last Sunday of March to the last of October.
// The rule stands in the text itself and needs no zone files.
class DateTimeTest : public testing::Test {
 protected:
  DateTimeTest() { SetZone("CET-1CEST,M3.5.0,M10.5.0/3"); }
  ~DateTimeTest() override { SetZone(nullptr); }
  static void SetZone(const char* zone) {
    zone ? setenv("TZ", zone, 1) : unsetenv("TZ");
    tzset();
  }
};

std::string Iso(const std::optional<DateTime>& time) {
  return time ? time->ToIso() : "none";
}

}  // namespace

TEST_F(DateTimeTest, ReadsTheCommonForms) {
  // With slashes the month comes first, so 03/04 is 4 March; 27/10 has no such month and is read
  // day first. Dashes demand two digits, and a space left at the end is refused.
  const std::pair<const char*, const char*> cases[] = {
      {"2025-10-27 08:05:09", "2025-10-27T08:05:09"},
      {"2025/10/27", "2025-10-27T00:00:00"},
      {"03/04/2025", "2025-03-04T00:00:00"},
      {"27/10/2025 8:05", "2025-10-27T08:05:00"},
      {"2025/1/5 7", "2025-01-05T07:00:00"},
      {"2025-02-29", "none"},
      {"2025-1-5", "none"},
      {"2025-10-27 25:00:00", "none"},
      {"", "none"},
      {"2025-10-27 08:05:09 ", "none"},
  };
  for (const auto& [text, iso] : cases) EXPECT_EQ(Iso(DateTime::ParseCommon(text)), iso) << text;
  EXPECT_EQ(Iso(DateTime::ParseHttp("Sun, 06 Nov 1994 08:49:37 GMT")), "1994-11-06T08:49:37Z");
  EXPECT_EQ(Iso(DateTime::ParseHttp("Sunday, 06-Nov-94 08:49:37 GMT")), "1994-11-06T08:49:37Z");
  EXPECT_EQ(Iso(DateTime::ParseHttp("Sun, 06 Nov 1994 08:49:37 +0000")), "1994-11-06T08:49:37Z");
  EXPECT_EQ(Iso(DateTime::ParseHttp("Sun, 06 Nov 1994 08:49:37 GMT+0000")), "1994-11-06T08:49:37Z");
  // That day was a Sunday, so a wrong weekday makes the whole text invalid.
  EXPECT_EQ(Iso(DateTime::ParseHttp("Mon, 06 Nov 1994 08:49:37 GMT")), "none");
  // A time 2:30 ahead of UTC is brought back by that much: 08:49:37 becomes 06:19:37Z.
  EXPECT_EQ(Iso(DateTime::Parse("Sun, 06 Nov 1994 08:49:37 +02:30", "ddd, dd MMM yyyy HH':'mm':'ss zzz")),
            "1994-11-06T06:19:37Z");
}

TEST_F(DateTimeTest, KeepsTheKindInItsStoredForm) {
  for (const char* text : {"2025-10-27T08:05:09.1234567Z", "2025-10-27T08:05:09.12", "2025-07-01T00:00:00+02:00",
                           "0001-01-01T00:00:00", "9999-12-31T23:59:59.9999999"}) {
    EXPECT_EQ(Iso(DateTime::ParseIso(text)), text);
  }
  // 23:30 at five hours behind is 04:30 UTC on the next day, which is 05:30 in the fixture's zone.
  EXPECT_EQ(Iso(DateTime::ParseIso("2025-12-31T23:30:00-05:00")), "2026-01-01T05:30:00+01:00");
  EXPECT_EQ(*DateTime::ParseIso("9999-12-31T23:59:59.9999999"), DateTime::Max());
  EXPECT_TRUE(DateTime::ParseIso("0001-01-01T00:00:00")->IsMin());
  // Some places were further behind before there were zones.
  SetZone("LMT15:56");
  // In a TZ rule a positive number means behind UTC, so 15:56 there is -15:56 in the text.
  EXPECT_EQ(Iso(DateTime::ParseIso("1799-12-31T00:04:00-15:56")), "1799-12-31T00:04:00-15:56");
}

TEST_F(DateTimeTest, ConvertsBetweenZones) {
  const DateTime summer(2025, 7, 1, 12, 0, 0, DateTime::Kind::Utc);
  EXPECT_EQ(summer.ToLocal().ToIso(), "2025-07-01T14:00:00+02:00");
  EXPECT_EQ(summer.ToLocal().ToUtc(), summer);
  EXPECT_EQ(summer.ToLocal().ToUnix(), summer.ToUnix());
  EXPECT_EQ(DateTime::FromUnix(1751371200), summer);
  // A time without a kind counts as local: midnight in winter is 23:00 UTC of the day before.
  EXPECT_EQ(DateTime(2025, 1, 1).ToUtc().ToIso(), "2024-12-31T23:00:00Z");
  // The least and the greatest time stay as they are, whatever the zone would shift.
  EXPECT_TRUE(DateTime().ToUtc().IsMin());
  EXPECT_EQ(DateTime::Max().ToLocal(), DateTime::Max());
  // This is 08:49:37 UTC, an hour later by the local clock. The fixed time must be released again,
  // as other code reads the same clock.
  Clock::FixUnixTime(784111777);
  EXPECT_EQ(DateTime::Now().ToString(), "11/6/1994 9:49:37 AM");
  Clock::ReleaseUnixTime();
}

TEST_F(DateTimeTest, Counts) {
  const DateTime sunday(2025, 11, 2, 15, 0, 0);
  EXPECT_EQ(sunday.Weekday(), 0);
  EXPECT_EQ(sunday.AddDays(-6).Date(), DateTime(2025, 10, 27));
  EXPECT_EQ((DateTime(2025, 11, 3) - sunday).ToString(), "09:00:00");
  // Sums that would leave the range stop at its ends.
  EXPECT_EQ(DateTime() - TimeSpan::Hours(1), DateTime());
  EXPECT_EQ(DateTime::Max() + TimeSpan::Days(1e12), DateTime::Max());
  EXPECT_TRUE(DateTime(2025, 2, 30).IsMin());
  // Quoted letters are copied as they stand, and hh counts to twelve, so 15 becomes 03 with PM.
  EXPECT_EQ(sunday.ToString("ddd dddd, d MMM yy hh 'h' tt"), "Sun Sunday, 2 Nov 25 03 h PM");
  for (const char* text : {"-1.02:03:04.5000000", "00:00:01", "365.00:00:00"}) {
    const std::optional<TimeSpan> span = TimeSpan::Parse(text);
    ASSERT_TRUE(span) << text;
    EXPECT_EQ(span->ToString(), text);
  }
  // Hours end at 23; longer spans put days before a dot, as in the texts above.
  EXPECT_FALSE(TimeSpan::Parse("25:00:00"));
}

}  // namespace engine

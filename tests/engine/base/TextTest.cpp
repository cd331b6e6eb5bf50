/*
 * Pins down the exact output of the text helpers: trimming and splitting, decoding of UTF-8,
 * reading and writing of numbers, placeholders, enumeration names, big integers and packed bytes.
 * Most cases are tables of input and expected result, or trips there and back that must return the
 * same bytes. Bad input is expected to give an empty or failed result, a replacement character or
 * unchanged text, while division of a big integer by zero throws.
 */
#include "engine/base/BigInt.h"
#include "engine/base/DateTime.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Packing.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

// The values are 0, 1, 7 and 8, so 4 lies in a gap and has no name.
NAMED_ENUM(Trigger, OnAttack, OnHurt, OnKill = 7, OnMove);

}  // namespace

TEST(Text, TrimsAndSplits) {
  EXPECT_EQ(Trim(" \t\u3000a b\u00A0\u2003\n"), "a b");
  EXPECT_EQ(Trim(" \u2028"), "");
  EXPECT_THAT(Split("a,,b,", ','), testing::ElementsAre("a", "", "b", ""));
  // The search must go on behind the inserted text, since "-x1" itself contains "x1" and would be
  // replaced without end.
  EXPECT_EQ(ReplaceAll("x1*x1+x", "x1", "-x1"), "-x1*-x1+x");
}

TEST(Text, ReadsDamagedCharactersOnceEach) {
  // A sequence cut short counts as one damaged character, and so does the encoded surrogate at the
  // end. C0 can't start a character, so C0 AF counts as two.
  std::string_view text = "é\xE2\x82!\xC0\xAF€😀\xED\xA0\x80";
  std::vector<char32_t> characters;
  while (!text.empty()) characters.push_back(TakeCharacter(text));
  EXPECT_THAT(characters, testing::ElementsAre(U'é', 0xFFFD, U'!', 0xFFFD, 0xFFFD, U'€', U'😀', 0xFFFD));
  std::string back;
  for (const char32_t c : characters) AppendCharacter(back, c);
  EXPECT_EQ(back, "é\uFFFD!\uFFFD\uFFFD€😀\uFFFD");
}

TEST(Number, ReadsWholeNumbersInEveryForm) {
  // Fractions and exponents are accepted if the value is whole: .5e1 is 5, but 12.5 is nothing. A
  // number outside the range of int is refused, not clamped.
  const std::pair<const char*, std::optional<int>> cases[] = {
      {"12", 12},
      {" -7 ", -7},
      {"+5", 5},
      {"12.0", 12},
      {"1e3", 1000},
      {".5e1", 5},
      {"12.5", {}},
      {"1,000", {}},
      {"abc", {}},
      {"", {}},
      {"+-5", {}},
      {"inf", {}},
      {"2147483647", {2147483647}},
      {"2147483648", {}},
      {"-2147483648", {-2147483647 - 1}},
      {"1e99", {}},
      {"- 5", {}},
  };
  for (const auto& [text, value] : cases) EXPECT_EQ(ParseInt(text), value) << text;
  EXPECT_EQ(ParseFloat("0.1"), 0.1f);
  EXPECT_FALSE(ParseFloat("1.234.5"));
  EXPECT_FALSE(ParsePlainInt("1.0"));
}

TEST(Number, WritesByPattern) {
  EXPECT_EQ(NumberText(0.1f), "0.1");
  EXPECT_EQ(NumberText(100000.0), "100000");
  EXPECT_EQ(NumberText(-1.5e-7), "-1.5E-07");
  EXPECT_EQ(NumberText(0.00012), "0.00012");
  EXPECT_EQ(NumberText(1.25e20), "1.25E+20");
  // Halves round away from zero as the decimal number reads: 1.005 is stored slightly below its
  // half and still gives 1.01. A value that rounds to zero loses its minus sign, and a carry may
  // add a digit, as 9.96 becomes 10.0.
  const std::tuple<double, const char*, const char*> cases[] = {
      {12.345, "0.##", "12.35"},
      {1.005, "0.##", "1.01"},
      {2, "0.##", "2"},
      {0.5, "0", "1"},
      {-0.001, "0.##", "0"},
      {0.25, "0.#%", "25%"},
      {1234567.5, "N0", "1,234,568"},
      {3, "F2", "3.00"},
      {0.04, "0.0", "0.0"},
      {0.06, "0.#", "0.1"},
      {9.96, "+0.0 m", "+10.0 m"},
      {0, "00", "00"},
      {1234, "#,##0.00", "1,234.00"},
      {0.285 * 100, "0", "29"},
      {0.05, "0.##", "0.05"},
      {-7, "000", "-007"},
  };
  for (const auto& [value, pattern, text] : cases) EXPECT_EQ(FormatNumber(value, pattern), text) << pattern;
  EXPECT_EQ(FormatNumber(0.15f, "0.#"), "0.2");
  EXPECT_EQ(RoundHalfEven(2.5f), 2.f);
  EXPECT_EQ(TruncateToInt(-1e30), -2147483647 - 1);
  EXPECT_TRUE(Approximately(0.1f + 0.2f, 0.3f));
}

TEST(Format, FillsPlaceholders) {
  // The pattern 00 sets a least width, so 123 is not cut. Doubled braces stand for one.
  EXPECT_EQ(Format("{0:00}:{1:00} {{{2}}} {3}", 5, 123, "x", true), "05:123 {x} True");
  // A placeholder without an argument, or without a number, stays as it is. A positive width pads
  // on the left, a negative one on the right.
  EXPECT_EQ(Format("{1}{5} {a} {0,4}|{0,-3}|", 1, Trigger::OnMove), "OnMove{5} {a}    1|1  |");
  EXPECT_EQ(Format("100%} {0", 1), "100%} {0");
}

TEST(EnumNames, GoBothWays) {
  EXPECT_EQ(EnumName(Trigger::OnMove), "OnMove");
  EXPECT_EQ(EnumName(static_cast<Trigger>(4)), "");
  EXPECT_EQ(ParseEnum<Trigger>(" OnKill "), Trigger::OnKill);
  // A number is accepted even where no name belongs to it, whereas names must match in case.
  EXPECT_EQ(ParseEnum<Trigger>("4"), static_cast<Trigger>(4));
  EXPECT_FALSE(ParseEnum<Trigger>("onkill"));
}

TEST(BigInt, CountsBeyondSixtyFourBits) {
  const BigInt big = *BigInt::Parse("123456789012345678901234567890");
  EXPECT_EQ((big * -3 + 1).ToString(), "-370370367037037036703703703669");
  EXPECT_EQ((-big / 7).ToString(), "-17636684144620811271604938270");
  EXPECT_EQ((big % 1000).ToInt(), 890);
  EXPECT_EQ(big - big, 0);
  // This quotient is 2^63, one more than a signed 64-bit integer can hold.
  EXPECT_EQ(BigInt(std::numeric_limits<std::int64_t>::min()) / -1, BigInt(1ull << 63));
  EXPECT_EQ(BigInt(std::numeric_limits<std::int64_t>::max()) + 1, BigInt(0x1p63));
  EXPECT_EQ(BigInt(~0ull).ToString(), "18446744073709551615");
  EXPECT_EQ(BigInt(-3.9), -3);
  EXPECT_EQ(BigInt(1e30).ToString(), "1000000000000000019884624838656");
  EXPECT_LT(-big, big);
  EXPECT_EQ(big.ToDouble(), 123456789012345678901234567890.0);
  // Too large for int, so the result stops at the greatest int.
  EXPECT_EQ(big.ToInt(), std::numeric_limits<int>::max());
  EXPECT_FALSE(BigInt::Parse("12a"));
  EXPECT_FALSE(BigInt::Parse("-"));
  EXPECT_THROW(big / 0, std::domain_error);
}

TEST(Packing, GoesThereAndBack) {
  std::string bytes;
  for (int i = 0; i < 5000; ++i) bytes += static_cast<char>(i * i >> 3);
  // Lengths 0, 1 and 2 cover each remainder by three, on which the padding of Base64 depends.
  for (const std::string& part : {std::string(), bytes.substr(0, 1), bytes.substr(0, 2), bytes.substr(0, 300), bytes}) {
    EXPECT_EQ(Gunzip(Gzip(part)).ValueOr("damaged"), part);
    EXPECT_EQ(FromBase64(Base64(part)), part);
    EXPECT_EQ(FromBase64Url(Base64Url(part)), part);
    EXPECT_EQ(UnescapeUri(EscapeUri(part)), part);
  }
  std::string damaged = Gzip(bytes);
  // One flipped bit must be noticed, by the broken stream or by the checksum that gzip appends.
  damaged[damaged.size() / 2] ^= 1;
  EXPECT_FALSE(Gunzip(damaged));
  EXPECT_FALSE(Gunzip("plain text, no stream at all"));
  EXPECT_EQ(FromBase64("aG\r\nk="), "hi");
  // Missing padding, characters behind or after it, a lone character and the URL alphabet are
  // refused, while the line break above is skipped.
  for (const char* wrong : {"aGk", "aGk=a", "a", "aG=k", "aG-_", "解压"}) EXPECT_FALSE(FromBase64(wrong)) << wrong;
  EXPECT_EQ(EscapeUri("a b/é~"), "a%20b%2F%C3%A9~");
  EXPECT_NE(NewGuid(), NewGuid());
  EXPECT_THAT(NewGuid(), testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
}

}  // namespace engine

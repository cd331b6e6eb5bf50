/*
 * Pins down the results of small tools for numbers, texts, versions, random draws, formulas,
 * positions and packing, often as tables of input and expected output. Unreadable input gives 0 in
 * some tools and throws in others, and the cases show which. The last two tests drive an
 * UpdateController by hand through ToUpdate(), with Ticked recording the calls it receives; some
 * of its callbacks change the registrations in the middle of a pass.
 */
#include "engine/base/Dice.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "game/core/startup/UpdateController.h"
#include "game/core/tools/BigIntegerTool.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/GZipTool.h"
#include "game/core/tools/GenerateHexTool.h"
#include "game/core/tools/StringExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/VersionHelper.h"
#include "game/core/tools/WeightRandomTool.h"

namespace ToolModule {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(StringTool, ReadsCells) {
  // Spaces, a zero fraction and an exponent are accepted as long as the value is a whole int.
  // 12.5, a thousands separator and 2147483648, one above the int maximum, give 0.
  const std::pair<const char*, int> ints[] = {{"12", 12},   {" -7 ", -7}, {"12.0", 12}, {"1e3", 1000},    {"12.5", 0},
                                              {"1,000", 0}, {"abc", 0},   {"", 0},      {"2147483648", 0}};
  for (const auto& [text, value] : ints) EXPECT_EQ(StringTool::ToInt(text), value) << text;

  std::string logged;
  const auto before = engine::Log::SetHandler([&](engine::LogLevel, std::string_view text, auto) { logged = text; });
  // A comma is read as the decimal point. So 1,234.5 turns into 1.234.5, which is no number: the
  // result is 0 and the log shows the changed text. Empty text gives 0 without a log line.
  EXPECT_EQ(StringTool::ToFloat("0,25"), 0.25f);
  EXPECT_EQ(StringTool::ToFloat(""), 0);
  EXPECT_EQ(logged, "");
  EXPECT_EQ(StringTool::ToFloat("1,234.5"), 0);
  EXPECT_EQ(logged, "ToFloat ==> [1.234.5]无法转为float");
  engine::Log::SetHandler(before);

  // Case and outer spaces do not matter. A whole number other than 0 is true, but 1.0 is not read
  // as one.
  for (const char* text : {"TRUE", " Yes ", "On", "y", "2", "-1"}) EXPECT_TRUE(StringTool::ToBool(text)) << text;
  for (const char* text : {"false", "0", "no", "1.0", "", " "}) EXPECT_FALSE(StringTool::ToBool(text)) << text;

  // A minus may trail or be written as brackets, and an exponent is fine if a whole number
  // results: 1200e-2 is 12. The huge exponent gives 0 rather than a number of a billion digits.
  const std::pair<const char*, const char*> bigs[] = {{" 123456789012345678901 ", "123456789012345678901"},
                                                      {"5-", "-5"},
                                                      {"(1,234)", "-1234"},
                                                      {"¤12.00", "12"},
                                                      {"1.5e3", "1500"},
                                                      {"1200e-2", "12"},
                                                      {"1.5", "0"},
                                                      {"e5", "0"},
                                                      {"1e", "0"},
                                                      {"0.0", "0"},
                                                      {"1e999999999", "0"}};
  for (const auto& [text, value] : bigs) EXPECT_EQ(StringTool::ToBigInter(text).ToString(), value) << text;
}

TEST(StringTool, TakesListsApart) {
  EXPECT_THAT(StringTool::ToList(""), IsEmpty());
  EXPECT_THAT(StringTool::ToList("1,2,"), ElementsAre("1", "2", ""));
  // Pieces without exactly one colon are skipped: the empty one, SR alone and a:b:c. The order of
  // the text is kept.
  const auto weights = StringTool::ToDictionary<std::string, int>("SSR:5;R:70;;SR;a:b:c;SR:25");
  EXPECT_THAT(weights, ElementsAre(testing::Pair("SSR", 5), testing::Pair("R", 70), testing::Pair("SR", 25)));
  const auto lists = StringTool::ToDictionary<int, std::vector<std::string>>("3:a,b");
  EXPECT_THAT(lists, ElementsAre(testing::Pair(3, ElementsAre("a", "b"))));
  // Unlike in ToInt(), a value that is no int throws here, and so does a repeated key. The extra
  // brackets keep the macro from splitting at the comma of the template arguments.
  EXPECT_THROW((StringTool::ToDictionary<std::string, int>("R:1.5")), engine::ArgumentError);
  EXPECT_THROW((StringTool::ToDictionary<std::string, int>("R:1;R:2")), engine::ArgumentError);
}

TEST(StringExtend, DecoratesTexts) {
  EXPECT_EQ(StringExtend::AddColor("hi", "#12ab34"), "<color=#12ab34>hi</color>");
  // 0.5 of 255 is 127.5, rounded up to 128, which is 80 in hexadecimal.
  EXPECT_EQ(StringExtend::AddColor("hi", engine::Colour{0.5f, 0, 1, 1}), "<color=#8000FFFF>hi</color>");
  EXPECT_EQ(StringExtend::AddSign("3"), "+3");
  EXPECT_EQ(StringExtend::AddSign("-3"), "-3");
  EXPECT_EQ(IntExtend::AddColor(0), "<color=#FF0000FF>0</color>");
  // 10 raised by 19 percent is 11.9, cut to 11.
  EXPECT_EQ(IntExtend::AddPercent(10, 0.19f), 11);
  EXPECT_EQ(StringTool::ToSpriteTag("5", "coin"), "<sprite name=\"coin\">5");
  EXPECT_EQ(StringTool::ToSpriteTag("5", " "), "5");
  EXPECT_EQ(StringExtend::AddWord("Rare", "Card"), "Rare Card");
  EXPECT_EQ(StringExtend::AddWord("稀有", "卡牌"), "稀有卡牌");
}

TEST(BigIntegerTool, ShortensWithoutRounding) {
  // Three digits at a time are cut off until at most four characters are left, and the number of
  // cuts picks the suffix: 1234567 becomes 1234K after one, 12999999 needs two. The minus counts
  // as a character, so -1234 is cut while 9999 is not. Thirty cuts give AY; one more shows --
  // instead of a suffix.
  const std::pair<std::string, std::string> cases[] = {{"999", "999"},
                                                       {"9999", "9999"},
                                                       {"12345", "12K"},
                                                       {"1234567", "1234K"},
                                                       {"12999999", "12M"},
                                                       {"1" + std::string(18, '0'), "1000Q"},
                                                       {"1" + std::string(19, '0'), "10AA"},
                                                       {"-1234", "-1K"},
                                                       {"12" + std::string(90, '0'), "12AY"},
                                                       {"12" + std::string(93, '0'), "12--"}};
  for (const auto& [text, shown] : cases) EXPECT_EQ(BigIntegerTool::ToShortString(text), shown) << text;
  EXPECT_EQ(BigIntegerTool::MultiplyWithFloat(-7, 0.5f), -3);
  EXPECT_EQ(BigIntegerTool::DivideAndCalculatePercentage(2, 3), "66");
  EXPECT_THROW(BigIntegerTool::DivideAndCalculatePercentage(2, 0), std::domain_error);
}

TEST(Tools, CompareVersionsAndDrawByWeight) {
  // Parts are compared as numbers, so 10 is above 9, and missing parts count as 0. So does 3-beta,
  // which makes 1.2.3-beta equal to 1.2.0.
  const std::tuple<const char*, const char*, int> versions[] = {
      {"1.10", "1.9", 1}, {"1.0", "1.0.0", 0}, {"1.2.3-beta", "1.2.0", 0}, {"", "0.0.0", 0}, {"2.0", "10.0", -1}};
  for (const auto& [a, b, order] : versions) EXPECT_EQ(VersionHelper::CompareVersions(a, b), order) << a << " " << b;

  const int last[] = {0, 0, 5}, none[] = {0, 0};
  EXPECT_EQ(WeightRandomTool::GetRandomIndexByWeight(last), 2);
  // Without a weight above 0 the last index is returned. An empty list gives -1, which must not be
  // used as an index.
  EXPECT_EQ(WeightRandomTool::GetRandomIndexByWeight(none), 1);
  EXPECT_EQ(WeightRandomTool::GetRandomIndexByWeight({}), -1);
  engine::Dice::Shared().Seed(1);
  const int weights[] = {1, 0, 3};
  int drawn[3] = {};
  for (int i = 0; i < 4000; ++i) ++drawn[WeightRandomTool::GetRandomIndexByWeight(weights)];
  // A weight of 1 out of 4 is expected 1000 times in 4000 draws; the fixed seed makes the count
  // repeatable.
  EXPECT_NEAR(drawn[0], 1000, 150);
  EXPECT_EQ(drawn[1], 0);
}

TEST(FormulaTool, PutsArgumentsIn) {
  EXPECT_EQ(FormulaTool::EvaluateFormula("x1*2", "5", 7), 10);
  // x10 must be replaced as a whole: putting x1 in first would turn it into 10 and give 10-1,
  // which is 9.
  EXPECT_EQ(FormulaTool::EvaluateFormula("x10-x1", 1, 2, 3, 4, 5, 6, 7, 8, 9, 30), 29);
  EXPECT_EQ(FormulaTool::EvaluateFormula("-7/2"), -3);
  EXPECT_FLOAT_EQ(FormulaTool::EvaluateFormulaFloat("x1/4", 5), 1.25f);
  EXPECT_THROW(FormulaTool::EvaluateFormula("x1*2"), engine::ArgumentError);
  EXPECT_THROW(FormulaTool::EvaluateFormula("1/0"), engine::ArgumentError);
}

TEST(GenerateHexTool, SpreadsInRings) {
  std::vector<std::pair<float, float>> places;
  for (const engine::Vec3 at : GenerateHexTool::GetAllPos({0, 3, 0}, 2, 2, -2, -2)) {
    EXPECT_EQ(at.y, 3);
    places.emplace_back(at.x, at.z);
  }
  using P = std::pair<float, float>;
  // The centre comes first, then a ring of six at distance 2. The exact match with 1.73, for the
  // root of 3, shows that places are rounded to two decimals.
  EXPECT_THAT(places, ElementsAre(P(0, 0), P(-1.73f, 1), P(0, 2), P(1.73f, 1), P(1.73f, -1), P(0, -2), P(-1.73f, -1)));
  // With the centre moved to x 5 the same limits leave no place at all, not even the centre.
  EXPECT_THAT(GenerateHexTool::GetAllPos({5, 0, 0}, 2, 2, -2, -2), IsEmpty());
}

TEST(GZipTool, UnpacksWhatItPackedAndPlainText) {
  const std::string text = "Brackenfall 六角 " + std::string(1000, 'x');
  const std::string packed = GZipTool::CompressToBase64(text);
  EXPECT_LT(packed.size(), 200u);
  EXPECT_EQ(GZipTool::DecompressFromBase64(packed), text);
  // Base64 that holds no packed data is decoded and returned as it is.
  EXPECT_EQ(GZipTool::DecompressFromBase64(engine::Base64("plain")), "plain");
  EXPECT_EQ(GZipTool::DecompressFromBase64(GZipTool::CompressToBase64("")), "");
  std::string damaged = GZipTool::Compress(text);
  // One changed bit in the middle must throw, not come back as altered or plain text.
  damaged[damaged.size() / 2] ^= 1;
  EXPECT_THROW(GZipTool::DecompressFromBase64(engine::Base64(damaged)), engine::ArgumentError);
  EXPECT_THROW(GZipTool::DecompressFromBase64("*"), engine::ArgumentError);
}

struct Ticked : engine::Tracked {
  void Tick(float elapsed) { times.push_back(elapsed); }
  // Unregisters itself while the controller is calling it, using 1 although it was registered with
  // 0.96, as both come to the same tenth. The -1 marks this call in times.
  void Once() {
    times.push_back(-1);
    controller->UnRegisterOneAction(1, this, &Ticked::Once);
  }
  void Begin() { controller->RegisterOneAction(5, this, &Ticked::Tick); }
  void Fail() { throw std::runtime_error("broken"); }
  std::vector<float> times;
  CoreModule::UpdateController* controller = nullptr;
};

TEST(UpdateController, CallsTogetherWhatComesToTheSameTenth) {
  CoreModule::UpdateController controller;
  Ticked ticked;
  ticked.controller = &controller;
  controller.RegisterOneAction(1.04f, &ticked, &Ticked::Tick);
  controller.RegisterOneAction(0.96f, &ticked, &Ticked::Once);
  controller.RegisterOneAction(0.96f, &ticked, &Ticked::Tick);
  controller.ToUpdate(1);
  // One second is short of the 1.04 registered first, and the 0.96 callbacks wait with it.
  EXPECT_THAT(ticked.times, IsEmpty());
  controller.ToUpdate(0.5f);
  // Callbacks run in the order of registration and get the whole 1.5 that has passed. Removing
  // Once() during the pass does not skip the one after it.
  EXPECT_THAT(ticked.times, ElementsAre(1.5f, -1, 1.5f));
  // Nothing is registered at 2, so both Tick() entries at 1 stay.
  controller.UnRegisterOneAction(2, &ticked, &Ticked::Tick);
  controller.ToUpdate(2);
  EXPECT_THAT(ticked.times, ElementsAre(1.5f, -1, 1.5f, 2, 2));
}

TEST(UpdateController, AFailureOrANewTimerEndsThePassOnly) {
  CoreModule::UpdateController controller;
  Ticked ticked, other;
  ticked.controller = &controller;
  controller.RegisterOneAction(1, &ticked, &Ticked::Fail);
  controller.RegisterOneAction(2, &other, &Ticked::Tick);
  const auto before = engine::Log::SetHandler([](auto...) {});
  // The exception does not leave ToUpdate(), but the timer at 2 is not reached in this pass.
  controller.ToUpdate(2);
  engine::Log::SetHandler(before);
  EXPECT_THAT(other.times, IsEmpty());
  controller.UnRegisterOneAction(1, &ticked, &Ticked::Fail);
  controller.RegisterOneAction(1, &ticked, &Ticked::Begin);
  controller.ToUpdate(2);
  EXPECT_THAT(other.times, IsEmpty());
  // In the pass before, Begin() added a timer at 5, which ended that pass. Now the timer exists
  // already, so the pass goes on to other, which gets 2: the time of the two passes cut short is
  // not counted.
  controller.ToUpdate(2);
  EXPECT_THAT(other.times, ElementsAre(2));
}

}  // namespace

}  // namespace ToolModule

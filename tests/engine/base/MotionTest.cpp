/*
 * Exercises small helpers that share no state: damped motion, curves through keys, formulas over
 * numbered values, regular expressions with named groups, class names at run time and tables that
 * fill themselves. The registries are the exception in timing, as their entries are made by static
 * objects before the first test runs.
 */
#include "engine/base/Motion.h"

#include "engine/base/ClassName.h"
#include "engine/base/Formula.h"
#include "engine/base/Regex.h"
#include "engine/base/Registry.h"

namespace GameModule {
struct Unit {
  virtual ~Unit() = default;
};
struct Archer : Unit {};
}  // namespace GameModule

namespace engine {

TEST(Motion, DampsWithoutOvershootingWhateverTheFrameRate) {
  // From fine steps to a single one of three seconds; none may pass 10 or move backwards, and all
  // must arrive.
  for (const float delta : {0.004f, 0.033f, 0.5f, 3.f}) {
    float value = 0, velocity = 0, previous = 0;
    for (float time = 0; time < 3; time += delta) {
      value = SmoothDamp(value, 10, velocity, 0.3f, delta);
      ASSERT_GE(value, previous);
      ASSERT_LE(value, 10.f);
      previous = value;
    }
    EXPECT_NEAR(value, 10, 0.2f) << delta;
  }
  Vec3 velocity;
  EXPECT_NEAR(SmoothDamp({}, {100, 0, 0}, velocity, 1, 0.1f, 10).x, 0.18f, 0.02f);
}

TEST(Curve, PassesItsKeysWithTheirSlopes) {
  const Curve curve{{0, 0}, {0.15f, 1.2f}, {0.35f, 1}};
  EXPECT_EQ(curve.At(-1), 0);
  // Halfway between the first two keys the value is half of 1.2. Outside the keys the nearest end
  // holds, so -1 gives 0 and 9 gives 1.
  EXPECT_FLOAT_EQ(curve.At(0.075f), 0.6f);
  EXPECT_FLOAT_EQ(curve.At(0.15f), 1.2f);
  EXPECT_EQ(curve.At(9), 1);
}

TEST(Formula, Evaluates) {
  // With x1 = 5 and x2 = 7 the third case is 100 * 1.4 * 7 = 980. Powers bind tighter than the
  // sign and group from the right, so 2^3^2 is 2^9. Round takes a half to the even neighbour, and
  // function names ignore case.
  const std::pair<const char*, double> cases[] = {
      {"x1*2", 10},
      {"100", 100},
      {"100*(1+0.1*(x1-1))*x2", 980},
      {"2-x3", 5},
      {"-2^2", -4},
      {"2^3^2", 512},
      {"7%4 + 10/4", 5.5},
      {"MAX(1, min(x1,3), -4)", 3},
      {" 1e2 - .5 ", 99.5},
      {"Round(2.5)", 2},
      {"round(2.345, 1)", 2.3},
      {"Pow(x1,2)-Floor(1.9)", 24},
  };
  for (const auto& [formula, value] : cases) {
    const Result<double> result = EvaluateFormula(formula, {"5", "7", "-3"});
    ASSERT_TRUE(result) << result.Error();
    EXPECT_DOUBLE_EQ(*result, value) << formula;
  }
  // Division by zero and the root of a negative number are errors too, not infinity or NaN. The
  // two huge inputs must be refused before their nesting exhausts the stack.
  for (const std::string& wrong :
       {std::string(), std::string("1+"), std::string("(1"), std::string("1)"), std::string("1 2"), std::string("x9"),
        std::string("system(1)"), std::string("pow(2)"), std::string("1/0"), std::string("sqrt(-1)"),
        std::string(100000, '('), std::string(100000, '-') + "1"}) {
    EXPECT_FALSE(EvaluateFormula(wrong)) << wrong.substr(0, 20);
  }
}

TEST(Regex, FindsGroups) {
  const Regex reference(R"(^(?<className>(?:[\w.]+))\.(?<methodName>\w+)(?:\[(?<parameter>[^\[\]]*)\])?$)");
  // The class name takes all up to the last dot before the method. Groups without capture are not
  // counted, so the parameter is number 3.
  const Regex::Match match = reference.Find("GameModule.SteerManager.GetPoint[12]");
  ASSERT_TRUE(match);
  EXPECT_EQ(match["className"], "GameModule.SteerManager");
  EXPECT_EQ(match["methodName"], "GetPoint");
  EXPECT_EQ(match[3], "12");
  EXPECT_EQ(match["none"], "");
  EXPECT_FALSE(reference.Find("no reference"));
  std::string digits;
  // {x} has no digits and is passed over, which leaves 0, 1 and 12.
  for (const Regex::Match& one : Regex(R"(\{(\d+)(?:[^}]*)\})").FindAll("{0} é {1:00} {x} {12}")) digits += one[1];
  EXPECT_EQ(digits, "0112");
  EXPECT_EQ(Regex::Compile("a(b").Error(), "position 3 of \"a(b\": missing closing parenthesis");
}

TEST(ClassName, NamesTheRealClass) {
  const GameModule::Archer archer;
  const GameModule::Unit& unit = archer;
  EXPECT_EQ(ClassName(unit), "GameModule.Archer");
  EXPECT_EQ(ClassName<GameModule::Unit>(), "GameModule.Unit");
  EXPECT_EQ(SimpleName(ClassName(unit)), "Archer");
}

namespace {
struct Getters : Registry<Getters, int (*)()> {};
// "two" is entered first, but the walk over all entries starts with "one", as they are ordered by
// name.
const Getters::Entry two("two", [] { return 2; }), one("one", [] { return 1; });
struct Loose : Registry<Loose, int, FoldedNames> {};
const Loose::Entry stun("ChanceApplyStun", 3);
}  // namespace

TEST(Registry, FindsByName) {
  EXPECT_EQ((*Getters::Find("two"))(), 2);
  EXPECT_EQ(Getters::Find("three"), nullptr);
  EXPECT_EQ(Getters::All().begin()->first, "one");
  ASSERT_TRUE(Loose::Find(" chanceapplystun "));
  EXPECT_EQ(*Loose::Find(" chanceapplystun "), 3);
  EXPECT_EQ(Loose::Find(""), nullptr);
}

}  // namespace engine

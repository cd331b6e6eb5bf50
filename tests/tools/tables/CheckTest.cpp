/*
 * Runs the built tables tool on small content folders and compares what it prints. Each test
 * writes its tables, texts and, where needed, pieces of assets and program code, then calls Run
 * with "check" for the faults or "show" for the finished rows. Many cases share one head and
 * differ in the lines put behind it, so the line numbers expected depend on the length of that
 * head. Run also notes in a field whether the tool succeeded, and that holds until the next call.
 */
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "BuildPaths.h"

namespace {

// What "tables check" says about a content folder with one table.
class CheckTest : public testing::Test {
 protected:
  CheckTest() { std::filesystem::create_directories(folder + "/tables"); }
  ~CheckTest() override { std::filesystem::remove_all(folder); }

  void Write(const std::string& name, const std::string& text) {
    // The folder in the name is made first, since a stream opened for writing does not create it.
    std::filesystem::create_directories(std::filesystem::path(folder + "/" + name).parent_path());
    std::ofstream(folder + "/" + name) << text;
  }
  std::string Run(const std::string& command, const std::string& rest = "") {
    const std::string line = "'" BF_BUILD_DIR "/tables' " + command + " " + folder + " " + rest + " 2>&1";
    FILE* pipe = popen(line.c_str(), "r");
    std::string said;
    char part[512];
    while (fgets(part, sizeof part, pipe)) said += part;
    // The status is 0 only when the tool itself ended with 0; both of its output streams have been
    // read by then.
    succeeded = pclose(pipe) == 0;
    return said;
  }

  const std::string folder = std::filesystem::temp_directory_path() / ("bf-tables-" + std::to_string(getpid()));
  bool succeeded = false;
};

// Ten lines long, which the expected line numbers below count on. The two load lines give the
// table an edition A and an edition B.
constexpr const char* kHead = R"(table Thing
load 1 things Thing.json A unless Flag
load 1 things ThingB.json B when Flag
index thingDic id strict
columns
  kind    one(big small)
  price   int(1..100)
  friend  row(Thing.kind Thing)?
  parts   list;(tuple:(any int))?
  name    text
)";

TEST_F(CheckTest, NamesFileRowAndColumn) {
  const struct {
    const char *row, *fault;
  } cases[] = {
      {"  kind = huge", "row 7, column kind: 'huge' is none of: big small"},
      {"  price = 101", "row 7, column price: '101' is outside 1..100"},
      {"  price = 1.5", "row 7, column price: '1.5' is not whole"},
      {"  friend = 8", "row 7, column friend: no row of Thing.kind or Thing is '8'"},
      {"  parts = a:1;b:c", "row 7, column parts: part 2 of 'b:c': 'c' is no number"},
      {"  name = Missing", "row 7, column name: no text has the key 'Missing'"},
      {"  price = $(1 / 0)", "row 7, column price: division by zero in '1 / 0'"},
      {"  colour = red", "there is no column 'colour'"},
  };
  Write("tables/Common.txt", "");
  Write("text/All.txt", "Here\n  en: Here\n  zh-CN: 这里\n");
  const std::string rows = "default\n  kind = big\n  price = 5\n  name = Here\n[7]\n";
  for (const auto& each : cases) {
    Write("tables/Thing.table", kHead + rows + each.row);
    const std::string said = Run("check");
    EXPECT_NE(said.find("Thing.table:16: " + std::string(each.fault)), said.npos) << said;
    EXPECT_FALSE(succeeded);
  }
  Write("tables/Thing.table", kHead + rows + "[7]\n");
  EXPECT_NE(Run("check").find("row 7, column id: '7' stands already in line 15"), std::string::npos);
  // Row 7 may name itself as friend, for it is a row of the table; 8 above was none.
  Write("tables/Thing.table", kHead + rows + "  friend = 7\n");
  EXPECT_NE(Run("check").find("no faults"), std::string::npos);
  EXPECT_TRUE(succeeded);

  Write("ui/Panel.ui", "panel Panel\n  text A term=Here\n  text B term=Nowhere size=3\n");
  EXPECT_NE(Run("check").find("ui/Panel.ui:3: no text has the key 'Nowhere'"), std::string::npos);
  // English uses the arguments 0 and 1, Chinese 1 and 2. The fault is given at the line of the
  // key, not at that of the translation.
  Write("text/All.txt", "Here\n  en: Here {0}, {1}\n  zh-CN: {1} 这里 {2}\n");
  EXPECT_NE(Run("check").find("All.txt:1: text Here takes other arguments in zh-CN"), std::string::npos);
}

TEST_F(CheckTest, UnfoldsLaws) {
  Write("tables/Common.txt", "let twice(x) = x * 2\n");
  // The pairs with a sum of 4 drop out, (1,3) and (2,2), which leaves 101, 102, 203 and 303, with
  // b padded to two digits. For a = 1 the price is 10 + 2 = 12: the sum over '2;;5:1' takes 2 and
  // 5, which the 7 cancels, and the missing second part of '1' adds 0. The parts are the squares
  // from 1 to b, so 1:4 for b = 2.
  Write("tables/Thing.table", std::string(kHead) + R"(
let cost(level) = 10 + twice(level)
[$(a)$(b:02)] for a = 1..3, b = a..3, a + b != 4
  price = $(cost(a) + sum(x, '2;;5:1', ';', part(x, ':', 1)) - 7 + (part('1', ':', 2) == '' ? 0 : 1))
  price@B = $(edition == 'A' ? 1 : nice(1234))
  parts = $(each(i, 1, b, i ^ 2, ':'))
edition B
| id | kind  | name                  |   # only there
| x  | small | $(at(Thing2, 'y', kind)) |
)");
  Write("tables/Thing2.table", "table Thing2\ncolumns\n  kind any\n[y]\n  kind = {0} of $(id)\n");
  EXPECT_EQ(Run("show", "Thing A"),
            "[101]  price=12  parts=1\n[102]  price=12  parts=1:4\n"
            "[203]  price=14  parts=1:4:9\n[303]  price=16  parts=1:4:9\n");
  // For B the price comes from price@B, where nice makes 1200 of 1234, and the row x appears. The
  // braces in the text taken from Thing2 stay as they are, while $(id) has become y.
  const std::string other = Run("show", "Thing B");
  EXPECT_NE(other.find("[101]  price=1200  parts=1\n"), other.npos) << other;
  EXPECT_NE(other.find("[x]  kind=small  name={0} of y\n"), other.npos) << other;
}

// Cells that depend on other cells and rows: rules of the table, and what the effect that a row names reads.
TEST_F(CheckTest, HoldsRowsAgainstRulesAndEffects) {
  Write("tables/Common.txt", "");
  // Stun and Freeze share the parameters of the family, and Heal has its own. A name with a dot in
  // front is looked for inside paramJson, and .buffs.stat reaches into the objects of a list
  // there. A question mark lets a parameter be left out.
  Write("tables/Effects.txt", R"(family talents
  when  one(attack hurt)
effect Stun Freeze
  seconds  num(0..)
effect Heal
  when          one(tick)
  .radius       num(0..9)
  .buffs.stat    any?
)");
  const std::string head = R"(table Talent
columns
  step       int
  name       effect
  when       any
  seconds    any?
  paramJson  json?
rules
  step  step == (before(step) == '' ? 1 : before(step) + 1)  does not follow the step before
default
  step = $(id)
  name = Stun
  when = hurt
  seconds = 1
)";
  const struct {
    const char *row, *fault;
  } cases[] = {
      {"  step = 3", "column step: '3' does not follow the step before"},
      {"  name = Slow", "column name: there is no effect 'Slow'"},
      {"  when = tick", "column when: 'tick' is none of: attack hurt for Stun"},
      {"  seconds =", "column seconds: is missing for Stun"},
      {"  paramJson = {\"radius\":1}", "column paramJson: 'radius': Stun has no such parameter"},
      {"  paramJson = {radius}", "column paramJson: '{radius}' is no JSON object"},
      {"  name = Heal\n  when = tick\n  paramJson = {\"radius\":1}",
       "column seconds: Heal does not read it (by line 14)"},
      {"  name = Heal\n  when = tick\n  seconds =", "column paramJson: 'radius' is missing for Heal"},
      {"  name = Heal\n  when = tick\n  seconds =\n  paramJson = {\"radius\":10}",
       "column paramJson: 'radius': '10' is outside 0..9"},
      {"  name = Heal\n  when = tick\n  seconds =\n  paramJson = "
       "{\"radius\":1,\"buffs\":[{\"stat\":\"a\",\"much\":1}]}",
       "column paramJson: 'buffs.much': Heal has no such parameter"},
  };
  for (const auto& each : cases) {
    // Row 1 comes from the for line and is sound, so the fault lies in row 2, whose step must be
    // 2. The count right behind the message makes sure that it is the only one.
    Write("tables/Talent.table", head + "for id = 1..1\n| step | id |\n| 1 | $(id) |\n[2]\n" + each.row);
    const std::string said = Run("check");
    EXPECT_NE(said.find("row 2, " + std::string(each.fault) + "\n1 faults"), said.npos) << said;
  }
  // The law runs to 3 while pick is given two names, and the check must accept that. The head has
  // no load line, and the summary speaks of 0 files and 0 rows.
  Write("tables/Talent.table",
        head + "for n = 1..3\n| id   | name                         |\n| $(n) | $(pick(n, 'Stun', 'Freeze')) |\n");
  EXPECT_EQ(Run("check"), "1 tables in 0 files, 0 rows: no faults.\n");
}

// What texts name of the program must be there, once the program has got that far.
TEST_F(CheckTest, HoldsStepsAgainstTheProgram) {
  Write("tables/Common.txt", "");
  // The screens listed as known count as existing even without a layout here. That is why
  // CityPanel/Any passes in the last case, while TownPanel, which is not listed, is a fault.
  Write("assets/art/catalogue",
        "key UI/{name} template layout layout=$name\nknown UI/ShopPanel.prefab\nknown UI/CityPanel.prefab\nknown "
        "UI/LaterItem.prefab\n");
  Write("assets/art/amiss", "");
  // The first number is the depth, so Gems lies inside Tabs: ShopPanel/Tabs/Gems is right and
  // ShopPanel/Gems wrong. TabItem3 is held against NewTabItem, which has an Icon but no Gem.
  Write("assets/ui/new/ShopPanel.layout", "E 0 1 1 ShopPanel\nE 1 2 1 Tabs\nE 2 3 1 Gems\nE 1 4 1 Close\n");
  Write("assets/ui/new/NewTabItem.layout", "E 0 1 1 NewTabItem\nE 1 2 1 Icon\n");
  // An event goes by its text, so a table says CameraShake and not Shake; NAMED makes the two the
  // same.
  Write("game/constants/Events.h", "struct Events { CONSTANTS(NAMED(GameEnd), Shake = \"CameraShake\"); };");
  // Guide has a list of members below, so an unknown one is a fault. Later is declared without
  // such a list, and A.Later.Any passes.
  Write("game/Services.h",
        "class Guide {}; class Later {};\nstruct StepId { CONSTANTS(First = \"2\", Last = \"9.9\", Old = \"8\"); };");
  Write("game/Guide.cpp", "const ServiceMembers<Guide> members{{\"Tower\", &Guide::Tower}};");
  // Step 8 is left out by name, so rows are needed for 2 and 9.9. The first rule forbids a chain
  // through next or other that comes back to itself. The second wants a row beginning with GameEnd
  // to reach one that ends with CameraShake: by next = 2 it does, but other = 3 opens a second way
  // that ends without it.
  const std::string head = R"(table Step
named StepId without 8
columns
  next   row(Step)?
  other  row(Step)?
  shows  list,(point)?
  begin  event?
  end    event?
  when   member?
rules
  next   ends(next, other)                                               leads back
  begin  begin == 'GameEnd' ? reaches(end == 'CameraShake', next, other) : 1  is never shaken
[2]
  next = 3
  end = CameraShake
[3]
[1]
)";
  const struct {
    const char *row, *fault;
  } cases[] = {
      {"  begin = GameOver", "column begin: there is no event 'GameOver'"},
      {"  begin = CameraShake[a", "column begin: 'CameraShake[a' has brackets in the wrong places"},
      {"  when = A.Guide.Instance.Mine", "column when: Guide offers no 'Mine' to texts"},
      {"  when = A.Guide.Instance.Mine.Tower", "column when: Guide offers no 'Mine' to texts"},
      {"  when = A.Gide.Tower", "column when: there is no class 'Gide'"},
      {"  shows = A.Guide.Tower,ShopPanel/Gems", "column shows: 'ShopPanel/Gems': ShopPanel has no element 'Gems'"},
      {"  shows = ShopPanel/Tabs/TabItem3/Gem", "column shows: 'ShopPanel/Tabs/TabItem3/Gem': TabItem3 has no element"},
      {"  shows = TownPanel/Gold", "column shows: there is no screen 'TownPanel'"},
      {"  next = 2\n  other = 1", "column next: '2' leads back"},
      {"  next = 2\n  other = 3\n  begin = GameEnd", "column begin: 'GameEnd' is never shaken"},
      {"  next = 2\n  begin = GameEnd\n  shows = "
       "ShopPanel/Tabs/Gems,ShopPanel/Tabs/TabItem3/Icon,ShopPanel/LaterItem1/Any,CityPanel/Any\n"
       "  when = A.Later.Any",
       "1 tables in 0 files, 0 rows: no faults."},
  };
  for (const auto& each : cases) {
    // The case continues row 1, the last of the head, and 9.9 is added so that its absence is no
    // fault here.
    Write("tables/Step.table", head + each.row + "\n[9.9]\n");
    const std::string said = Run("check", folder + "/assets " + folder + "/game");
    EXPECT_NE(said.find(each.fault), said.npos) << each.row << "\n" << said;
  }
  Write("tables/Step.table", head);
  EXPECT_NE(Run("check", folder + "/assets " + folder + "/game")
                .find("Step.table:2: there is no row '9.9', which the code names in StepId\n1 faults"),
            std::string::npos);
}

}  // namespace

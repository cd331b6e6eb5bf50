// Runs the tool as the build does, on small sources.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "BuildPaths.h"

namespace {

// A line at the margin gives a part's name, its class, its header and its kind; the indented lines
// below tie a property to its setter. The kind shapes the handler that the tests expect: click
// gives one without arguments, bool one with a bool, place one with a Vec2.
const char* kParts = R"(Image engine::Image engine/ui/Image.h sized
  colour SetColour
Label engine::Label engine/ui/Label.h sized
  text SetText
ButtonExtend engine::Button engine/ui/Button.h click
Toggle engine::Toggle engine/ui/Toggle.h bool
ScrollRect engine::ScrollRect engine/ui/ScrollRect.h place
Stack engine::Stack engine/ui/Stack.h group
  gap SetGap
)";

// A style lists its parts with their starting values, and the tests lean on these numbers: a
// button is 200 by 80. Half opacity, @50, comes out as the last byte 80 in #ff000080.
const char* kTheme = R"(colour ink #102030
style holder
style text
  Label
style button w=200 h=80
  Image colour=$ink
  ButtonExtend
style button.red colour=#ff0000@50
style redder button.red
style list
  Stack gap=4
style toggle
  Toggle
style scroll
  ScrollRect
)";

class LayoutsTest : public testing::Test {
 protected:
  // Parts and theme are written first, so they also stand first on the command line, ahead of the
  // layouts.
  LayoutsTest() {
    folder = std::filesystem::temp_directory_path() / ("layouts-test-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Write("widgets.parts", kParts);
    Write("styles.theme", kTheme);
  }
  ~LayoutsTest() override { std::filesystem::remove_all(folder); }

  void Write(const std::string& name, const std::string& text) {
    std::ofstream(folder / name) << text;
    // A name is listed once however often its file is rewritten, so a test can change a source and
    // build again.
    if (std::find(sources.begin(), sources.end(), name) == sources.end()) sources.push_back(name);
  }
  void Remove(const std::string& name) {
    std::filesystem::remove(folder / name);
    // The name has to leave the list together with the file, or the next Build would still pass it
    // to the tool.
    std::erase(sources, name);
  }
  // What the tool says; empty when all is well.
  std::string Build() {
    // Changing into the folder first lets the sources be named without a path, and the faults the
    // tests compare begin just so, as in "Cell.ui:2:".
    std::string command = "cd " + folder.string() + " && '" BF_BUILD_DIR "/layouts' build classes packed";
    for (const std::string& source : sources) command += " " + source;
    std::string said;
    // Both output streams are read, and the exit status is not looked at: a test judges a build by
    // its text alone.
    FILE* pipe = popen((command + " 2>&1").c_str(), "r");
    for (char text[256]; fgets(text, sizeof text, pipe);) said += text;
    pclose(pipe);
    return said;
  }
  // A file that is not there reads as empty text, which the tests use to show that something was
  // not written or has gone.
  std::string Read(const std::string& name) {
    std::ostringstream text;
    text << std::ifstream(folder / name).rdbuf();
    return text.str();
  }

  std::filesystem::path folder;
  std::vector<std::string> sources;
};

TEST_F(LayoutsTest, BindsElementsByTheirNames) {
  Write("Cell.ui", "button Cell\n  text Text\n");
  Write("ShopPanel.ui", R"(holder ShopPanel
  button BuyBtn "x"
  list List
    text Text
    use Cell First
    use Cell
    text Text
    text Text
  button AffirmBtn_Diamond
  toggle Item
  scroll ScrollView
  holder 'Black (1)' unbound
    button BuyBtn
)");
  // The quoted text after a name sets the property 'text', which neither Image nor ButtonExtend
  // has. The comparison is exact, so the unnamed Cell, the repeated Texts and the odd name 'Black
  // (1)' must raise no fault.
  EXPECT_EQ(Build(), "ShopPanel.ui:2: nothing here has a property 'text'\n");
  std::string source = Read("ShopPanel.ui");
  // Four characters go: the blank, the two quotes and the x between them.
  source.erase(source.find(" \"x\""), 4);
  Write("ShopPanel.ui", source);
  ASSERT_EQ(Build(), "");
  const std::string header = Read("classes/ShopPanelComponents.h");
  // The numbers run through the elements in the order of the source, from 0 for the root: BuyBtn
  // 1, List 2, Text 3, the two Cells 4 and 5, the second Text 6. The holder marked unbound takes
  // no number, so the button inside it is 11, right after ScrollView. A repeated name gets a count
  // behind it, as in LabelText1, while AffirmBtn_Diamond is called by what follows the underscore.
  for (const char* part : {
           "engine::Button* ButtonExtendBuyBtn() const { return Part<engine::Button>(1, \"BuyBtn\"); }",
           "engine::Label* LabelText1() const { return Part<engine::Label>(6, \"List/Text[1]\"); }",
           "engine::Label* LabelText2() const",
           "UIModule::Cell* CellFirst() const",
           "virtual void OnButtonExtendBuyBtn1Clicked() { Raise(\"OnShopPanelBuyBtnClicked\"); }",
           "virtual void OnDiamondClicked() { Raise(\"OnShopPanelAffirmBtn_DiamondClicked\"); }",
           "virtual void OnToggleItemValueChanged(bool on) { Raise(\"OnShopPanelItemValueChanged\", on); }",
           "virtual void OnScrollRectScrollViewValueChanged(engine::Vec2 place) "
           "{ Raise(\"OnShopPanelScrollViewValueChanged\", place); }",
           "Part<engine::Button>(11, \"Black (1)/BuyBtn\")",
           "#line 13 \"ShopPanel.ui\"",
       }) {
    EXPECT_NE(header.find(part), std::string::npos) << part << "\n" << header;
  }
  // Unbound keeps the holder out of the class, though the button inside it is bound.
  EXPECT_EQ(header.find("Black1"), std::string::npos);
  // What is inside another layout belongs to its own class.
  EXPECT_EQ(header.find("First/Text"), std::string::npos);
}

TEST_F(LayoutsTest, ALayoutCanBeAnotherWithChanges) {
  Write("BuyPanel.ui", "holder BuyPanel\n  list List\n    button BuyBtn\n");
  // The path with a slash in front changes an element of the layout that is used; the line without
  // one adds an element.
  Write("NewBuyPanel.ui", "use BuyPanel NewBuyPanel\n  /List/BuyBtn w=50\n  button CloseBtn\n");
  ASSERT_EQ(Build(), "");
  const std::string header = Read("classes/NewBuyPanelComponents.h"), packed = Read("packed/new/NewBuyPanel.layout");
  EXPECT_NE(header.find("OnNewBuyPanelBuyBtnClicked"), std::string::npos);
  EXPECT_NE(header.find("OnNewBuyPanelCloseBtnClicked"), std::string::npos);
  // An element that came along from BuyPanel still points to the line where it was first written.
  EXPECT_NE(header.find("#line 3 \"BuyPanel.ui\""), std::string::npos);
  // The used layout is dissolved into the new one, so its own component must not be there. The
  // button takes its new width of 50 and keeps the 80 of its style.
  EXPECT_EQ(packed.find("C BuyPanel"), std::string::npos);
  EXPECT_NE(packed.find("0 0 50 80"), std::string::npos);
  Remove("NewBuyPanel.ui");
  ASSERT_EQ(Build(), "");
  EXPECT_EQ(Read("classes/NewBuyPanelComponents.h") + Read("packed/old/NewBuyPanel.layout"), "");
}

TEST_F(LayoutsTest, TwinsShareOneClass) {
  Write("BuyPanel.ui", "holder BuyPanel\n  button BuyBtn\n  text Text\n");
  // With binding, both layouts fill one class, and Here gets the path in BuyPanel first and the
  // one in NewBuyPanel second, nullptr where one of them lacks the element. Elements found only in
  // the second are numbered on after those of the first: BuyBtn 1, Text 2, List 3, CloseBtn 4.
  Write("NewBuyPanel.ui", "holder NewBuyPanel binding=BuyPanel\n  list List\n    button BuyBtn\n    button CloseBtn\n");
  ASSERT_EQ(Build(), "");
  const std::string header = Read("classes/BuyPanelComponents.h");
  for (const char* part :
       {"ButtonExtendBuyBtn() const { return Part<engine::Button>(1, Here(\"BuyBtn\", \"List/BuyBtn\")); }",
        "LabelText() const { return Part<engine::Label>(2, Here(\"Text\", nullptr)); }",
        "ObjectCloseBtn() const { return Element(4, Here(nullptr, \"List/CloseBtn\")); }",
        "Raise(Here(\"OnBuyPanelBuyBtnClicked\", \"OnNewBuyPanelBuyBtnClicked\"))"}) {
    EXPECT_NE(header.find(part), std::string::npos) << part << "\n" << header;
  }
  // The second layout carries the shared component and its own name as twin; a class header of its
  // own must not appear.
  EXPECT_NE(Read("packed/new/NewBuyPanel.layout").find("C BuyPanel\nP twin=NewBuyPanel"), std::string::npos);
  EXPECT_EQ(Read("classes/NewBuyPanelComponents.h"), "");
}

TEST_F(LayoutsTest, WhatNobodyHasWrittenAClassForGetsOne) {
  Write("Row.ui", "holder Row\n  button Add\n");
  // The list names a source file for Cell and none for Row. So Row gets an empty class made for it
  // and an entry in PlainClasses.cpp, where the word Cell must not occur at all.
  Write("code.list", "game/ui/Cell.cpp\n");
  Write("Cell.ui", "holder Cell\n  use Row First\n");
  ASSERT_EQ(Build(), "");
  EXPECT_NE(Read("classes/RowComponents.h").find("class Row : public RowComponents {};"), std::string::npos);
  EXPECT_NE(Read("classes/CellComponents.h").find("UIModule::Row* RowFirst() const"), std::string::npos);
  const std::string known = Read("classes/PlainClasses.cpp");
  EXPECT_NE(known.find("PANEL_CLASS(UIModule, Row);"), std::string::npos);
  EXPECT_EQ(known.find("Cell"), std::string::npos);
}

TEST_F(LayoutsTest, TheOlderKindWiresItself) {
  // Marked short, the class puts the element's name before the kind, HpTextText instead of
  // LabelHpText, and binds its buttons by BindButtonEvent. Nothing of the event raising seen in
  // the other headers may be left in it.
  Write("HpBar.ui", "holder HpBar short\n  text HpText\n  button Add\n");
  ASSERT_EQ(Build(), "");
  const std::string header = Read("classes/HpBarComponents.h");
  for (const char* part :
       {"engine::Label* HpTextText() const", "engine::Button* AddBtn() const", "BindButtonEvent();"}) {
    EXPECT_NE(header.find(part), std::string::npos) << part << "\n" << header;
  }
  for (const char* part : {"Raise", "EventName", "Wire"}) EXPECT_EQ(header.find(part), std::string::npos) << part;
}

TEST_F(LayoutsTest, ResolvesStylesAndPlaces) {
  // The place is that of the middle: 10 from the right plus half of 200 gives -110, 20 from the
  // top plus half of 80 gives -60. Hidden turns the third field of the E line to 0, after the
  // depth and the running number. The line break in the text stays escaped, so that the property
  // keeps to one line.
  Write("Cell.ui", "holder Cell\n  redder Btn at=top-right inset=10,20 hidden\n    text Text \"a\\nb\"\n");
  ASSERT_EQ(Build(), "");
  // A root can come to stand in a list, which must know that it is to be filled.
  Write("Row.ui", "holder Row w=fill h=50\n");
  ASSERT_EQ(Build(), "");
  EXPECT_EQ(Read("packed/new/Row.layout"),
            "F Row.ui\nE 0 1 1 Row\nR 0 0.5 1 0.5 0.5 0.5 0 0 0 50\nC Sizing\nP width=fill\nC Row\n");
  EXPECT_EQ(Read("packed/new/Cell.layout"),
            "F Cell.ui\nE 0 1 1 Cell\nR 0 0 1 1 0.5 0.5 0 0 0 0\nC Cell\n"
            "E 1 2 0 Btn\nR 1 1 1 1 0.5 0.5 -110 -60 200 80\nC Image\nP colour=#ff000080\nC ButtonExtend\n"
            "E 2 3 1 Text\nR 0.5 0.5 0.5 0.5 0.5 0.5 0 0 100 100\nC Sizing\nP width=fit\nP height=fit\nC Label\n"
            "P text=a\\nb\n");
}

TEST_F(LayoutsTest, NamesThePlaceOfEveryFault) {
  // Each source has one fault, and the output must equal that one line, so a fault may not draw
  // others after it. A_Buy and B_Buy clash because only the part behind the underscore counts. In
  // the last case the second A becomes A1, which the third element is already called.
  const std::pair<const char*, const char*> cases[] = {
      {"holder Cell\n  buton Btn\n", "Cell.ui:2: there is no style buton\n"},
      {"holder Cell\n  button.blue Btn\n", "Cell.ui:2: there is no style button.blue\n"},
      {"holder Cell\n  button Btn colour=$inc\n", "Cell.ui:2: there is no colour $inc\n"},
      {"holder Cell\n  use Other\n", "Cell.ui:2: there is no layout Other\n"},
      {"holder Cell\n  use Cell\n", "Cell.ui:2: Cell holds itself\n"},
      {"holder Cel\n", "Cell.ui:1: the root is called as the file: Cell\n"},
      {"holder Cell\n    text Text\n", "Cell.ui:2: indent by two blanks for every step\n"},
      {"holder Cell\n  text Text \"a\n", "Cell.ui:2: the closing \" is missing\n"},
      {"holder Cell\n  button A_Buy\n  button B_Buy\n", "Cell.ui:3: two elements give OnBuyClicked; rename this one\n"},
      {"holder Cell\n  text A\n  text A\n  text A1\n", "Cell.ui:4: two elements give A1; rename this one\n"},
  };
  for (const auto& [source, fault] : cases) {
    Write("Cell.ui", source);
    EXPECT_EQ(Build(), fault);
  }
  // Row builds on Cell, so the tool meets the broken line twice; the fault is still expected once.
  Write("Cell.ui", "holder Cell\n  buton Btn\n");
  Write("Row.ui", "use Cell Row binding=Cell\n");
  EXPECT_EQ(Build(), cases[0].second) << "once, though two use it";
  Write("styles.theme", std::string(kTheme) + "style text\n");
  EXPECT_THAT(Build(), testing::HasSubstr("there is a style text already\n"));
}

}  // namespace

// Every panel and cell, as it is in play, in both arts and languages: opened, looked at for a second, closed.
#include <algorithm>
#include <set>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/render/DrawList.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "game/devtools/Examples.h"
#include "tests/kit/GameRun.h"
#include "tests/kit/PlaceFaults.h"
#include "tests/kit/TextFaults.h"

namespace {

using namespace engine;
using GameModule::ExampleGame;

// Opens the layouts of the example game one after another, in the art given by the test parameter,
// and gathers what is wrong as lines in said, so one run can tell of many screens. Try wraps
// LookAt, which opens a layout, lets a second pass, looks at images, texts and taps, closes it and
// watches whether the screen comes to rest. Errors logged meanwhile are caught by the handler and
// told with that screen. ExampleGame::Begin has to succeed before a layout is opened.
class Screens : public testing::TestWithParam<bool> {
 protected:
  Screens() {
    ExampleGame::UseArt(GetParam());
    log_ = Log::SetHandler([this](LogLevel level, std::string_view text, std::string_view context) {
      if (level > LogLevel::Warning) errors_ += std::string(text) + " [" + std::string(context) + "]\n";
    });
  }
  // The handler holds a pointer to this fixture, so the former one must be back before the fixture
  // is gone.
  ~Screens() override { Log::SetHandler(log_); }

  // Adds what was found wrong, each line with the screen it was seen on.
  void Tell(const std::string& where, const std::string& faults) {
    // Empty text adds nothing, so results are passed on unasked, and a text of two lines gets the
    // screen's name before both.
    std::istringstream lines(faults);
    for (std::string line; std::getline(lines, line);) said += where + ": " + line + "\n";
  }
  void Try(const std::string& layout, const std::string& where) {
    errors_.clear();
    try {
      LookAt(layout, where);
    } catch (const std::exception& error) {
      Tell(where, std::string("failed: ") + error.what());
      // The layout may still be open after the throw, and the next one is to start without it.
      ExampleGame::Close();
    }
  }
  void LookAt(const std::string& layout, const std::string& where) {
    constexpr double kStep = 1. / 20;
    const Ref<SceneObject> shown = ExampleGame::Open(layout);
    if (!shown) return Tell(where, "did not open. " + errors_);
    ExampleGame::Pass(1, kStep);
    Panels::Layout();
    // Some only pass by.
    if (shown) LookFor(*shown, where);
    if (!ExampleGame::Close()) Tell(where, "stays open.");
    if (GoesOnMoving()) Tell(where, "keeps the screen moving although it is closed.");
    // Told last, so that errors logged while closing and coming to rest are counted too.
    Tell(where, errors_);
  }
  static bool Moves() {
    DrawList list;
    Panels::Layout();
    Panels::Draw(list);
    // Once drawn, a still screen has nothing new to show, so a wish to be drawn again one frame
    // later means that something moves.
    ExampleGame::Pass(0.05, 0.05);
    return Panels::NeedsDrawing();
  }
  // What only fades out may take a while.
  static bool GoesOnMoving() {
    if (!Moves()) return false;
    // What comes to rest within three more seconds is forgiven; what still moves then is told as a
    // fault.
    ExampleGame::Pass(3, 0.05);
    return Moves();
  }
  void LookFor(SceneObject& shown, const std::string& where) {
    for (const Image* image : shown.AllBelow<Image>()) {
      if (ExampleGame::IsQuestionMark(image->GetSprite())) Tell(where, image->Object().Path() + " is a question mark");
    }
    Tell(where, kit::TextFaults(shown, kit::SmallestText(where)));
    TapAbout(shown, where);
  }
  // What says "Tap to continue" means all of the screen. A tutorial's mask reads the taps by itself.
  void TapAbout(const SceneObject& shown, const std::string& where) {
    // These are compared with the terms of the labels, not with their words, so they hold in both
    // languages.
    constexpr std::string_view kPromises[] = {"GetNewCardPanel_TapToContinue", "OpenBoxAniPanel_TapToGetReward",
                                              "Artifact_TapToSkip"};
    const auto promises = [&](const Label* label) {
      return std::ranges::find(kPromises, label->Term()) != std::end(kPromises);
    };
    // With true the search also takes in labels that are not shown yet; those get two more seconds
    // below.
    if (shown.Name() == "TutorialPanel" || std::ranges::none_of(shown.AllBelow<Label>(true), promises)) return;
    // After a battle it comes last.
    if (std::ranges::none_of(shown.AllBelow<Label>(), promises)) ExampleGame::Pass(2, 0.05);
    constexpr int kAcross = 20, kDown = 40;
    const Vec2 step = Panels::ScreenPixels() * Vec2{1.f / kAcross, 1.f / kDown};
    std::set<std::string> keeping;
    for (int i = 0; i < kAcross * kDown; ++i) {
      // The middle of a cell in a grid of 800: on a screen of 400 x 800 pixels a cell is 20 x 20,
      // and i = 25 is column 5 of row 1, the point 110, 30.
      const auto hits = Panels::HitsAt(step * Vec2{i % kAcross + 0.5f, i / kAcross + 0.5f});
      const SceneObject* top = hits.empty() ? nullptr : hits[0].element;
      const Button* button = top ? top->GetAbove<Button>() : nullptr;
      // A disabled button counts as none. The set names an element once, however many points it
      // covers.
      if (!button || !button->Enabled()) keeping.insert(top ? top->Path() : "nothing");
    }
    for (const std::string& path : keeping) Tell(where, path + " keeps taps that should lead on");
  }

  std::string said;

 private:
  Log::Handler log_;
  std::string errors_;
};

TEST_P(Screens, AreWholeInBothLanguages) {
  GameRun run;
  const Result<> begun = ExampleGame::Begin();
  ASSERT_TRUE(begun) << begun.Error();
  for (const auto& [name, example] : GameModule::Examples::All()) {
    // "Panel/Case" gives "Panel"; without a slash find returns npos and the full name is taken.
    const std::string layout = name.substr(0, name.find('/'));
    if (!engine::Layouts::Has(layout)) said += "an example names no layout: " + layout + "\n";
  }
  Localisation& words = Localisation::Shared();
  for (const char* language : {"zh-CN", "en"}) {
    words.SetCurrent(words.LanguageByCode(language), false);
    for (const std::string& layout : ExampleGame::All()) {
      // Printed before the layout is opened, so after a crash the last line names it.
      if (std::getenv("BF_TELL")) std::fprintf(stderr, "%s\n", layout.c_str());
      Try(layout, layout + (GetParam() ? ", new art, " : ", old art, ") + language);
    }
  }
  EXPECT_EQ(said, "");
}

// Opened in the first window, which then changes its shape.
TEST_P(Screens, KeepToThePageInWindowsOfEveryShape) {
  constexpr int kWindows[][2] = {{1280, 900}, {900, 900}, {402, 828}};
  GameRun run;
  const Result<> begun = ExampleGame::Begin();
  ASSERT_TRUE(begun) << begun.Error();
  for (const std::string& layout : ExampleGame::All()) {
    Panels::SetScreen(kWindows[0][0], kWindows[0][1]);
    const Ref<SceneObject> shown = ExampleGame::Open(layout);
    if (shown) ExampleGame::Pass(0.5, 0.05);
    // Cells stand in the panels.
    for (const auto& [width, height] : kWindows) {
      if (!shown || !shown->Get<Canvas>()) break;
      // The first round sets the opening shape again, so that one is checked like the two that
      // follow.
      Panels::SetScreen(width, height);
      ExampleGame::Pass(0.05, 0.05);
      Panels::Layout();
      if (shown) Tell(std::to_string(width) + " x " + std::to_string(height), kit::PlaceFaults(*shown));
    }
    ExampleGame::Close();
  }
  EXPECT_EQ(said, "");
}

// Whoever looks at one of them need not know to which art it belongs.
TEST_P(Screens, AreDrawnInTheArtThatTheyAreMadeFor) {
  for (const auto& [layout, art] : {std::pair("FoundEnemyPanel", "old"),
                                    {"NewFoundEnemyPanel", "new"},
                                    {"CustomSelectCardPanel", "old"},
                                    {"NewCustomSelectCardPanel", "new"},
                                    {"UnLockV3TalentPanel_OldUI", "old"},
                                    {"UnLockV3TalentPanel", "new"},
                                    {"UpgradeCardPanel", "old"},
                                    {"UpgradeCardPanel_NewUI_OldTalent", "new"}}) {
    GameRun run;
    ExampleGame::UseArt(GetParam());
    // Overrides the art set just before, so either parameter has to end at the same variant.
    ExampleGame::UseArtOf(layout);
    ASSERT_TRUE(ExampleGame::Begin());
    EXPECT_EQ(Layouts::Variant(), art) << layout;
    EXPECT_TRUE(ExampleGame::View(layout, 540, 1110)) << layout;
  }
}

INSTANTIATE_TEST_SUITE_P(Arts, Screens, testing::Bool(),
                         [](const auto& art) { return std::string(art.param ? "New" : "Old"); });

}  // namespace

// Every screen that is written opens in both art variants, and nothing in it is misspelt.
#include <filesystem>
#include <fstream>
#include <sstream>

#include "BuildPaths.h"
#include "engine/base/Log.h"
#include "engine/json/JsonValue.h"
#include "engine/scene/Scene.h"
#include "engine/ui/BoundComponent.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/PanelProbe.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "engine/ui/Viewer.h"
#include "game/ui/framework/BadgeManager.h"
#include "tests/kit/TextFaults.h"

namespace {

using namespace engine;

// "ShopPanel has no class yet", because nobody has written it. One that is written lacks its PANEL_CLASS.
bool IsStillToCome(std::string_view text) {
  std::istringstream words{std::string(text)};
  std::string name, has, no, what;
  words >> name >> has >> no >> what;
  // The three words are joined without spaces. A shorter message leaves some of them empty and so
  // doesn't match, and words after the fourth don't matter.
  if (has + no + what != "hasnoclass") return false;
  const std::filesystem::recursive_directory_iterator files(BF_SOURCE_DIR "/game/ui");
  // For "ShopPanel has no class yet" this looks for ShopPanel.h in any folder below. If it exists,
  // the message counts as a fault.
  return std::none_of(begin(files), end(files),
                      [&](const auto& file) { return file.path().filename() == name + ".h"; });
}

// Gathers every complaint in one string: warnings and errors from the log, terms without a text,
// texts that don't fit and covered buttons. A test opens what it wants and then compares the
// string with the empty one, so a single run lists all faults together.
class AllLayoutsTest : public testing::Test {
 protected:
  AllLayoutsTest() {
    // Set before the sources are opened, so that complaints from loading are caught too. The
    // handler holds this fixture's pointer, which is why the destructor has to take it out again.
    Log::SetHandler([this](LogLevel level, std::string_view text, std::string_view context) {
      if (level == LogLevel::Info || IsStillToCome(text)) return;
      said += std::string(text) + " [" + std::string(context) + "]\n";
    });
    const Result<> opened = UiSources::Open(BF_BUILD_DIR "/assets");
    EXPECT_TRUE(opened) << opened.Error();
    Pipwork::BadgeManager::Instance().Init().Forget();
    SetLanguage("en");
  }
  ~AllLayoutsTest() override {
    // The scene goes first, while the handler and the sources that its objects may use are still
    // in place.
    Scene::Clear();
    Log::SetHandler({});
    Layouts::SetVariant("new");
    UiSources::Shared() = {};
  }

  void SetLanguage(const std::string& code) {
    std::ostringstream text;
    text << std::ifstream(BF_BUILD_DIR "/assets/text/" + code + ".json").rdbuf();
    // The parsed table moves into the function, so it lives as long as the function does. A
    // missing term is noted and its empty value is still returned, and the screen goes on opening.
    UiSources::Shared().text = [this, terms = *JsonValue::Parse(text.str())](std::string_view term) {
      if (terms[term].IsNull()) said += "There is no text " + std::string(term) + "\n";
      return terms[term].ToText();
    };
  }
  // Texts that are cut, stand over their element's edge or over each other.
  void LookForTexts(SceneObject& panel) {
    // Unfolding comes before the layout, because the positions are measured afterwards.
    if (auto* bound = panel.Get<BoundComponent>()) bound->Unfold();
    Panels::Layout();
    said += kit::TextFaults(panel, kit::SmallestText(panel.Name()));
  }

  // What lies over a button and is no part of it. Dimmers, as large as the screen, are there to lie behind.
  void LookForCoveredButtons(SceneObject& panel) {
    for (Button* button : panel.AllBelow<Button>()) {
      const SceneObject& object = button->Object();
      // Only the button's middle is tested. Something that covers just an edge isn't reported.
      const Vec2 centre = Panels::ToPixels(object).Point(object.LocalRect().Centre());
      const bool isDimmer = object.RectSize().y >= Panels::ScreenSize().y;
      if (!button->ActiveAndEnabled() || !Graphic::MayHit(object) || isDimmer) continue;
      const std::vector<Panels::Hit> hits = Panels::HitsAt(centre);
      // Hits before the button's own entry lie above it. If the button isn't among them at all,
      // the loop below doesn't run.
      const auto own = std::ranges::find(hits, &object, &Panels::Hit::element);
      for (auto hit = hits.begin(); own != hits.end() && hit != own; ++hit) {
        // A part of the button itself, such as its label, has been reached, and a tap on that is
        // meant for the button.
        if (hit->element->IsBelow(object)) break;
        // Another button on top is left out, as it has a use of its own there.
        if (!hit->element->Get<Button>()) said += object.Path() + " lies under " + hit->element->Path() + "\n";
      }
    }
  }

  std::string said;
};

TEST_F(AllLayoutsTest, OpenInBothVariants) {
  for (const char* variant : {"new", "old"}) {
    Layouts::SetVariant(variant);
    // Read anew for each variant, since the set of layouts may differ between them.
    const std::vector<std::string> names = Layouts::Names();
    EXPECT_FALSE(names.empty());
    for (const char* language : {"zh-CN", "en"}) {
      SetLanguage(language);
      for (const std::string& name : names) {
        SceneObject* canvas = SceneObject::Create("Canvas");
        canvas->SetRect({});
        canvas->Add<Canvas>();
        SceneObject* panel = Layouts::Make(name, canvas);
        ASSERT_TRUE(panel) << name;
        LookForTexts(*panel);
        LookForCoveredButtons(*panel);
        // Each panel gets its own canvas and is gone before the next is made. Otherwise the hits
        // of one would include elements of another.
        DestroyNow(canvas);
        Scene::EndFrame();
      }
    }
  }
  EXPECT_EQ(said, "");
}

TEST_F(AllLayoutsTest, TapsReachWhatIsOnTop) {
  // This panel stays open for the whole test, and the last check relies on it.
  Layouts::Make("NewConfirmPanel")->Get<BoundComponent>()->Unfold();
  EXPECT_TRUE(PanelProbe::Tap("PopUp/DoneBtn"));
  EXPECT_EQ(PanelProbe::Text("NewConfirmPanel/PopUp/TxtTitle"), "Surrender?");
  // What looks like a surface is one; the board behind it is not touched.
  Layouts::Make("NewGamePanel")->Get<BoundComponent>()->Unfold();
  for (const char* surface : {"NewGamePanel/CoinBG", "NewGamePanel/Score/TimeBG"})
    EXPECT_TRUE(PanelProbe::TapPoint(surface));
  // A failed tap says why: an element that isn't there gets a different answer from one that is
  // covered.
  EXPECT_EQ(PanelProbe::Tap("PopUp/Nothing").Error(), "PopUp/Nothing is not shown");
  // The dimmer's middle lies behind the popup.
  EXPECT_EQ(PanelProbe::Tap("Black").Error(), "Black is covered by NewConfirmPanel/PopUp/ContentBG");
}

TEST_F(AllLayoutsTest, TheSameFrameIsTheSamePicture) {
  // Draws the same panel twice at the same size. Anything that depends on the clock, on chance or
  // on leftovers from the first drawing would make the pictures differ.
  const Result<Picture> first = ViewPanel({"NewConfirmPanel", "new", 540, 1110});
  const Result<Picture> second = ViewPanel({"NewConfirmPanel", "new", 540, 1110});
  ASSERT_TRUE(first) << first.Error();
  EXPECT_TRUE(*first == *second);
}

}  // namespace

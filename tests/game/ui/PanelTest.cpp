// How panels come and go, and who hears of it.
#include "game/core/constants/AssetPaths.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::Ref;
using StrConstants::NewPanelPaths;
using UIFramework::PanelArgs;
using UIFramework::UIPanel;

class PanelTest : public kit::Panels {
 protected:
  // The row decides what the tests see of the panel: group 1 and layer 50 give the canvas order
  // 1050, and the last field makes it hold back tutorials while it is shown.
  PanelTest() {
    Fill(Tables().panelConfigs, {Make<DataModule::PanelConfig>("1", [](auto& row) {
           row.panelName = "NewConfirmPanel";
           row.group = 1;
           row.layer = 50;
           row.blockTutorialTrigger = true;
         })});
    // The callback adds a letter for each answer, so a second answer would show as a second
    // letter.
    ask = {"Title", "Text", "Yes", true, [this](bool yes) { answers += yes ? 'y' : 'n'; }};
  }
  static bool Blocked() { return !Wayfinch::TutorialManager::Instance().blockTutorialTriggerKeys.empty(); }

  const std::string path = NewPanelPaths::NewConfirmPanel;
  PanelArgs ask;
  std::string answers;
};

TEST_F(PanelTest, ComesGoesAndIgnoresCallsMeanwhile) {
  Note("OnNewConfirmPanelChangeActive");
  Note("OnNewConfirmPanelDoneBtnClicked");
  Manager().ShowPanel(path, ask).Forget();
  // The second call finds the panel already there and must not make another.
  Manager().ShowPanel(path, ask).Forget();
  EXPECT_EQ(Manager().panelsParent->ChildCount(), 1);
  Ref<UIPanel> panel;
  ASSERT_TRUE(Manager().IsPanelShowing(path, &panel));
  EXPECT_EQ(panel->Canvas()->Order(), 1050);
  EXPECT_TRUE(Blocked());
  EXPECT_FLOAT_EQ(panel->TweenRoot()->LocalScale().x, 0);

  // Hiding is refused while the panel still grows, so it opens to its full size.
  panel->Hide();
  Seconds(0.4);
  EXPECT_TRUE(panel->IsShowing()) << "it was still growing";
  EXPECT_FLOAT_EQ(panel->TweenRoot()->LocalScale().x, 1);
  Tap("NewConfirmPanel/PopUp/DoneBtn");
  // Neither a second answer nor a show while it shrinks.
  Tap("NewConfirmPanel/PopUp/DoneBtn");
  Manager().ShowPanel(path, ask).Forget();
  // Tutorials are let go as soon as the hiding begins, not when the shrinking ends.
  EXPECT_FALSE(Blocked());
  Seconds(0.4);
  EXPECT_FALSE(Manager().IsPanelShowing(path));
  EXPECT_EQ(answers, "y");
  // Events are raised for refused calls too. In order: two shows, the refused Hide, the button
  // with its hide, the second tap with its hide, and the refused show. So listeners can't take "+"
  // or "-" as proof that the panel has changed.
  EXPECT_EQ(raised,
            "OnNewConfirmPanelChangeActive+ OnNewConfirmPanelChangeActive+ OnNewConfirmPanelChangeActive- "
            "OnNewConfirmPanelDoneBtnClicked OnNewConfirmPanelChangeActive- "
            "OnNewConfirmPanelDoneBtnClicked OnNewConfirmPanelChangeActive- OnNewConfirmPanelChangeActive+ ");
  EXPECT_EQ(said, "");
}

TEST_F(PanelTest, LetsTutorialsGoWithThePanel) {
  Manager().ShowPanel(path, ask).Forget();
  EXPECT_TRUE(Blocked());
  Manager().UnloadPanel(path);
  EXPECT_FALSE(Blocked());
  Manager().ShowPanel(path, ask).Forget();
  // The frames give the unloaded panel time to finish, which must not lift the block that the new
  // one has set.
  Seconds(0.1);
  EXPECT_TRUE(Blocked()) << "the new one is shown";
  // As when the game starts anew.
  engine::Scene::Clear();
  EXPECT_FALSE(Blocked());
}

TEST_F(PanelTest, ClosesAtOnceEvenWhileItOpens) {
  Note("OnNewConfirmPanelChangeActive");
  // After 0.1 seconds the panel still grows; after 0.5 it is open. Closing has to work at once in
  // both states.
  for (const double seconds : {0.1, 0.5}) {
    Manager().ShowPanel(path, ask).Forget();
    Seconds(seconds);
    Ref<UIPanel> panel;
    ASSERT_TRUE(Manager().IsPanelShowing(path, &panel));
    UIFramework::CloseAtOnce(*panel);
    EXPECT_FALSE(panel->IsShowing());
    EXPECT_FALSE(Blocked());
    Seconds(0.4);
    EXPECT_FALSE(panel->IsShowing()) << "nothing of its opening goes on";
  }
  // One "+" for each round and no "-": this way of closing doesn't raise the event.
  EXPECT_EQ(raised, "OnNewConfirmPanelChangeActive+ OnNewConfirmPanelChangeActive+ ");
}

// As the question whether to give up, when the battle ends meanwhile.
TEST_F(PanelTest, WhatIsHiddenByItsPathGoesEvenWhileItOpens) {
  Note("OnNewConfirmPanelChangeActive");
  Manager().ShowPanel(path, ask).Forget();
  Seconds(0.1);
  // Unlike a plain Hide, this isn't lost when the panel is still growing, and it raises the "-"
  // once.
  UIFramework::UIManager::HideIfShowing(path);
  Seconds(0.4);
  EXPECT_FALSE(Manager().IsPanelShowing(path));
  EXPECT_FALSE(Blocked());
  EXPECT_EQ(raised, "OnNewConfirmPanelChangeActive+ OnNewConfirmPanelChangeActive- ");
}

// Hides itself when it is open, and opens once more when it is hidden.
struct Eager : UIPanel {
  void OnOpenAnimationComplete() override {
    Hide();
    heard += IsShrinking() ? 'H' : 'o';
  }
  void OnHideAnimationComplete() override {
    // True after the first opening alone, so the panel comes back once and not for ever.
    if (heard == "o") Show({}).Forget();
    heard += IsPlayTween() ? 'S' : 'h';
  }
  std::string heard;
};

TEST_F(PanelTest, OnlyAHiddenPanelCanAnswerAtOnce) {
  auto* panel = engine::SceneObject::Create("Eager")->Add<Eager>();
  // This panel has no layout, so it gets the object that its animations scale by hand, before it
  // is first shown.
  panel->SetTweenRoot(engine::SceneObject::Create("Root", &panel->Object()));
  panel->Show({}).Forget();
  for (int i = 0; i < 2; ++i) {
    Seconds(0.7);
    EXPECT_TRUE(panel->IsShowing());
    panel->Hide();
  }
  Seconds(0.4);
  // On opening, the Hide is refused, "o". After the first hide, the Show works, "S". The second
  // opening refuses again, "o", and the last hide asks for nothing, "h".
  EXPECT_EQ(panel->heard, "oSoh");
  EXPECT_FALSE(panel->IsShowing());
}

}  // namespace

// How panels come and go, and who hears of it.
#include "game/core/constants/AssetPaths.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::Ref;
using StrConstants::NewPanelPaths;
using UIFramework::PanelArgs;
using UIFramework::UIPanel;

class PanelTest : public kit::Panels {
 protected:
  PanelTest() {
    Fill(Tables().panelConfigs, {Make<DataModule::PanelConfig>("1", [](auto& row) {
           row.panelName = "NewConfirmPanel";
           row.group = 1;
           row.layer = 50;
           row.blockTutorialTrigger = true;
         })});
    ask = {"Title", "Text", "Yes", true, [this](bool yes) { answers += yes ? 'y' : 'n'; }};
  }
  static bool Blocked() { return !Wayfinch::TutorialManager::Instance().blockTriggerKeys.empty(); }

  const std::string path = NewPanelPaths::NewConfirmPanel;
  PanelArgs ask;
  std::string answers;
};

TEST_F(PanelTest, ComesGoesAndIgnoresCallsMeanwhile) {
  Note("OnNewConfirmPanelChangeActive");
  Note("OnNewConfirmPanelDoneBtnClicked");
  Manager().ShowPanel(path, ask).Forget();
  Manager().ShowPanel(path, ask).Forget();
  EXPECT_EQ(Manager().panelsParent->ChildCount(), 1);
  Ref<UIPanel> panel;
  ASSERT_TRUE(Manager().IsPanelShowing(path, &panel));
  EXPECT_EQ(panel->Canvas()->Order(), 1050);
  EXPECT_TRUE(Blocked());
  EXPECT_FLOAT_EQ(panel->TweenRoot()->LocalScale().x, 0);

  panel->Hide();
  Seconds(0.4);
  EXPECT_TRUE(panel->IsShowing()) << "it was still growing";
  EXPECT_FLOAT_EQ(panel->TweenRoot()->LocalScale().x, 1);
  Tap("NewConfirmPanel/PopUp/DoneBtn");
  // Neither a second answer nor a show while it shrinks.
  Tap("NewConfirmPanel/PopUp/DoneBtn");
  Manager().ShowPanel(path, ask).Forget();
  EXPECT_FALSE(Blocked());
  Seconds(0.4);
  EXPECT_FALSE(Manager().IsPanelShowing(path));
  EXPECT_EQ(answers, "y");
  EXPECT_EQ(raised,
            "OnNewConfirmPanelChangeActive+ OnNewConfirmPanelChangeActive+ OnNewConfirmPanelChangeActive- "
            "OnNewConfirmPanelDoneBtnClicked OnNewConfirmPanelChangeActive- "
            "OnNewConfirmPanelDoneBtnClicked OnNewConfirmPanelChangeActive- OnNewConfirmPanelChangeActive+ ");
  EXPECT_EQ(said, "");
}

}  // namespace

// Short messages, questions and red dots.
#include "engine/ui/Label.h"
#include "game/core/constants/AssetPaths.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/ThrottleTrigger.h"
#include "game/ui/framework/BadgeButton.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/PipworkService.h"
#include "game/ui/framework/TipManager.h"
#include "tests/game/ui/PanelKit.h"

namespace {

using engine::SceneObject;
using Pipwork::BadgeManager;
using Pipwork::BadgeName;
using Pipwork::PipworkService;
using StrConstants::NewPanelPaths;
using StrConstants::PanelPaths;

using NoticesTest = kit::Panels;

TEST_F(NoticesTest, NewMessagesPushOlderOnesUp) {
  // The same text twice in a row makes two messages, not one.
  for (const char* text : {"one", "two", "three", "three"}) {
    UIModule::TipManager::ShowTip(text);
    Seconds(0.03);
  }
  Seconds(0.3);
  const SceneObject* panel = engine::Scene::Find("MiniGameTipPanel");
  ASSERT_TRUE(panel);
  std::string seen;
  for (const SceneObject* tip : panel->Children()) {
    // Messages that are over stay as inactive children for later use and must not be counted.
    if (!tip->ActiveSelf()) continue;
    seen += tip->GetBelow<engine::Label>()->GetText() + " " +
            std::to_string(static_cast<int>(std::lround(tip->RectPosition().y))) + " ";
  }
  // The newest stands at 240 and each older one is 200 higher, so four messages reach up to 840.
  // Rounding hides what little the movement leaves over.
  EXPECT_EQ(seen, "one 840 two 640 three 440 three 240 ");
  Seconds(1.2);
  EXPECT_TRUE(engine::PanelProbe::Texts().empty());
  const int made = panel->ChildCount();
  UIModule::TipManager::ShowTip("four");
  // The message takes over an object that has become free, so the number of children does not
  // grow.
  EXPECT_EQ(panel->ChildCount(), made);
  EXPECT_EQ(engine::PanelProbe::Texts(), std::vector<std::string>{"four"});
}

TEST_F(NoticesTest, AQuestionIsAnsweredOnceAndMayLeadToTheNext) {
  for (const std::string& path : {std::string(PanelPaths::ConfirmPanel), std::string(NewPanelPaths::NewConfirmPanel)}) {
    const std::string name = path.find("New") == std::string::npos ? "ConfirmPanel" : "NewConfirmPanel";
    std::string answers;
    // Small letters stand for the second question and capitals for the first, so the order of the
    // answers can be read from the string. The callbacks refer to these locals, which is why both
    // questions are finished within one round of the loop.
    const std::function<void(bool)> last = [&](bool yes) { answers += yes ? 'y' : 'n'; };
    const std::function<void(bool)> first = [&](bool yes) {
      answers += yes ? 'Y' : 'N';
      // The next question is asked from within the answer to the first, on the same path, so the
      // panel has to take new contents while it is being closed.
      Manager().ShowPanel(path, {"Second", "", "OK", true, last}).Forget();
    };
    // The false takes away the ways out other than the button: no close button, no hint, and a
    // click on the black background gives no answer.
    Manager().ShowPanel(path, {"First", "", "OK", false, first}).Forget();
    Seconds(0.4);
    EXPECT_FALSE(Shows(name + "/PopUp/CloseBtn")) << "there is no way around this question";
    EXPECT_FALSE(Shows(name + "/Black/Text")) << "nor does anything promise one";
    engine::EventSystem::Click(*engine::PanelProbe::Find(name + "/Black"));
    EXPECT_EQ(answers, "");
    Tap(name + "/PopUp/DoneBtn");
    Seconds(0.4);
    EXPECT_EQ(engine::PanelProbe::Text(name + "/PopUp/TxtTitle"), "Second");
    // For the second question the background answers "no". The button is clicked right after it,
    // while the panel is closing, and must not add a "y".
    engine::EventSystem::Click(*engine::PanelProbe::Find(name + "/Black"));
    engine::EventSystem::Click(*engine::PanelProbe::Find(name + "/PopUp/DoneBtn"));
    Seconds(0.4);
    EXPECT_EQ(answers, "Yn");
    EXPECT_FALSE(Manager().IsPanelShowing(path));
  }
}

TEST_F(NoticesTest, DotsCountWhatWaitsBelow) {
  auto& badges = BadgeManager::Instance();
  badges.Init().Forget();
  EXPECT_EQ(said, "");
  // Setting a count on a node that has others below it logs a message, as at the end of this test,
  // so silence proves that these names are leaves.
  for (const auto& row : BadgeName::All().Rows()) badges.SetBadgeCount(row.value, 0);
  EXPECT_EQ(said, "") << "every name that code counts for is a leaf of the tree";

  SceneObject* canvas = SceneObject::Create("Canvas");
  UIFramework::UIManager::InitToCanvas(*canvas, 0);
  SceneObject* tab = SceneObject::Create("Tab", canvas);
  tab->SetRect({});
  auto* button = tab->Add<Pipwork::BadgeButton>();
  // The button follows an inner node, whose number is the sum of the leaves below it.
  button->UpdateBadgeName("Feature_Fief");
  EXPECT_FALSE(Shows("Tab/RedDot_UI"));
  badges.SetBadgeCount(BadgeName::Fief_IdleReward, 1);
  EXPECT_TRUE(Shows("Tab/RedDot_UI/RedDotImage_ExclamationMark"));
  badges.AddBadge(BadgeName::Fief_TileUnLock);
  badges.AddBadge(BadgeName::Fief_TileUnLock);
  // 1 from the idle reward and twice 1 from the tiles make 3. With that the number takes the place
  // of the exclamation mark that a count of 1 showed.
  EXPECT_EQ(badges.GetBadgeNodeNumber("Feature_Fief"), 3);
  EXPECT_EQ(Pipwork::PipworkService::GetNodePath(BadgeName::Fief_TileUnLock).back(), BadgeName::Fief_TileUnLock);
  EXPECT_EQ(Pipwork::BadgeManager::GetPath({"Feature_Fief", "Fief_CityPass"}), "root/Feature_Fief/Fief_CityPass");
  EXPECT_EQ(engine::PanelProbe::Text("Tab/RedDot_UI/RedDotImage_Number"), "3");
  EXPECT_FALSE(Shows("Tab/RedDot_UI/RedDotImage_ExclamationMark"));
  badges.SetBadgeCount(BadgeName::Fief_TileUnLock, 0);
  badges.SetBadgeCount(BadgeName::Fief_IdleReward, 0);
  // Taking one away from a leaf that is already at 0 must not bring the dot back.
  badges.SubBadge(BadgeName::Fief_IdleReward);
  EXPECT_FALSE(Shows("Tab/RedDot_UI"));

  int told = -1;
  badges.RegisterBadgeCountChangeAction("Feature_Fief", [&](int count) { told = count; });
  // An inner node refuses a count: it logs, and its number remains 0. Its listeners are
  // nevertheless told the 5 that was asked for.
  badges.SetBadgeCount("Feature_Fief", 5);
  EXPECT_EQ(said, "Only can set last node: Feature_Fief\n");
  EXPECT_EQ(told, 5);
  EXPECT_EQ(badges.GetBadgeNodeNumber("Feature_Fief"), 0);
  EXPECT_EQ(badges.GetBadgeNodeNumber("Nothing"), 0);
}

TEST_F(NoticesTest, FrequentWishesAreMerged) {
  // No game is started here, so the flag that says it is ready is set by hand.
  GameModule::GameManager::Instance().InitComplete = true;
  int ran = 0;
  Pipwork::ThrottleTrigger trigger(0.2f, [&] { ++ran; });
  // Longer than the interval of 0.2 seconds, so that the first wish runs within its call.
  Seconds(0.3);
  trigger.RegisterOneTrigger();
  EXPECT_EQ(ran, 1);
  // Both wishes fall into the interval after the first run. They are kept and answered by a single
  // run once it is over.
  trigger.RegisterOneTrigger();
  trigger.RegisterOneTrigger();
  EXPECT_EQ(ran, 1);
  Seconds(0.35);
  EXPECT_EQ(ran, 2);
  // A forced run does not wait for frames; it happens within the call.
  trigger.ForceTrigger();
  EXPECT_EQ(ran, 3);
}

}  // namespace

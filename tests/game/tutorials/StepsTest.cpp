// Steps of tutorials: what decides which one follows, and what happens to those that cannot begin.
#include "engine/scene/MainLoop.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "tests/kit/Player.h"

namespace Wayfinch {
namespace {

using Steps = kit::Player;

// Checks how a step's written condition is answered and how the queue of offered steps treats
// those that have no screen to appear on. The first test gives paths to services as text and
// expects false for whatever can't be resolved to a yes. The second offers steps while a block is
// set, then lifts it and steps the main loop by hand, because the queue moves with the frames.
TEST_F(Steps, AskServicesWhatFollows) {
  UseFlags(R"({"ChestImprove01": 1})");
  const struct {
    const char* condition;
    bool holds;
  } cases[] = {{"", false},
               {"SDKModule.ABTestManager.Instance.ChestImprove01IsBTest", true},
               {"SDKModule.ABTestManager.Instance.ArtVisualV1IsBTest", false},
               {"ABTestManager.Instance.ChestImprove01IsBTest", false},
               {"SDKModule.Nobody.Instance.ChestImprove01IsBTest", false},
               {"SDKModule.ABTestManager.Instance.Nothing", false},
               {"ABTestManager.ChestImprove01IsBTest[", false},
               // An answer, but neither yes nor no.
               {"GameModule.SteerManager.Get1015aPoint", false}};
  for (const auto& each : cases) {
    EXPECT_EQ(TutorialSetupInfo::EvaluateCondition(each.condition), each.holds) << each.condition;
  }
}

TEST_F(Steps, OneThatCannotBeginLeavesTheWayFree) {
  UseShippedTables();
  NewPlayer();
  TutorialManager& tutorials = TutorialManager::Instance();
  tutorials.Init().Forget();
  std::string begun;
  EventModule::EventManager::Instance().StartListening(StrConstants::TutorialEvents::OnTutorialStart,
                                                       [&](const std::string& id) {
                                                         begun += id + " ";
                                                         // Offered again while it runs: it comes once.
                                                         tutorials.RegisterTutorialCheck(id, [] { return true; });
                                                       });
  // The same key is set twice but removed once below. The queue must be free after that, so a key
  // doesn't count how often it was added.
  tutorials.AddOneBlockTutorialTriggerKey("ShopPanel");
  tutorials.AddOneBlockTutorialTriggerKey("ShopPanel");
  for (const char* id : {"nowhere", "6003"}) {
    tutorials.RegisterTutorialCheck(id, [] { return true; });
  }
  // A check that says no keeps its step out: 6001 must not turn up in the list.
  tutorials.RegisterTutorialCheck("6001", [] { return false; });
  const auto frames = [](int count) {
    while (count-- > 0) engine::MainLoop::SteppedFrame(1.0 / 60);
  };
  // Three frames are enough to show that nothing begins while the block stands.
  frames(3);
  EXPECT_EQ(begun, "");
  tutorials.RemoveOneBlockTutorialTriggerKey("ShopPanel");
  // A hundred frames, about 1.7 seconds, in which both steps have their turn in the order they
  // were offered.
  frames(100);
  // There is no screen to show them on, either.
  EXPECT_EQ(begun, "nowhere 6003 ");
  EXPECT_FALSE(tutorials.tutorialing);
  // A step that was given up isn't marked as done, so it can be offered again later.
  EXPECT_FALSE(tutorials.IsStepComplete("6003"));
  tutorials.CleanAllTutorial();
}

}  // namespace
}  // namespace Wayfinch

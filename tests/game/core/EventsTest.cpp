/*
 * Checks how the event bus hands an argument to listeners of different kinds, and what happens
 * when one of them throws. A component in the scene notes what it hears, and Raise returns the
 * notes from a single event. The bus is one shared instance, so a test removes a listener before
 * it adds one that takes another type.
 */
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace {

using engine::SceneObject;
using EventModule::EventArgument;
using EventModule::EventManager;
using testing::ElementsAre;

class Hearer : public engine::Component {
 public:
  void Plain() { heard.push_back("plain"); }
  void Flag(bool on) { heard.push_back(on ? "on" : "off"); }
  void Words(const std::string& text) { heard.push_back(text); }
  void Other(Hearer* other) { heard.push_back(other ? other->Object().Name() : "nobody"); }
  // Takes its text by value, because the task goes on in the next frame, when the raiser's
  // argument may be gone.
  engine::Task<> Later(std::string text) {
    co_await engine::NextFrame();
    heard.push_back(text);
  }
  void Fail() { throw std::runtime_error("broken"); }

  std::vector<std::string> heard;
};

class Events : public testing::Test {
 protected:
  ~Events() override { engine::Scene::Clear(); }
  // Clears the notes first, so the result holds only what was heard during this call. What a task
  // adds later has to be read from heard.
  std::vector<std::string> Raise(const EventArgument& argument = {}) {
    hearer->heard.clear();
    bus.TriggerEvent("e", argument);
    return hearer->heard;
  }
  EventManager& bus = EventManager::Instance();
  Hearer* hearer = SceneObject::Create("hearer")->Add<Hearer>();
};

// Fail is registered first and throws before Plain is reached. Plain must keep its single turn: it
// hears the next event and is gone for the one after.
TEST_F(Events, AFailureReachesWhoRaisedTheEventAndSparesTheOneTimeListeners) {
  bus.StartListening("e", hearer, &Hearer::Fail);
  bus.StartListeningOnce("e", hearer, &Hearer::Plain);
  EXPECT_THROW(Raise(), std::runtime_error);
  bus.StopListening("e", hearer, &Hearer::Fail);
  EXPECT_THAT(Raise(), ElementsAre("plain"));
  EXPECT_THAT(Raise(), ElementsAre());
}

TEST_F(Events, ListenersTakeTheValueItself) {
  bus.StartListening("e", hearer, &Hearer::Words);
  EXPECT_THAT(Raise("literal"), ElementsAre("literal"));
  EXPECT_THAT(Raise(StrConstants::Events::OnGameOver), ElementsAre("OnGameOver"));
  // Neither a number nor a missing argument can become text, and the raiser gets the exception.
  EXPECT_THROW(Raise(7), engine::InvalidCast);
  EXPECT_THROW(Raise(), engine::InvalidCast);
  bus.StopListening("e", hearer, &Hearer::Words);

  bus.StartListening("e", hearer, &Hearer::Flag);
  EXPECT_THAT(Raise(true), ElementsAre("on"));
  bus.StopListening("e", hearer, &Hearer::Flag);

  bus.StartListening("e", hearer, &Hearer::Other);
  // Held as a plain Component on purpose: the bus must still find the Hearer that the listener
  // asks for.
  engine::Component* other = SceneObject::Create("other")->Add<Hearer>();
  EXPECT_THAT(Raise(other), ElementsAre("other"));
  // For a pointer, no argument means nullptr, whereas the text listener above throws.
  EXPECT_THAT(Raise(), ElementsAre("nobody"));
}

// Raising only starts the task, so nothing is heard yet; one frame later its text has arrived.
TEST_F(Events, AListenerMayBeATask) {
  bus.StartListening("e", hearer, &Hearer::Later);
  EXPECT_THAT(Raise(std::string("task")), ElementsAre());
  engine::MainLoop::Frame(0.1);
  EXPECT_THAT(hearer->heard, ElementsAre("task"));
}

}  // namespace

#include "engine/scene/Scene.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace {

using engine::SceneObject;
using EventModule::EventArgument;
using EventModule::EventListener;
using EventModule::EventManager;
using testing::ElementsAre;

class Hearer : public engine::Component {
 public:
  void Plain() { heard.push_back("plain"); }
  void Flag(bool on) { heard.push_back(on ? "on" : "off"); }
  void Words(const std::string& text) { heard.push_back(text); }
  void Other(Hearer* other) { heard.push_back(other ? other->Object().Name() : "nobody"); }
  engine::Task<> Later(std::string text) {
    heard.push_back(text);
    co_return;
  }
  void LeaveAndInvite() {
    heard.push_back("leaving");
    auto& bus = EventManager::Instance();
    bus.StopListening("e", this, &Hearer::LeaveAndInvite);
    bus.StopListening("e", this, &Hearer::Plain);
    // Many new names, so that the bus's own tables move.
    for (int i = 0; i < 100; ++i) bus.StartListening("e" + std::to_string(i), this, &Hearer::Plain);
    bus.StartListening("e", this, &Hearer::Flag);
  }
  void Again() {
    heard.push_back("once");
    EventManager::Instance().StartListeningOnce("e", this, &Hearer::Again);
  }
  void Fail() { throw std::runtime_error("broken"); }

  std::vector<std::string> heard;
};

class Events : public testing::Test {
 protected:
  ~Events() override { engine::Scene::Clear(); }
  std::vector<std::string> Raise(const EventArgument& argument = {}) {
    hearer->heard.clear();
    bus.TriggerEvent("e", argument);
    return hearer->heard;
  }
  EventManager& bus = EventManager::Instance();
  Hearer* hearer = SceneObject::Create("hearer")->Add<Hearer>();
};

TEST_F(Events, ListenersAreRemovedByNamingThemAgain) {
  bus.StartListening("e", hearer, &Hearer::Plain);
  bus.StartListening("e", hearer, &Hearer::Flag);
  bus.StartListening("e", hearer, &Hearer::Plain);
  EXPECT_THAT(Raise(true), ElementsAre("plain", "on", "plain"));
  bus.StopListening("e", hearer, &Hearer::Plain);
  EXPECT_THAT(Raise(false), ElementsAre("plain", "off"));
  bus.StopListening("e", hearer, &Hearer::Words);
  bus.StopListening("never used", hearer, &Hearer::Plain);
  EXPECT_EQ(Raise(true).size(), 2u);
}

TEST_F(Events, APassWorksOnTheListAsItStood) {
  bus.StartListening("e", hearer, &Hearer::LeaveAndInvite);
  bus.StartListening("e", hearer, &Hearer::Plain);
  EXPECT_THAT(Raise(true), ElementsAre("leaving", "plain"));
  EXPECT_THAT(Raise(true), ElementsAre("on"));

  bus.StartListeningOnce("e", hearer, &Hearer::Again);
  EXPECT_THAT(Raise(true), ElementsAre("on", "once"));
  EXPECT_THAT(Raise(true), ElementsAre("on", "once"));
}

TEST_F(Events, AFailureReachesWhoRaisedTheEventAndSparesTheOneTimeListeners) {
  bus.StartListening("e", hearer, &Hearer::Fail);
  bus.StartListeningOnce("e", hearer, &Hearer::Plain);
  EXPECT_THROW(Raise(), std::runtime_error);
  bus.StopListening("e", hearer, &Hearer::Fail);
  EXPECT_THAT(Raise(), ElementsAre("plain"));
}

TEST_F(Events, ArgumentsFitTheirListeners) {
  bus.StartListening("e", hearer, &Hearer::Words);
  EXPECT_THAT(Raise("literal"), ElementsAre("literal"));
  EXPECT_THAT(Raise(StrConstants::Events::OnGameOver), ElementsAre("OnGameOver"));
  EXPECT_THROW(Raise(7), std::invalid_argument);
  EXPECT_THROW(Raise(), std::invalid_argument);
  bus.StopListening("e", hearer, &Hearer::Words);

  bus.StartListening("e", hearer, &Hearer::Other);
  bus.StartListening("e", hearer, &Hearer::Plain);
  engine::Component* other = SceneObject::Create("other")->Add<Hearer>();
  const EventArgument kept(other);
  EXPECT_THAT(Raise(kept), ElementsAre("other", "plain"));
  engine::Destroy(&other->Object());
  EXPECT_THAT(Raise(kept), ElementsAre("nobody", "plain"));
  EXPECT_THAT(Raise(), ElementsAre("nobody", "plain"));

  bus.StopListening("e", hearer, &Hearer::Other);
  bus.StartListening("e", hearer, &Hearer::Later);
  EXPECT_THAT(Raise("task"), ElementsAre("plain", "task"));
}

TEST_F(Events, EndedObjectsDropOut) {
  Hearer* brief = SceneObject::Create("brief")->Add<Hearer>();
  bool called = false;
  bus.StartListening("e", EventListener(brief, [&called](const EventArgument&) { called = true; }));
  bus.StartListening("e", brief, &Hearer::Fail);
  bus.StartListening("e", hearer, &Hearer::Plain);
  engine::Destroy(&brief->Object());
  EXPECT_THAT(Raise(), ElementsAre("plain"));
  EXPECT_FALSE(called);
}

}  // namespace

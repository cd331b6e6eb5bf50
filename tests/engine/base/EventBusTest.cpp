/*
 * Raises one event on a bus and compares a short log, to which each listener adds its own mark,
 * with the expected order of calls. The fixture clears that log before each raise, so a result
 * shows one raise alone. The cases then change the list of listeners, or destroy their objects,
 * while a raise is still going on.
 */
#include "engine/base/EventBus.h"

namespace engine {

namespace {

struct Panel : Tracked {
  explicit Panel(std::string& log, char name) : log(log), name(name) {}
  void Hear(const EventArgument& argument) { log += name + std::string(argument.Text()); }
  void Count() { log += '+'; }
  std::string& log;
  char name;
};

struct Fixture : testing::Test {
  std::string Raise(const EventArgument& argument = {}) {
    log.clear();
    bus.Raise("E", argument);
    return log;
  }
  std::string log;
  EventBus bus;
  Panel a{log, 'a'}, b{log, 'b'};
};

}  // namespace

using EventBusTest = Fixture;

TEST_F(EventBusTest, CallsInOrderAndRemovesTheLastOfEqualListeners) {
  EXPECT_EQ(Raise(), "");
  bus.Listen("E", &a, &Panel::Hear);
  bus.Listen("E", &b, &Panel::Hear);
  bus.Listen("E", &a, &Panel::Hear);
  bus.ListenOnce("E", &a, &Panel::Count);
  const CallbackToken token = bus.Listen("E", [this](const EventArgument& x) { log += x.Get(7) == 5 ? '5' : '?'; });
  // The one-time listener was added before the lambda, yet its '+' comes after the '?', and it is
  // gone at the next raise.
  EXPECT_EQ(Raise("!"), "a!b!a!?+");
  EXPECT_TRUE(bus.Remove("E", &a, &Panel::Hear));
  EXPECT_EQ(Raise(5), "ab5");
  EXPECT_TRUE(bus.Remove("E", token));
  EXPECT_TRUE(bus.Remove("E", &a, &Panel::Hear));
  EXPECT_FALSE(bus.Remove("E", &a, &Panel::Hear));
  EXPECT_FALSE(bus.Remove("F", &a, &Panel::Hear));
  EXPECT_EQ(Raise(), "b");
}

TEST_F(EventBusTest, WorksOnTheListAsItStood) {
  // Removes the next listener, adds one for later, raises other names so that the table grows.
  bus.Listen("E", [this] {
    log += '1';
    bus.Remove("E", &a, &Panel::Count);
    bus.Listen("E", &b, &Panel::Hear);
    for (int i = 0; i < 50; ++i) bus.Listen("E" + std::to_string(i), &b, &Panel::Hear);
  });
  bus.Listen("E", &a, &Panel::Count);
  // A listener removed during a raise is still called in it, and one added must wait: b is first
  // heard in the second raise, once, though that raise adds it again.
  EXPECT_EQ(Raise(), "1+");
  EXPECT_EQ(Raise(), "1b");
}

TEST_F(EventBusTest, ForgetsDestroyedObjects) {
  auto panel = std::make_unique<Panel>(log, 'p');
  // Unlike removal, destruction counts at once: both listeners tied to the panel, the lambda too,
  // are skipped in the running raise.
  bus.Listen("E", [&] { panel.reset(); });
  bus.Listen("E", panel.get(), &Panel::Hear);
  bus.Listen("E", panel.get(), [this] { log += 'x'; });
  bus.Listen("E", &a, &Panel::Hear);
  EXPECT_EQ(Raise(), "a");
}

TEST(Callbacks, MayDestroyTheirList) {
  auto clicked = std::make_unique<Callbacks<int>>();
  int sum = 0;
  clicked->Add([&](int value) {
    sum += value;
    // The list dies inside its own call, yet the second listener still runs: 2 + 2 * 10 = 22.
    clicked.reset();
  });
  clicked->Add([&](int value) { sum += value * 10; });
  (*clicked)(2);
  EXPECT_EQ(sum, 22);
}

}  // namespace engine

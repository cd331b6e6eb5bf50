// The whole game under somebody who taps about. It takes minutes, so it runs only when asked for; the seed tells what
// happens:
//   TAPS_SEED=7 TAPS=3000 build/test_game_program --gtest_filter=RandomTaps.* --gtest_also_run_disabled_tests
// TAPS_FLAGS names a file of test flags, TAPS_LANGUAGE a language, TAPS_NEW=1 begins with the lessons. What is done is
// told on standard output.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <mutex>
#include <random>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/input/Input.h"
#include "engine/platform/Program.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panels.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/meta/loop/TutorialManager.h"
#include "tests/kit/GameRun.h"

namespace {

using engine::Input;
using engine::Panels;
using engine::SceneObject;
using engine::Vec2;

// Plays the whole game with random input from one seed, and fails when an error is logged, when a
// panel that holds back lessons is gone, or when nothing could be tapped for over a minute. Each
// act looks up the buttons that can be hit, draws what to do from one random engine, lets some
// frames pass and then checks the panels. Since that engine decides everything in turn, one draw
// more or fewer changes all that follows for a seed.
std::string Asked(const char* name, const char* otherwise) {
  const char* value = std::getenv(name);
  return value ? value : otherwise;
}

class Tapper {
 public:
  explicit Tapper(unsigned seed)
      : run_([seed](Options& options) {
          options.seed = seed;
          options.language = Asked("TAPS_LANGUAGE", "");
        }),
        dice_(seed) {
    run_.opensPacks = true;
    const bool isNew = !Asked("TAPS_NEW", "").empty();
    isNew ? run_.PlayAsNewcomer() : run_.Play();
    if (isNew) return;
    // All pages are open, and there is something to spend.
    for (int i = Below(12); i >= 0; --i) Cheat("LineArenaUnLockNext");
    for (const char* gift : {"GetDiamond +2000", "GetCoin +20000", "GetWood +2000", "GetBox", "UnLockAllProp"})
      Cheat(gift);
    run_.Restart();
  }

  void Act() {
    const std::vector<Target> targets = Targets();
    // A battle counts even without a button to tap, so the time spent in one does not make the
    // game look stuck.
    if (!targets.empty() || GameModule::CoreGameManager::Gaming) lastTarget_ = engine::Clock::RealTime();
    const Target target = targets.empty() ? Target{Anywhere(), "nothing"} : Choose(targets);
    const int kind = Below(100);
    // In a battle 25 of 100 acts are single taps and the next 45 are series, for the limit of the
    // series stays at 70; outside it is 60 and 10.
    if (kind < (GameModule::CoreGameManager::Gaming ? 25 : 60)) {
      Say("tap " + target.path);
      Tap(target.pixel);
    } else if (kind < 70) {
      Say("taps " + target.path);
      for (int i = Below(4); i >= 0; --i) Tap(target.pixel);
    } else if (kind < 75) {
      const Target other =
          targets.empty() ? target : targets[static_cast<std::size_t>(Below(static_cast<int>(targets.size())))];
      Say("both " + target.path + " and " + other.path);
      Input::Press(1, other.pixel);
      Tap(target.pixel);
      Input::Release(1, other.pixel);
    } else if (kind < 88) {
      const Vec2 at = Anywhere();
      Say(engine::Format("tap at {0}, {1}", at.x, at.y));
      Tap(at);
    } else if (kind < 95) {
      const Vec2 from = Anywhere(), to = Anywhere();
      Say(engine::Format("drag from {0}, {1} to {2}, {3}", from.x, from.y, to.x, to.y));
      Input::Press(0, from);
      run_.Frames(2);
      // A stop halfway, with frames on both sides, lets the game see a movement and not just a
      // press and a release far apart.
      Input::Move(0, (from + to) / 2);
      run_.Frames(2);
      Input::Release(0, to);
    } else if (kind < 96) {
      Say("back");
      Input::KeyDown(engine::Key::Escape);
      run_.Frames(1);
      Input::KeyUp(engine::Key::Escape);
    } else if (kind < 97) {
      const int what = Below(3);
      what == 0 ? GoAway() : what == 1 ? PassTime() : TakeOver();
    } else if (kind < 98 && GameModule::CoreGameManager::Gaming) {
      Say("end of the battle");
      Cheat(Below(2) ? "BattleWin" : "BattleFail");
    } else if (kind < 99 || Below(5)) {
      Say("wait");
      run_.Seconds(Below(8));
    } else {
      // Comes only with 99 and a 0 from Below(5), so about once in 500 acts. Below(5) is not drawn
      // for smaller numbers.
      Say("kill");
      run_.Crash();
    }
    // Two times in three up to 59 frames pass, otherwise at most 3, so that the next act may also
    // fall into what this one has just begun.
    run_.Frames(Below(3) ? Below(60) : Below(4));
    if (engine::Program::EndAsked()) run_.Restart();
    CheckAttention();
  }

  // Nothing could be tapped for a minute.
  bool IsStuck() const { return engine::Clock::RealTime() - lastTarget_ > 60; }

 private:
  struct Target {
    Vec2 pixel;
    std::string path;
  };

  // From 0 to end - 1; end must be above 0, or the remainder would divide by zero.
  int Below(int end) { return static_cast<int>(dice_() % static_cast<unsigned>(end)); }
  static void Say(const std::string& what) { std::printf("%.1f %s\n", engine::Clock::RealTime(), what.c_str()); }
  void Cheat(const char* name) {
    GameModule::DeveloperActions::Run(name);
    run_.Frames(5);
  }
  void Tap(Vec2 pixel) {
    Input::Press(0, pixel);
    run_.Frames(1 + Below(3));
    Input::Release(0, pixel);
    run_.Frames(Below(4));
  }
  Vec2 Anywhere() {
    const Vec2 screen = Panels::ScreenPixels();
    // The braces fix the order: x is drawn before y, which keeps a seed repeatable.
    return {static_cast<float>(Below(static_cast<int>(screen.x))),
            static_cast<float>(Below(static_cast<int>(screen.y)))};
  }

  // The player has gone on with an earlier state on another device, and its records take over.
  void TakeOver() {
    const auto& records = DataModule::DataManager::newUserData;
    if (!records) return;
    Say(elsewhere_.empty() ? "as on another device" : "back from another device");
    // Takes the kept state out and leaves the member empty. So the calls take turns: the first
    // writes the records down, the second reads them back, the third writes again.
    const auto earlier = std::exchange(elsewhere_, {});
    for (std::size_t i = 0; i < records->allServerData.size(); ++i) {
      const auto& [name, record, type] = records->allServerData[i];
      if (earlier.empty()) {
        elsewhere_.push_back(type->write(*record));
      } else {
        // Matched by position, so allServerData must hold the same records in the same order as
        // when they were written.
        record->Refill([&] { EXPECT_TRUE(type->read(earlier[i], *record)); });
      }
    }
  }

  // Whatever holds back lessons and offers must be seen, or they would never come again.
  void CheckAttention() {
    for (const std::string& panel : Wayfinch::TutorialManager::Instance().blockTutorialTriggerKeys) {
      EXPECT_TRUE(run_.Shows(panel)) << panel << " holds back lessons and offers, but is gone";
    }
  }

  void GoAway() {
    const int seconds = Below(30);
    Say("away for " + std::to_string(seconds));
    run_.Hide(seconds);
  }
  void PassTime() {
    const int hours = 1 + Below(Below(3) ? 30 : 400);
    Say(engine::Format("{0} hours pass", hours));
    TimeModule::TimeManager::Instance().AddOffsetHours(hours);
  }

  std::vector<Target> Targets() {
    // Positions are read below, so the layout has to be up to date first.
    Panels::Layout();
    std::vector<engine::Button*> buttons;
    for (SceneObject* root : engine::Scene::Roots()) {
      if (root->Alive()) root->CollectBelow(buttons, false);
    }
    std::vector<Target> found;
    for (const engine::Button* button : buttons) {
      const SceneObject& element = button->Object();
      const Vec2 middle = element.LocalRect().Centre();
      const Vec2 pixel = Panels::WorldToPixel(element.ToWorld({middle.x, middle.y, 0}));
      const auto hits = Panels::HitsAt(pixel);
      // The first hit at the middle must be the button or something inside it, such as its label;
      // a button covered by another panel is left out.
      if (hits.empty() || (hits[0].element != &element && !hits[0].element->IsBelow(element))) continue;
      found.push_back({pixel, element.Path()});
    }
    // Lessons let through what their hand points to.
    const std::string hand = "TutorialPanel/Hands/Hand";
    if (run_.Shows(hand)) found.push_back({Panels::WorldToPixel(run_.Element(hand)->Position()), "hand"});
    return found;
  }

  // Rather what was tapped less often.
  Target Choose(const std::vector<Target>& targets) {
    std::vector<double> weights;
    for (const Target& target : targets) {
      const bool leadsOn =
          target.path == "hand" || target.path.ends_with("StartBtn") || target.path.ends_with("SwitchBtn");
      // An untapped button weighs 1, one tapped once 0.5, and after three taps 0.25. That is less
      // than the fixed 0.3 of those that lead on, which therefore stay likely however often they
      // were tapped.
      weights.push_back(leadsOn ? 0.3 : 1.0 / (1 + times_[target.path]));
    }
    // Needs at least one target, which Act sees to. The standard leaves the distribution's method
    // to the library, so another library may play a seed differently.
    const Target& chosen = targets[std::discrete_distribution<std::size_t>(weights.begin(), weights.end())(dice_)];
    ++times_[chosen.path];
    return chosen;
  }

  GameRun run_;
  std::mt19937 dice_;
  std::map<std::string, int> times_;
  // The records written by TakeOver, one text for each; empty while there is nothing to go back
  // to.
  std::vector<std::string> elsewhere_;
  double lastTarget_ = 0;
};

TEST(RandomTaps, DISABLED_DoNoHarm) {
  std::mutex lock;
  std::vector<std::string> errors;
  const auto before =
      engine::Log::SetHandler([&](engine::LogLevel level, std::string_view text, std::string_view about) {
        engine::Log::Output(level, text, about);
        if (level != engine::LogLevel::Error && level != engine::LogLevel::Exception) return;
        // Said when the account has been deleted.
        if (text.ends_with("ReloadGame")) return;
        const std::lock_guard hold(lock);
        errors.emplace_back(text);
      });
  // Before the Tapper, whose constructor already starts the game.
  if (const std::string flags = Asked("TAPS_FLAGS", ""); !flags.empty()) SDKModule::ABTestManager::UseFile(flags);
  {
    // The block ends the Tapper while the handler still listens, so errors told during its end
    // count too.
    Tapper tapper(static_cast<unsigned>(std::atoi(Asked("TAPS_SEED", "1").c_str())));
    for (int i = std::atoi(Asked("TAPS", "1000").c_str()); i > 0 && !tapper.IsStuck(); --i) tapper.Act();
    EXPECT_FALSE(tapper.IsStuck()) << "nothing can be tapped";
  }
  // The handler refers to lock and errors, so it has to go before they do.
  engine::Log::SetHandler(before);
  EXPECT_THAT(errors, testing::IsEmpty());
}

}  // namespace

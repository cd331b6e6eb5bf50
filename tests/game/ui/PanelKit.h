// Panels of the real layouts and English texts with tables, events and stepped time, but without the rest of the game.
#pragma once

#include <fstream>

#include "BuildPaths.h"
#include "engine/scene/MainLoop.h"
#include "engine/task/Waits.h"
#include "engine/text/Localisation.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/PanelProbe.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/PanelConfig.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"
#include "tests/kit/Player.h"

namespace kit {

// Each test starts from fresh sources, texts and a panel manager, and the destructor empties what
// the engine shares between tests.
class Panels : public Player {
 protected:
  Panels() {
    const engine::Result<> opened = engine::UiSources::Open(BF_BUILD_DIR "/assets");
    EXPECT_TRUE(opened) << opened.Error();
    engine::Layouts::SetVariant("new");
    // Static, so the file is read once for the whole program, while the table itself is filled
    // anew for each test.
    static const std::string english = [] {
      std::ifstream file(BF_BUILD_DIR "/assets/text/en.json");
      return std::string(std::istreambuf_iterator<char>(file), {});
    }();
    engine::Localisation::Shared() = {};
    EXPECT_TRUE(engine::Localisation::Shared().Add({"English", "en"}, english));
    engine::UiSources::Shared().text = [](std::string_view term) {
      return engine::Localisation::Shared().Translate(term);
    };
    engine::Log::SetHandler([this](engine::LogLevel level, std::string_view text, std::string_view) {
      // Messages up to Info are dropped, so an empty `said` means that nothing worse was logged.
      if (level > engine::LogLevel::Info) said += std::string(text) + "\n";
    });
    // Stepped frames lay panels out through this hook; without it, positions would lag behind
    // until a Tap.
    engine::MainLoop::Hooks().layout = [] { engine::Panels::Layout(); };
    UIFramework::UIManager::Instance().Init().Forget();
  }
  ~Panels() override {
    engine::MainLoop::Hooks() = {};
    // Tweens go before the objects that they move.
    engine::Tween::Clear();
    engine::Scene::Clear();
    engine::UiSources::Shared() = {};
    engine::Localisation::Shared() = {};
  }

  static UIFramework::UIManager& Manager() { return UIFramework::UIManager::Instance(); }
  static void Seconds(double seconds) {
    // Rounds to whole frames of 1/60 second: 0.4 gives 24 frames, 0.02 gives one, and less than
    // 1/120 gives none.
    for (int i = static_cast<int>(seconds * 60 + 0.5); i > 0; --i) engine::MainLoop::SteppedFrame(1.0 / 60);
  }
  static void Tap(std::string_view path) {
    // What was shown or moved since the last frame has no place yet, so the layout is brought up
    // to date before the tap.
    engine::Panels::Layout();
    const auto tapped = engine::PanelProbe::Tap(path);
    EXPECT_TRUE(tapped) << tapped.Error();
  }
  static bool Shows(std::string_view path) { return engine::PanelProbe::Find(path) != nullptr; }
  // Notes all raises of an event with their arguments.
  void Note(std::string_view event) {
    EventModule::EventManager::Instance().StartListening(
        event, [this, name = std::string(event)](const engine::EventArgument& argument) {
          const bool* flag = argument.As<bool>();
          raised += name + (flag ? *flag ? "+ " : "- " : " ");
        });
  }

  // Warnings and errors.
  std::string said, raised;
};

}  // namespace kit

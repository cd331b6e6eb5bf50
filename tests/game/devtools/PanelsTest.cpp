// The developers' panels in a running game.
#include <gtest/gtest.h>

#include "engine/platform/Program.h"
#include "engine/ui/InputField.h"
#include "game/core/config/GameConfigManager.h"
#include "game/core/tools/CheatManager.h"
#include "tests/kit/GameRun.h"

namespace GameModule {
namespace {

TEST(DeveloperPanels, ATesterFindsThemByHisTapsAndHisCode) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  const auto* build = GameConfigModule::GameConfigManager::GameGlobalConfig();
  const_cast<GameConfigModule::GameGlobalConfig*>(build)->developerAccessCode = "abcdef123";
  // Settings that were never opened know nothing of it yet.
  for (const bool known : {false, true}) {
    for (const auto& [x, y] : {std::pair(5.f, 1500.f), std::pair(1075.f, 1500.f), std::pair(5.f, 300.f)}) {
      for (int tap = 0; tap < 10; ++tap) {
        game.TapAt(x, y);
        game.Seconds(0.2);
      }
    }
    game.Until([&] { return game.Shows("NewSettingsPanel"); }, 3, "the settings");
    EXPECT_EQ(game.Shows("CheatPasswordInput"), known);
  }
  for (const bool right : {false, true}) {
    game.Element("CheatPasswordInput")->Get<engine::InputField>()->SetText(right ? "abcdef123" : "abcdef124");
    game.Tap("CheatDoneBtn");
    game.Seconds(1);
    EXPECT_EQ(game.Shows("CheatPanel/MainPanel"), right);
  }
  CheatManager::Instance().CloseCheat();
  engine::Program::SetDevelopment(false);
}

}  // namespace
}  // namespace GameModule

// The developers' panels in a running game.
#include <gtest/gtest.h>

#include "engine/platform/Program.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Panels.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/devtools/mapeditor/GenerateMap.h"
#include "game/devtools/mapeditor/MapTileBehaviour.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "tests/kit/GameRun.h"

namespace GameModule {
namespace {

TEST(DeveloperPanels, ATesterFindsThemByHisTapsAndHisCode) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  // Half as many pixels as the panels have units.
  engine::Panels::SetScreen(540, 1110);
  const auto* build = GameConfigModule::GameConfigManager::GameGlobalConfig();
  // The configuration is handed out as const, so the cast is the only way here to set a code that
  // the test knows. It has to be set before the first code is typed.
  const_cast<GameConfigModule::GameGlobalConfig*>(build)->developerAccessCode = "abcdef123";
  // Settings that were never opened know nothing of it yet.
  for (const bool known : {false, true}) {
    // Three places, each tapped ten times: near the left edge, near the right edge, and near the
    // left edge again. The coordinates belong to the 540 pixels set above.
    for (const auto& [x, y] : {std::pair(2.f, 400.f), std::pair(538.f, 750.f), std::pair(2.f, 150.f)}) {
      for (int tap = 0; tap < 10; ++tap) {
        game.TapAt(x, y);
        game.Seconds(0.2);
      }
    }
    game.Until([&] { return game.Shows("NewSettingsPanel"); }, 3, "the settings");
    EXPECT_EQ(game.Shows("CheatPasswordInput"), known);
  }
  // The wrong code goes first, since the right one opens the panel and would hide a mistaken
  // success. The two differ only in their last character.
  for (const bool right : {false, true}) {
    game.Element("CheatPasswordInput")->Get<engine::InputField>()->SetText(right ? "abcdef123" : "abcdef124");
    game.Tap("CheatDoneBtn");
    game.Seconds(1);
    EXPECT_EQ(game.Shows("CheatPanel/MainPanel"), right);
  }
  const std::string account = SDKModule::CloudSaveManager::Instance().GetUserZandorId();
  EXPECT_NE(game.Text("ShowInfoText").find("ZandorID = " + account + "\n"), std::string::npos) << "without a sign-in";
  // The button comes back after all of it was hidden.
  for (const bool shows : {false, true}) {
    // The value false hides the whole cheat panel and true brings it back. The main panel is
    // closed in between, so what has to return is the button.
    EventModule::EventManager::Instance().TriggerEvent("OnCouncilCheatPanelTogShowCheatValueChanged", shows);
    if (!shows) game.Tap("Head/CloseBtn");
    game.Frames(2);
    EXPECT_EQ(game.Shows("CheatPanel"), shows);
  }
  EXPECT_TRUE(game.Shows("CheatPanel/CheatBtn"));
  // The code may also come while a battle runs.
  CheatManager::Instance().CloseBattleCheat();
  game.Tap("NewSettingsPanel/PopUp/CloseBtn");
  game.Seconds(1);
  game.Tap("StartBtn");
  game.Until([&] { return game.Shows("NewGamePanel"); });
  EXPECT_FALSE(game.Shows("OutsiderCheatPanel"));
  CheatManager::Instance().OpenBattleCheat();
  game.Frames(2);
  EXPECT_TRUE(game.Shows("OutsiderCheatPanel"));
  // The access and the development switch outlive this game and would reach the next test.
  CheatManager::Instance().CloseCheat();
  engine::Program::SetDevelopment(false);
}

// The land can still be seen between the deck's cards.
TEST(DeveloperPanels, ADeckStaysWithItsCamp) {
  GameRun game;
  ASSERT_TRUE(DeveloperScenes::Start("MapEditor"));
  const auto& map = GenerateMapEditer::GenerateMap::Instance();
  // The land is built over several frames. Before it is complete, the taps would find no tiles and
  // the decks could not be compared.
  game.Until([&] { return map.isComplete; }, 30, "the land");
  game.Seconds(1);
  // Copies the cards of each tile in the order of Tiles(), so the state before the taps can be
  // compared with the state after them.
  const auto decks = [&] {
    std::vector<std::optional<std::vector<std::string>>> decks;
    for (const auto* tile : map.Tiles()) decks.push_back(tile->data.enemyCards);
    return decks;
  };
  const auto before = decks();
  game.TapAt(714, 1555);
  game.Seconds(0.5);
  game.Tap("deckBtn");
  game.Seconds(0.5);
  // This tap goes between the cards while the deck is open. It must not move the deck to the tile
  // behind it: closing the panel without a change has to leave the cards of all tiles as they
  // were.
  game.TapAt(800, 1597);
  game.Tap("CardPanelCloseBtn");
  EXPECT_EQ(decks(), before);
}

}  // namespace
}  // namespace GameModule

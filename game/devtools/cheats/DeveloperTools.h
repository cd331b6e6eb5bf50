#pragma once

#include <deque>
#include <string>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The developers' panels in a running game. With --developer a button floats over everything from the start; F1 opens
// the debug window. In a build with an access code, ten taps each on the left edge, on the right half and in the lower
// left corner lead to the settings, where it can be entered.
class DeveloperTools : public ToolModule::SceneSingleton<DeveloperTools> {
 public:
  // The cheat panel with its list; then only its button.
  static engine::Task<> OpenCheat();
  static engine::Task<> HidePanel();
  static void ToggleWindow();

  // The log's extra lines, and its page; folded there is only the last line, along the lower edge.
  static void OpenDebug(bool isFolded = false);
  static void CloseDebug();
  static bool ShowDebuging();
  // The last few hundred lines, from all threads.
  static std::deque<std::string> LogLines();
  static std::string LastLine();
  // So many characters of it at the most.
  static std::string Beginning(const std::string& line, std::size_t characters);

  void OnStarted() override;
  void OnTick() override;

  // Which of the screen's regions a touch is in, with the origin in the lower left corner.
  static int GetClickedCorner(engine::Vec2 position, engine::Vec2 screen);

 private:
  engine::Task<> GameStarted();
  engine::Task<> Open();
  void BattleEnds();
  void CountTaps();

  int corner_ = 0, taps_ = 0;
  float left_ = 0;
};

}  // namespace GameModule

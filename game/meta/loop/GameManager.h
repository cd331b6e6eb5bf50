#pragma once

#include <vector>

#include "engine/base/Callbacks.h"
#include "game/core/startup/ManagerBase.h"
#include "game/core/startup/UpdateController.h"

namespace GameModule {

struct BattleContext;
struct BattleResult;

// Starts all managers of the game and ties the game's parts together.
class GameManager : public ToolModule::ManagerBase<GameManager> {
 public:
  engine::Task<> Init() override;
  bool InitComplete = false;

  // Called once everything is started; at once when it already is. One that fails stops neither the others nor the
  // game.
  template <class... C>
  void RegisterOnGameManagerInitComplete(C... callback) {
    engine::Callbacks<> once;
    once.Add(callback...);
    if (InitComplete) return once();
    onInitComplete_.push_back(std::move(once));
  }

  // Asks the player, who answers with the button, which hands over true, or may go around the question, which hands
  // over false. What can't be undone has a red button.
  void ShowConfirmPanel(std::string titleStr, std::string contentStr, std::string buttonTextStr, bool canCancelPanel,
                        std::function<void(bool)> onClick, bool destroys = false);

  // Done when it runs.
  engine::Task<> StartBattle(BattleContext context);

  // The battle, with the opponent's mind.
  void PauseGame();
  void ResumeGame();

  // Ticked while the game runs.
  CoreModule::UpdateController updateController;

  void OnTick() override;

 private:
  void DayBegins();
  void WeekBegins();
  void LoadEnd();
  void CloseLoadPanel();
  engine::Task<> StartCoreGame();
  void EnterMeta(const BattleResult& result);
  void AskToStartAnew();
  void CheckNetworkState();

  std::vector<engine::Callbacks<>> onInitComplete_;
  // The player goes through the game for the first time.
  bool _isFirstThroghGame = false;
  // He is told that there is no connection; the battle waits for it.
  bool showNoInternetPanel = false, pausesBattle_ = false;
  float offline_ = 0;
};

}  // namespace GameModule

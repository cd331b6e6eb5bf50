#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/ui/framework/PanelArgs.h"

namespace GameModule {

// The panels that want to open by themselves in the lobby. They open one at a time, the lowest priority first; of equal
// ones the last that came. The next one opens when the one before has been closed. A battle throws them away; what
// comes during it waits for the lobby.
class GiftPackageManager : public Wayfinch::Demo::ManagerBase<GiftPackageManager> {
 public:
  using ShowTask = std::function<engine::Task<>()>;

  void Init() override;
  // The loading is over: from now on they open.
  void Begin();
  // A battle begins, and the player is back from it.
  void Rest();
  void LobbyIsBack();

  void AddGiftPackage(std::string panelName, int priority, ShowTask showTask);
  // Waits for Play, or for the next one that is added.
  void AddGiftPackageNotPlay(std::string panelName, int priority, ShowTask showTask);
  void Play() { TryShowNextGift().Forget(); }
  // What is shown holds up the others no longer.
  void GiftDisplayComplete();
  void CleanQueue() { giftQueue_.clear(); }

  // The usual way to show one. Nothing happens when there is no such panel.
  static ShowTask Panel(std::string panelPath, UIFramework::PanelArgs args = {});

 private:
  struct Gift {
    std::string panelName;
    int priority;
    ShowTask showTask;
  };

  engine::Task<> PlaySoon();
  engine::Task<> TryShowNextGift();
  void ThrowAway();

  std::vector<Gift> giftQueue_;
  bool initComplete = false, isShowingGift = false, isResting_ = false;
  // Rises with each that is shown or let go.
  int shown_ = 0;
};

}  // namespace GameModule

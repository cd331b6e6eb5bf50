#pragma once

#include <functional>
#include <map>
#include <string>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Whatever wants to open by itself in the lobby: offers, results, tutorials. One at a time, the lowest priority first;
// of equal ones the one that came last. Battles drop all that still waits.
class GiftPackageManager : public ToolModule::ManagerBase<GiftPackageManager> {
 public:
  // Opens the panel, as a rule. It must see to it that GiftDisplayComplete is called once the panel has closed.
  using ShowTask = std::function<engine::Task<>()>;

  // Nothing opens before.
  engine::Task<> Init() override;
  bool initComplete = false;

  void AddGiftPackage(std::string panelName, int priority, ShowTask showTask);
  // Waits until another one asks.
  void AddGiftPackageNotPlay(std::string panelName, int priority, ShowTask showTask);
  void Play() { ShowNextGift().Forget(); }
  // What was open has closed: the next one, please.
  void GiftDisplayComplete();
  void CleanQueue() { giftQueue_.clear(); }

  bool isShowingGift = false;

 private:
  struct Gift {
    std::string panelName;
    ShowTask showTask;
  };

  engine::Task<> ShowNextGift();
  void BattleBoundary();

  std::multimap<int, Gift> giftQueue_;
};

}  // namespace GameModule

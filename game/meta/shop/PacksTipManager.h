#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"
#include "game/data/time/Timer.h"

namespace GameModule {

// Offers packs at the right moment: when the player comes, after battles, and one that changes every other day.
class PacksTipManager : public ToolModule::ManagerBase<PacksTipManager> {
 public:
  engine::Task<> Init() override;
  void OnTick() override;

  // Whether packs open by themselves. Tests of other things keep them away.
  static inline bool opensPacks = true;

  // --- The pack that is pushed: a choice of cards, one of artifacts, or resources. Each is on offer for two days.
  // A new period begins.
  void PushPackBeginCutDown();
  // Saves what has changed, and tells the lobby.
  void PushExpireResetInfo(bool isBuy);
  // From now to the start of the day so many days ahead.
  static engine::TimeSpan GetSomeDayAfterTime(int dayCount);

  // --- After the loading: at most one pack, then what others have to greet the player with.
  void FirstPopPacks();
  // A panel that greets the player, behind the packs: the action queues it at the given priority.
  void AddFirstPopAction(std::function<void(int priority)> action) { firstPopActionsList.push_back(std::move(action)); }

  // Gems for what the charm gem had cost before its rules changed; once.
  void TryShowCharmGemDiamondCompensation();

  // The artifact pack is not sold out this week.
  static bool CanBuyArtifactPack();
  // Whether newcomers are still offered their pack, which ends here when its days are over.
  static bool IsNewcomerWindowOpen();
  static constexpr double NewcomerDays = 2;

 private:
  // After an offer of a kind the next one of it waits, while the game runs.
  struct Cooling {
    float seconds;
    bool isCooling = false;
    float time = 0;
    void Tick(float passed);
  };

  // A pack to be offered: its panel's path, under which the queue knows it, and what opens it.
  struct Offer {
    std::string path;
    std::function<engine::Task<>()> show;
  };
  static Offer PushPack(std::string placement);
  static Offer ArtifactPack(std::string placement);
  static Offer NewcomerPack(std::string placement);
  static Offer WeeklyPacks(std::string placement);

  void RegisterPanelPop();
  engine::Task<> ShowThenCool(std::function<engine::Task<>()> show, Cooling PacksTipManager::*cooling);
  void BeginToWait();
  void CheckPushGiftPack();
  void Rotate();
  static DataModule::TimingPushGiftPackType After(DataModule::TimingPushGiftPackType type);

  bool TryGetBattleOverhaulV1RuneStoneRefund(int& refundAbilityStone);
  static engine::Task<> GrantBattleOverhaulV1RuneStoneRefundPopup(int refundAbilityStone);
  static bool TryGetCharmGemDiamondCompensation(int& diamondCount);
  static void GrantCharmGemDiamondCompensation(int diamondCount);

  Cooling newcomers_{600}, artifacts_{600}, weeklyCard_{300};
  std::shared_ptr<TimeModule::Timer> canPushGiftPackTimer, pushGiftPackCutDownTimer;
  bool hadInit = false, battleOverhaulV1RuneStoneRefundQueued = false;
  std::vector<std::function<void(int priority)>> firstPopActionsList;
};

}  // namespace GameModule

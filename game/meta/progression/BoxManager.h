#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/RewardConfig.h"

namespace DataModule {
struct UserBoxData;
}

namespace GameModule {

// Chests of one kind that wait outside of the lobby's places, and the first of them.
struct ChooseBoxData {
  std::shared_ptr<DataModule::UserBoxData> BoxData;
  int BoxCount = 0;
};

// The player's chests: what battles bring, their timers, and what is drawn from them when they open.
//
// By the older rules a won chest takes the first free place of four. By the newer ones (ChestImprove01IsBTest) it joins
// all others, and the player chooses which to put into a place; there it also stays among them until it is opened.
class BoxManager : public ToolModule::ManagerBase<BoxManager> {
 public:
  using Chest = std::shared_ptr<DataModule::UserBoxData>;

  // Moves the chests to the present rules.
  engine::Task<> Init() override;

  // --- New ones. Nobody has them yet.
  // Of an arena; a kind below 0 is drawn.
  Chest GetOneBoxDataByArenaId(std::string_view arenaId, int kind, float fold = 1) const;
  // By the id of its row.
  Chest GetOneBoxDataByBoxId(std::string_view boxId) const;
  // For a new level, once no card is left to unlock.
  Chest ExpUpChestCofig() const;

  // --- Those of battles
  // One of the arena that was played, where there is room. Whether there was, and its kind.
  std::pair<bool, int> GetBoxByNowPlayEdArenaID();
  void GetOneBox(const Chest& chest);
  // Chests that open by themselves when the lobby is next seen; see CheckStayGetRewardManager.
  void AddStayOpenBox(const Chest& chest);
  void RemoveStayOpenBox(const Chest& chest);
  static constexpr int kMostADay = 20;
  std::string GetDailyChestString() const;

  // --- In a place
  // In minutes; later arenas take longer.
  static int UnlockMinutes(const DataModule::UserBoxData& chest);
  // Gems that open a chest at once with so much time left.
  static int PriceFor(double secondsLeft);
  // Still: it may have been opened, also on another device whose records have just come.
  bool IsInPlace(const Chest& chest) const;
  void StartOpenBox(const Chest& chest);
  // A chest of this kind begins in a place: the given one if that is free, else the first free one. False where there
  // is none.
  bool PutIntoSlot(const DataModule::UserBoxData& kind, int slot);
  // Once its time has passed, or was paid for: hands over what is in it, shows that, and frees its place.
  void OpenBoxComplete(Chest chest);
  bool HasBoxUnLockIng() const;
  // The chest in this place, from 0 on, is ready.
  bool BoxIsUnLockEd(int slot) const;
  // A video makes it half an hour shorter, once for each chest.
  void ShortenByVideo(const Chest& chest);
  // Chests that are in no place, by kinds, in the order in which they came.
  std::vector<ChooseBoxData> GetChestBoxData() const;

  // --- What is in them
  using Rewards = std::vector<RewardConfig::Entry>;
  // Draws it: coins, wood, then cards.
  Rewards GetBoxRewardList(std::string_view contents) const;
  void GetBoxCardCofigReward(Rewards& rewards, std::string_view contents) const;
  // Draws, gives and returns it.
  RewardConfig GetBoxReward(std::string_view contents, CurrencyTransactionSceneType scene, int boxId);
  void ShowOpening(const RewardConfig& rewards, int boxId);
  // "coins;wood;R;SR;SSR;SSSR" as the player reads it before; empty for a chest without contents.
  std::string GetBoxRewardUIText(const DataModule::UserBoxData& chest) const;
  // At least 1 each.
  static std::vector<int> SplitNumber(int number, int parts);

 private:
  void LoseBox(const Chest& chest);
  void OnFeatureCheatSlot2Unlocked();
  void MoveToStock();
  void MoveToSlots();
};

}  // namespace GameModule

/*
 * Keeps the lobby's state around battles: its main page, its red dots and the rewards still to be
 * animated. Requests for the dots go through one throttle that ends in CheckRedDot, which works
 * out each badge anew from the current records instead of adjusting old counts. DoAnimation stores
 * what a battle gave and announces it, and EndAnimation clears it and announces the end. The
 * experience functions turn a total into progress within a level.
 */
#include "game/meta/loop/GameReadyManager.h"

#include <algorithm>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;

engine::Task<> GameReadyManager::Init() {
  EventManager::Instance().StartListening(Events::ShowMainPanel, this, &GameReadyManager::ShowMainPanel);
  EventManager::Instance().StartListening(Events::HideMainPanel, this, &GameReadyManager::HideMainPanel);
  constexpr float kSeconds = 0.2f;
  // Must exist before the listeners below are attached, since AskForRedDot uses it without a null
  // check.
  redDotThrottleTrigger = std::make_unique<Pipwork::ThrottleTrigger>(kSeconds, [this] { CheckRedDot(); });
  for (const auto event : {Events::RefreshMainRedDot, Events::HasBoxUnLock}) {
    EventManager::Instance().StartListening(event, this, &GameReadyManager::AskForRedDot);
  }
  DataManager::Instance().onRecordRefilled.Add(this, &GameReadyManager::AskForRedDot);
  // Gives the badges their first values without waiting for an event.
  AskForRedDot();
  co_return;
}

void GameReadyManager::ShowMainPanel() {
  auto& records = *DataManager::newUserData;
  // The addresses of the lists are taken from the current records each time the page is shown.
  MetaGameManager::Instance().ShowCurrentMetaChildPanel(
      Events::ShowMainPanel, {&records.playerArenaData->userArenaDataList, &records.playerChestData->userBoxData});
}

void GameReadyManager::CheckRedDot() {
  const auto& record = *DataManager::newUserData->playerChestData;
  const BoxManager& boxes = BoxManager::Instance();
  const bool chooses = SDKModule::ABTestManager::Instance().ChestImprove01IsBTest();
  const bool busy = boxes.HasBoxUnLockIng();
  auto& badges = Pipwork::BadgeManager::Instance();
  constexpr int kSlots = 4;
  // Empty slots invite the player only in the B group, and only while there are boxes to choose
  // from.
  const bool invites = chooses && !boxes.GetChestBoxData().empty();
  for (int slot = 1; slot <= kSlots; ++slot) {
    // Slots count from 1 and the list from 0, so slot 4 reads index 3. A list that is too short
    // yields an empty slot.
    const auto at = static_cast<std::size_t>(slot - 1);
    const auto chest = at < record.userBoxData.size() ? record.userBoxData[at] : nullptr;
    const int* status = record.chestSlotUnlockData.unlockStatus.Find(slot);
    // Outside the B group each slot counts as open. Inside it the slot needs status 1, and a
    // missing entry counts as closed.
    const bool open = !chooses || (status && *status == 1);
    badges.SetBadgeCount("Chest_Slot_" + std::to_string(slot), invites && open && !chest);
    // An unlocked chest in an open slot always gets its dot. A locked one gets it only outside the
    // B group and while no other chest is being unlocked.
    badges.SetBadgeCount("Cheast_" + std::to_string(slot), open && chest && (chest->isUnlockEd || (!chooses && !busy)));
  }
  // A dot that leads to no screen would stay for ever.
  const bool road = !PlayerProgress::IsInTraining() &&
                    UIFramework::UIManager::CanShow(TrophyProgressManager::GetTrophyProgressPanelPath());
  const bool pays = ArenaProgressManager::arenaRoad ? ArenaProgressManager::Instance().GetArenaStayChainReward() > 0
                                                    : TrophyProgressManager::Instance().HasClaimableReward();
  badges.SetBadgeCount(Pipwork::BadgeName::ArenaProgressReward, road && pays);
  UpgradeRewardManager::Instance().CheckRedDot();
}

void GameReadyManager::HideMainPanel() {
  MetaGameManager::Instance().HideCurrentMetaChildPanel(Events::HideMainPanel);
}

void GameReadyManager::DoAnimation(RewardConfig cofig, bool isVictory) {
  rewardCofig = std::move(cofig);
  this->isVictory = isVictory;
  isAnimation = true;
  // Raised last, so that listeners can already read the rewards and the result.
  EventManager::Instance().TriggerEvent(Events::RewardAnimationBegin);
}

void GameReadyManager::EndAnimation() {
  MaskManager::Instance().HideMask(StrConstants::MaskPanelKeys::BattGameEndShowMask);
  // A repeated call gets no further than the mask, so the end is announced once for each
  // animation. By then rewardCofig is empty, while isVictory keeps its value.
  if (!isAnimation) return;
  rewardCofig.reset();
  isAnimation = isCompleteReward = false;
  EventManager::Instance().TriggerEvent(Events::RewardAnimationEnd);
}

std::pair<int, int> GameReadyManager::GetBTestExpNumber() const {
  return GetBTestExpNumber(UserResourcesManager::Instance().Exp());
}

// If level 3 begins at 100 and level 4 at 250, an experience of 130 in level 3 gives {30, 150}.
// Levels below 1 are raised to 1. From level 100 on the function returns early, so no entry for a
// next level is needed.
std::pair<int, int> GameReadyManager::GetBTestExpNumber(const engine::BigInt& experience) {
  constexpr int kHighest = 100;
  const auto& levels = DataManager::GlobalInfo->UserLevelDic;
  const int level = std::max(UserResourcesManager::Instance().GetExpLEvel(experience), 1);
  const int exp = experience.ToInt(), begin = levels.Get(level).exp;
  if (level >= kHighest) return {exp, begin};
  return {exp - begin, levels.Get(level + 1).exp - begin};
}

}  // namespace GameModule

/*
 * Builds, sorts and reads the list of ranks, which lives in the player's saved record, so the
 * methods that use it share one vector. Init fills an empty list, and each DanChange event builds
 * it anew with other opponents. Taking over new trophies does not move the player: RankInfoSort
 * has to follow before GetPlayerRankIndex gives the new place.
 */
#include "game/meta/progression/RankManager.h"

#include "engine/base/BigInt.h"
#include "engine/base/Dice.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/GlobalBotNameInfo.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/UserResourcesManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::RankItemData;
using StrConstants::Events;

namespace {

std::vector<RankItemData>& Ranks() {
  return DataManager::newUserData->playerRankData->rankInfo;
}
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerRankData>();
}
int Trophies() {
  return UserResourcesManager::Instance().Trophy().ToInt();
}
const std::string& PlayerName() {
  return DataManager::newUserData->playerCustomizationData->playerName;
}

}  // namespace

engine::Task<> RankManager::Init() {
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(Events::ShowAlliancePanel, this, &RankManager::ShowAlliancePanel);
  events.StartListening(Events::HideAlliancePanel, this, &RankManager::HideAlliancePanel);
  events.StartListening(Events::DanChange, this, &RankManager::UpdateRankInfo);
  if (Ranks().empty()) UpdateRankInfo();
  co_return;
}

void RankManager::ShowAlliancePanel() {
  MetaGameManager::Instance().ShowCurrentMetaChildPanel(Events::ShowAlliancePanel, {});
}
void RankManager::HideAlliancePanel() {
  MetaGameManager::Instance().HideCurrentMetaChildPanel(Events::HideAlliancePanel);
}

void RankManager::UpdateRankInfo() {
  constexpr std::size_t kOpponents = 99;
  std::vector<const std::string*> names;
  for (const auto& row : DataManager::GlobalInfo->botNameInfos) names.push_back(&row.name);
  auto& ranks = Ranks();
  ranks.clear();
  // Each drawn name leaves the pool, so no row is used twice; a table of 40 names gives 40
  // opponents.
  while (!names.empty() && ranks.size() < kOpponents) {
    const int at = engine::Dice::Shared().Range(0, static_cast<int>(names.size()));
    ranks.emplace_back(DataManager::newUserData->playerArenaData->DanNum, false, *names[static_cast<std::size_t>(at)]);
    names.erase(names.begin() + at);
  }
  ranks.emplace_back(Trophies(), true, PlayerName());
  RankInfoSort();
  Save();
}

// Points into the list, so it holds only until the list is next sorted or rebuilt; null where no
// entry is the player's.
RankItemData* RankManager::Player() {
  const auto player = std::ranges::find_if(Ranks(), &RankItemData::isPlayer);
  return player == Ranks().end() ? nullptr : &*player;
}

void RankManager::UpdatePlayerRankInfo() {
  RankItemData* player = Player();
  if (!player) return;
  player->trophyNum = Trophies();
  player->name = PlayerName();
  Save();
}

// Highest trophies first, and equals keep their order. As UpdateRankInfo appends the player last,
// entries of 300 and 200 and a player with 200 put the player at index 2. Does not save.
void RankManager::RankInfoSort() {
  std::ranges::stable_sort(Ranks(), std::greater(), &RankItemData::trophyNum);
}

int RankManager::GetPlayerRankIndex() const {
  const RankItemData* player = Player();
  // The entries lie side by side in memory, so the distance from the first one is the index.
  return player ? static_cast<int>(player - Ranks().data()) : 0;
}

void RankManager::ChangeHeadShot(const std::string& id) {
  RankItemData* player = Player();
  if (!player) return;
  player->iconPath = id;
  Save();
}

// The pointer leads into the saved list and must not be kept over a sort or a rebuild.
const RankItemData* RankManager::RandomEnemyInfo() const {
  std::vector<const RankItemData*> opponents;
  for (const RankItemData& rank : Ranks()) {
    if (!rank.isPlayer) opponents.push_back(&rank);
  }
  if (opponents.empty()) return nullptr;
  return opponents[static_cast<std::size_t>(engine::Dice::Seen().Range(0, static_cast<int>(opponents.size())))];
}

}  // namespace GameModule

/*
 * Keeps the player's arenas: which are open, their trophies and battles, and the coins won against
 * the daily limit. The player's records and the table rows are matched by arena id, except for the
 * last open arena, which is found by its place in both lists. UnLockArena and ChangeArenaTrophy
 * save before they send their events, so listeners meet the finished state. Init derives the rank
 * from the trophies and saves only when it has changed.
 */
#include "game/meta/progression/ArenaManager.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/meta/progression/PlayedArena.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerArenaData;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

auto& Arenas() {
  return DataManager::newUserData->playerArenaData->userArenaDataList;
}

void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerArenaData>();
}

// None for an id that no arena has.
DataModule::UserArenaData* Find(std::string_view arenaId) {
  const auto found =
      std::ranges::find(Arenas(), arenaId, [](const auto& arena) { return std::string_view(arena->arenaID); });
  return found == Arenas().end() ? nullptr : found->get();
}

// For callers that need the arena to exist; those that can do without it use Find and test for
// null.
DataModule::UserArenaData& RecordOf(std::string_view arenaId) {
  if (auto* arena = Find(arenaId)) return *arena;
  throw engine::ArgumentError("there is no arena " + std::string(arenaId));
}

const DataModule::GlobalArenaInfo& RowOf(std::string_view arenaId) {
  return DataManager::GlobalInfo->arenaInfoDic.Get(arenaId);
}

int LeftToday(int limit) {
  // Earnings beyond the limit count as nothing left: a limit of 100 with 120 earned gives 0, not
  // -20.
  return std::max(0, limit - DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned);
}

}  // namespace

engine::Task<> ArenaManager::Init() {
  const engine::BigInt trophies = UserResourcesManager::Instance().Trophy();
  const auto& dans = DataManager::GlobalInfo->danInfos;
  // Whoever owes trophies has the first rank, too.
  int rank = 1;
  // Runs to the end, so the last row whose requirement is met decides. With requirements of 0, 100
  // and 300, 150 trophies give rank 2.
  for (std::size_t row = 0; row < dans.size(); ++row) {
    if (dans[row].trophyRequire <= trophies) rank = static_cast<int>(row) + 1;
  }
  // Stores the new rank and compares the old one in a single step; an unchanged rank needs neither
  // refresh nor save.
  if (std::exchange(DataManager::newUserData->playerArenaData->DanNum, rank) == rank) co_return;
  RankManager::Instance().UpdateRankInfo();
  Save();
}

int ArenaManager::GetUnLockArenaCount() const {
  return static_cast<int>(std::ranges::count_if(Arenas(), [](const auto& arena) { return arena->isUnLock; }));
}

// Turns the number of open arenas into a place: 3 open give 2, and none gives 0 as well. This
// holds only while arenas are opened in list order and both lists have the same order.
static std::size_t PlaceOfLast() {
  return static_cast<std::size_t>(std::max(ArenaManager::Instance().GetUnLockArenaCount() - 1, 0));
}

const DataModule::GlobalArenaInfo& ArenaManager::GetNowPlayArenaInfo() const {
  return DataManager::GlobalInfo->arenaInfos.at(PlaceOfLast());
}

DataModule::UserArenaData& ArenaManager::GetNowArenaData() const {
  return *Arenas().at(PlaceOfLast());
}

bool ArenaManager::IsFirstEntryArena(std::string_view arenaId) {
  auto* arena = Find(arenaId);
  // Asking changes the answer: the first call marks the arena as fought, and later ones return
  // false. An unknown id is false, too.
  return arena && !std::exchange(arena->hasFight, true);
}

void ArenaManager::AddNowPlayArenaGameCount() {
  auto* arena = Find(PlayedArena::NowPlayEdArenaID);
  // Without a known arena being played there is nothing to count or save.
  if (!arena) return;
  ++arena->gameCountArena;
  Save();
}

int ArenaManager::GetNowPlayArenaGameCount() const {
  const auto* arena = Find(PlayedArena::NowPlayEdArenaID);
  return arena ? arena->gameCountArena : 0;
}

void ArenaManager::RecordWonTrophyCount(int count, bool isCheat) {
  int& won = DataManager::newUserData->playerArenaData->WonTrophyCount;
  // Added as BigInt, so that the sum cannot overflow an int before it is narrowed.
  won = (engine::BigInt(won) + count).ToInt();
  Save();
}

bool ArenaManager::GetArenaIsUnLock(std::string_view arenaId) const {
  return RecordOf(arenaId).isUnLock;
}

bool ArenaManager::GetArenaIsGetCompleteReward(std::string_view arenaId) const {
  return RecordOf(arenaId).isGetCompleteReward;
}

void ArenaManager::UnLockArena(const std::string& arenaId) {
  // An unknown id throws here, before anything is saved or announced. Whether the arena was open
  // already is not asked, so every call sends the events and the reports.
  RecordOf(arenaId).isUnLock = true;
  Save();
  EventManager::Instance().TriggerEvent(Events::HasArenaUnLock, arenaId);
  EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
  SDKModule::BFSDKManager& publisher = SDKModule::BFSDKManager::Instance();
  publisher.AddZELCurrentArenaIndexSessionContextParameter();
  publisher.AddZELMaxArenaIndexSessionContextParameter();
  SDKModule::ReportEventsManager::Instance().ArenaUnLockRbi();
}

bool ArenaManager::GetArenaIsCollectAllTrophy(std::string_view arenaId) const {
  return RecordOf(arenaId).trophyNum >= RowOf(arenaId).completeTrophyRequire;
}

int ArenaManager::GetArenaTrophyNumber(std::string_view arenaId) const {
  return RecordOf(arenaId).trophyNum;
}

void ArenaManager::ChangeArenaTrophy(const std::string& arenaId, int change, bool isCheat) {
  const int all = RowOf(arenaId).completeTrophyRequire;
  DataModule::UserArenaData& arena = RecordOf(arenaId);
  // A full arena is settled, and even a loss takes nothing from it. Otherwise the result is held
  // in range: of 100, 90 and +20 give 100, while 10 and -30 give 0.
  if (arena.trophyNum >= all) return;
  arena.trophyNum = std::clamp(arena.trophyNum + change, 0, all);
  Save();
  // Cheated trophies are kept and saved, but nobody is told of them.
  if (isCheat) return;
  ToolModule::Attempt("the arena's trophies", [&] {
    auto& events = EventManager::Instance();
    // Only the change that fills the arena gets here with a full count, as an arena that was full
    // before has left above.
    if (arena.trophyNum == all) events.TriggerEvent(Events::CheckStayUnLocakArena);
    events.TriggerEvent(Events::ArenaTrophyCountChange, arenaId);
  });
}

int ArenaManager::GetNoBetBetAmount(std::string_view arenaId) const {
  const auto& row = RowOf(arenaId);
  // Half of the win, rounded down: 25 coins show a stake of 12. A row without such coins shows its
  // diamond requirement.
  return row.victoryGoldNoBet >= 1 ? row.victoryGoldNoBet / 2 : row.playDiamondRequire();
}

int ArenaManager::GetNoBetVictoryGold(std::string_view arenaId) const {
  const auto& row = RowOf(arenaId);
  const int gold = row.victoryGoldNoBet >= 1 ? row.victoryGoldNoBet : 2 * row.playDiamondRequire();
  // A limit below 1 means that the win is not capped. With a win of 100, a limit of 300 and 250
  // earned today, 50 are paid.
  return row.dailyGoldLimitNoBet < 1 ? gold : std::min(gold, LeftToday(row.dailyGoldLimitNoBet));
}

// A row without a limit is counted from ten times its diamond requirement: a requirement of 20
// with 50 earned today gives "150".
std::string ArenaManager::GetDailyNoBetGoldString(std::string_view arenaId) const {
  const auto& row = RowOf(arenaId);
  return std::to_string(
      LeftToday(row.dailyGoldLimitNoBet >= 1 ? row.dailyGoldLimitNoBet : 10 * row.playDiamondRequire()));
}

void ArenaManager::ApplyNoBetVictoryGold(int amount) {
  // Only counts the coins towards the day and does not hand them out. The amount is taken as it
  // is; the cap has been applied in GetNoBetVictoryGold.
  DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned += amount;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

}  // namespace GameModule

/*
 * Owns the player's records and the config tables, and keeps the game counters and the arena rank
 * up to date. LoadData waits for LoadConfig, fills newUserData, repairs it, stamps it with the
 * program's version and then sets LoadDataCompleted, which lets OnTick count play time. Battles
 * raise the counters, and trophies move DanNum. Changes are queued with CloudSaveManager instead
 * of being written here.
 */
#include "game/data/DataManager.h"

#include "engine/base/BigInt.h"
#include "engine/base/Clock.h"
#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/platform/Program.h"
#include "engine/task/Waits.h"
#include "game/battle/flow/BattleContext.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/SaveManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/publisher/BFSDKManager.h"

namespace DataModule {

using EventModule::EventManager;
using GameModule::ArenaManager;
using GameModule::GameType;
using GameModule::RankManager;
using SDKModule::CloudSaveManager;
using StrConstants::Events;
using ToolModule::TimeLine;

std::unique_ptr<DataModule::GlobalInfo> DataManager::GlobalInfo;
std::unique_ptr<NewUserData> DataManager::newUserData;

// Resets the static members for a fresh start. The flag falls first, as OnTick uses newUserData
// without a null check while it is set.
static const engine::FreshStart first([] {
  DataManager::LoadDataCompleted = false;
  DataManager::newUserData = nullptr;
  DataManager::GlobalInfo = nullptr;
});

engine::Task<> DataManager::Init() {
  EventManager::Instance().StartListening(Events::StartGame, this, &DataManager::PlayGame);
  co_return;
}

// Drops the player's records but keeps GlobalInfo, which the fresh start above releases as well.
void DataManager::OnDestroyed() {
  LoadDataCompleted = false;
  newUserData = nullptr;
}

engine::Task<> DataManager::LoadConfig() {
  auto info = std::make_unique<DataModule::GlobalInfo>();
  co_await info->InitInfo();
  // Published after InitInfo has finished, so nobody sees half-filled tables; the flag that
  // releases LoadData follows last.
  GlobalInfo = std::move(info);
  loadConfigComplete_ = true;
}

engine::Task<> DataManager::LoadData() {
  // May be called before LoadConfig is done, but waits without a time limit, so LoadConfig has to
  // run too.
  co_await engine::Until([this] { return loadConfigComplete_; });
  // If a step below throws, the flag stays false and OnTick leaves the records alone.
  LoadDataCompleted = false;
  TimeLine("KMM LoadData() ");
  newUserData = std::make_unique<NewUserData>();
  newUserData->InitData();
  engine::Log::Info("KMM LoadData()4 " + std::to_string(newUserData->playerCoreData->PlayerGameCount));
  // Comes before RecordVersionNumber, which ends by queuing the records and so covers the repairs.
  RepairCounts();
  RecordVersionNumber();
  LoadDataCompleted = true;
}

void DataManager::RepairCounts() {
  PlayerCoreData& core = *newUserData->playerCoreData;
  // More wins than games can't be, so the wins are set to 80 percent of the games: 12 wins in 7
  // games become 5, as 5.6 is cut off.
  if (core.WonGameCount > core.PlayerGameCount) {
    core.WonGameCount = engine::TruncateToInt(static_cast<float>(core.PlayerGameCount) * 0.8f);
  }
  // Catches up on a sign-in that came before the records were in use, when Login couldn't note it.
  // A flag that is already true stays true.
  core.LoginSuccessfully = core.LoginSuccessfully || CloudSaveManager::Instance().IsLoggedIn();
}

void DataManager::RecordVersionNumber() {
  const std::string version = engine::Program::Version();
  for (const NewUserData::Part& part : newUserData->allServerData) {
    // Must run before the version is overwritten, while the record still holds the one it was
    // saved with.
    part.record->ProcessingVersionUpdateData(version);
    part.record->version = version;
  }
  CloudSaveManager::Instance().SaveAllData();
}

// The type has to describe the object behind record, since the compiler can't check a void
// pointer. Missing, empty or unreadable text gives false.
bool DataManager::ReadRecord(const engine::JsonType& type, std::string_view savedAs, bool shipped, void* record) {
  const std::string key = "DataModule." + std::string(savedAs);
  auto& files = SDKModule::SaveManager::Instance();
  const std::string text = shipped ? files.TestGetData(key + ".txt") : files.GetData(key);
  return !ToolModule::StringTool::IsNullOrEmpty(text) && engine::ReadJson(type, text, record);
}

void DataManager::OnTick() {
  if (!LoadDataCompleted) return;
  // The records advance together, and BFDataConfigurator compares accounts by this time. No save
  // is queued here; the time is written with a record's next save.
  for (const NewUserData::Part& part : newUserData->allServerData) part.record->gameTime += engine::Clock::DeltaTime();
}

// --- Battles played and won

namespace {

// Guided battles and those against the main city's opponents are none of the arena's.
bool Counts(GameType gameType) {
  // The test for newUserData also protects PlayGame and GameWin, which use it right after this
  // check.
  return DataManager::newUserData && gameType != GameType::PVE && !GameModule::PlayerProgress::IsInFirstBattle() &&
         !GameModule::TrainingGroundManager::IsCurrentTrainingGame &&
         !GameModule::OldPlayerFeatureGuideManager::IsCurrentGuideGame;
}

}  // namespace

void DataManager::PlayGame(const GameModule::BattleContext& context) {
  if (!Counts(context.GameType)) return;
  PlayerCoreData& core = *newUserData->playerCoreData;
  ++core.PlayerGameCount;
  ++core.PlayerWeeklyPlayGameCount;
  ++core.PlayerDailyPlayGameCount;
  // Other battle types that pass Counts raise the three counters above but not this one.
  if (context.GameType == GameType::PVP) ArenaManager::Instance().AddNowPlayArenaGameCount();
  CloudSaveManager::Instance().SaveData<PlayerCoreData>();
}

void DataManager::GameWin(GameType gameType) {
  if (!Counts(gameType)) return;
  PlayerCoreData& core = *newUserData->playerCoreData;
  ++core.WonGameCount;
  ++core.PlayerWeeklyWonGameCount;
  ++core.PlayerDailyWonGameCount;
  // Without a current weekly clash only the win counters move.
  if (const auto clash = core.seasonData.GetCurrentWeeklyClashData()) ++clash->requirementStatusBattleNumber;
  CloudSaveManager::Instance().SaveData<PlayerCoreData>();
}

// --- The arena's rank

namespace {

engine::BigInt Trophy() {
  return GameModule::UserResourcesManager::Instance().Trophy();
}

// Trophies that a rank needs; one without a row can't be reached.
int Required(int dan) {
  const auto& rows = DataManager::GlobalInfo->danInfos;
  // Ranks count from 1 and rows from 0, so rank 2 reads row 1. Rank 0 wraps to a huge index and
  // fails the bounds check like a rank past the end.
  const std::size_t row = static_cast<std::size_t>(dan - 1);
  return row < rows.size() ? rows[row].trophyRequire : std::numeric_limits<int>::max();
}

}  // namespace

void DataManager::CheckDanChange(bool refreshRankAllInfo) {
  CheckDan();
  RankManager& ranks = RankManager::Instance();
  if (refreshRankAllInfo) ranks.UpdateRankInfo();
  // The player's own entry is refreshed whether or not the full update ran, and before the sort
  // that orders the list.
  ranks.UpdatePlayerRankInfo();
  ranks.RankInfoSort();
  CloudSaveManager::Instance().SaveData<PlayerRankData>();
}

void DataManager::CheckDan() {
  // A reference into the record, so the checks below see the rank that moveTo has set.
  int& dan = newUserData->playerArenaData->DanNum;
  const auto moveTo = [&](int next) {
    // Written before the event, so listeners read the new rank.
    dan = next;
    EventManager::Instance().TriggerEvent(Events::DanChange);
    SDKModule::BFSDKManager::Instance().AddZELDanNumSessionContextParameter();
  };
  // Climbs one rank per call. If ranks 2 and 3 need 100 and 300 trophies, a player of rank 1 with
  // 350 reaches rank 2 now and rank 3 at the next call.
  if (dan < ArenaManager::MaxDanNumber && Trophy() >= Required(dan + 1)) {
    moveTo(dan + 1);
    DanLogoJudge();
  }
  // Falls one rank per call as well: with the same needs, 90 trophies at rank 3 lead to rank 2. A
  // rank just gained has met its requirement, so it isn't taken back while the trophies stay the
  // same.
  if (dan > 1 && Trophy() < Required(dan)) moveTo(dan - 1);
}

void DataManager::DanLogoJudge() {
  constexpr int kSilver = 3;
  const int dan = newUserData->playerArenaData->DanNum;
  // Marks the rank as reached and stops if it already was, so falling and climbing again doesn't
  // repeat the report.
  if (std::exchange(newUserData->playerCoreData->ReachedDan(dan), true)) return;
  CloudSaveManager::Instance().SaveData<PlayerCoreData>();
  if (dan == kSilver) GameModule::ShopManager::Instance().AskForRedDot();
  SDKModule::ReportEventsManager::Instance().DanUpGradeRbi();
}

// Works the rank out anew from 1 instead of moving one step, and stops at the first requirement
// not met: with needs of 100 and 300, 150 trophies give rank 2. Unlike CheckDan it fires no event
// and marks no rank as reached.
void DataManager::CheckDanCount() {
  int dan = 1;
  while (dan < ArenaManager::MaxDanNumber && Trophy() >= Required(dan + 1)) ++dan;
  newUserData->playerArenaData->DanNum = dan;
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
}

}  // namespace DataModule

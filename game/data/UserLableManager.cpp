/*
 * Keeps a short history of battles, payments and visits in the player's customization record,
 * derives a set of labels from it and turns these into small shifts of difficulty. Events change
 * the stored fields first; CheckUpdateUserAllLable then rebuilds the labels and hands the record
 * over for saving. The handlers for opponents read the labels, so they notice a change only after
 * such a rebuild. Init uses the player's records without a check and therefore needs them loaded.
 */
#include "game/data/UserLableManager.h"

#include <algorithm>
#include <limits>

#include "engine/base/Log.h"
#include "game/core/abtest/Modes.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/time/TimeManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::UserLable;
using TimeModule::TimeManager;

namespace {

const SDKModule::Modes::Entry finer("DynamicDifficulty", UserLableManager::finerBands, SDKModule::Modes::Read::AtStart);

// A win is stored as 0, so counting the zeros in near20GameSituation counts the battles won.
constexpr int kWon = 0, kLost = 1;
constexpr std::size_t kResults = 20;

// Null before the records are there and while they hold no label data, so callers test it before
// they touch a field.
DataModule::UserLableData* Record() {
  const auto& records = DataManager::newUserData;
  return records ? records->playerCustomizationData->userLableData.get() : nullptr;
}

}  // namespace

engine::Task<> UserLableManager::Init() {
  auto& stored = DataManager::newUserData->playerCustomizationData->userLableData;
  if (!stored) {
    stored = std::make_shared<DataModule::UserLableData>();
    stored->IsFirstMatchToday = true;
    // With the present time as the last login, a new player is not taken for one who returns after
    // a long absence.
    stored->LastLoginTime = TimeManager::Instance().GetNetworkTime();
  }
  const auto& shop = *DataManager::newUserData->playerShopData;
  // The flags are only switched on here: one that was stored as true stays true even when the
  // shop's list is empty.
  stored->HasPaid |= !shop.allIAPRecords.empty();
  stored->HasWatchedAd |= !shop.allUserWatchAdRecords.empty();
  auto& results = stored->near20GameSituation;
  // A history of any other length is replaced by 14 wins and 6 losses, a rate of 70. That makes a
  // NormalPlayer under the plain limit of 90, but an Expert of band 1 with finer bands.
  if (results.size() != kResults) results = {0, 0, 1, 0, 1, 0, 1, 0, 1, 0, 1, 0, 1, 0, 0, 0, 0, 0, 0, 0};
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::HasArenaUnLock, this,
                                                       &UserLableManager::CheckUpdateUserAllLable);
  TimeManager::Instance().RegisterOnTimeToZero(this, &UserLableManager::DayBegins);
  // Must run before the last login time is renewed below; otherwise the gap since the last visit
  // would be about zero and no absence would be noticed.
  RefreshUserInactiveUserLable();
  // Also for the next start, should this run be cut off.
  RefreshUserLableLastLoginTimeData();
  CheckUpdateUserAllLable();
  co_return;
}

void UserLableManager::CheckUpdateUserAllLable() {
  DataModule::UserLableData* record = Record();
  if (!record) return;
  const auto& player = *DataManager::newUserData;
  // The divisor is the fixed length of the history, so one battle more or less won moves the rate
  // by 5 points: 13 wins give 65.
  record->RecentWinRate =
      static_cast<float>(std::ranges::count(record->near20GameSituation, kWon)) * 100 / static_cast<float>(kResults);
  RefreshBands(*record);

  constexpr int kStreak = 5, kArenasOfOffers = 4;
  constexpr float kRookie = 50;
  // With finer bands Expert begins at 70, where the NormalPlayer row of RefreshBands ends. The two
  // limits have to move together, or the label and its band would disagree.
  const float kExpert = finerBands ? 70 : 90;
  const float rate = record->RecentWinRate;
  // The three labels about money exclude each other, and having paid outweighs having watched.
  // None of them is given unless the count of unlocked arenas is exactly this number.
  const bool isOffered = std::ranges::count_if(player.playerArenaData->userArenaDataList,
                                               [](const auto& arena) { return arena->isUnLock; }) == kArenasOfOffers;
  const std::pair<UserLable, bool> labels[] = {
      {UserLable::Rookie, rate < kRookie},
      {UserLable::NormalPlayer, rate >= kRookie && rate < kExpert},
      {UserLable::Expert, rate >= kExpert},
      {UserLable::WinningStreak, record->CurrentWinStreak >= kStreak},
      {UserLable::LosingStreak, record->CurrentLoseStreak >= kStreak},
      {UserLable::PaidUser, isOffered && record->HasPaid},
      {UserLable::AdUser, isOffered && !record->HasPaid && record->HasWatchedAd},
      {UserLable::NoMoney, isOffered && !record->HasPaid && !record->HasWatchedAd},
      {UserLable::JustPaidUser, record->JustNowPaid},
      {UserLable::InactiveUser, record->InactiveUserGameBuff > 0},
      {UserLable::FirstMatchUser, record->IsFirstMatchToday}};
  // Built anew from nothing, so a label whose condition no longer holds disappears by itself.
  userAllLableType.clear();
  for (const auto& [label, holds] : labels) {
    if (holds) userAllLableType.insert(label);
  }
  record->UserAllLables.assign(userAllLableType.begin(), userAllLableType.end());
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
}

void UserLableManager::DayBegins() {
  if (DataModule::UserLableData* record = Record()) record->IsFirstMatchToday = true;
  CheckUpdateUserAllLable();
}

void UserLableManager::RefreshUserLableLastLoginTimeData() {
  DataModule::UserLableData* record = Record();
  if (!record) return;
  // Also in place of a time that lies ahead, from when the clock was wrong.
  record->LastLoginTime = TimeManager::Instance().GetNetworkTime();
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCustomizationData>();
}

void UserLableManager::RefreshUserInactiveUserLable() {
  constexpr int kBattles = 2;
  DataModule::UserLableData* record = Record();
  const engine::DateTime now = TimeManager::Instance().GetNetworkTime();
  // Exactly one day is not enough, while a day and a half is. A last login that lies ahead of now
  // gives a negative gap and changes nothing.
  if (!record || (now - record->LastLoginTime).TotalDays() <= 1) return;
  // Renewed together with the buff, so a second call for the same absence returns early and does
  // not fill up the battles again.
  record->LastLoginTime = now;
  record->InactiveUserGameBuff = kBattles;
  CheckUpdateUserAllLable();
}

void UserLableManager::RecordBattle(bool isVictory) {
  DataModule::UserLableData* record = Record();
  if (!record) return;
  record->IsFirstMatchToday = false;
  auto& results = record->near20GameSituation;
  // The oldest result leaves at the front as the new one joins at the back, which keeps the length
  // at the 20 that Init and the rate count on.
  if (!results.empty()) results.erase(results.begin());
  results.push_back(isVictory ? kWon : kLost);
  record->InactiveUserGameBuff = std::max(record->InactiveUserGameBuff - 1, 0);
  // JustNowPaid follows from this counter. A purchase sets it to 5, the label holds during the
  // next five battles, and the fifth one brings the counter to 0 and ends it. A further purchase
  // before that starts again from 5 and does not add up.
  record->JustNowPaidGameBuff = std::max(record->JustNowPaidGameBuff - 1, 0);
  record->JustNowPaid = record->JustNowPaidGameBuff > 0;
  record->CurrentWinStreak = isVictory ? record->CurrentWinStreak + 1 : 0;
  record->CurrentLoseStreak = isVictory ? 0 : record->CurrentLoseStreak + 1;
  CheckUpdateUserAllLable();
}

void UserLableManager::RefreshUserLableJustNowPaidData() {
  constexpr int kBattles = 5;
  DataModule::UserLableData* record = Record();
  if (!record) return;
  record->JustNowPaid = true;
  record->JustNowPaidGameBuff = kBattles;
  CheckUpdateUserAllLable();
}

// Acts on the step from false to true alone, so a second purchase or video neither rebuilds the
// labels nor calls onPaidOrWatched again. The labels are rebuilt before the call, so whoever is
// called already finds the new ones.
void UserLableManager::BecomesOne(bool DataModule::UserLableData::*kind, bool does) {
  DataModule::UserLableData* record = Record();
  if (!record || record->*kind || !does) return;
  record->*kind = true;
  CheckUpdateUserAllLable();
  if (onPaidOrWatched) onPaidOrWatched();
}
void UserLableManager::RefreshUserLableHasPaidData() {
  BecomesOne(&DataModule::UserLableData::HasPaid, !DataManager::newUserData->playerShopData->allIAPRecords.empty());
}
void UserLableManager::RefreshUserLableHasWatchedAdData() {
  BecomesOne(&DataModule::UserLableData::HasWatchedAd,
             !DataManager::newUserData->playerShopData->allUserWatchAdRecords.empty());
}

void UserLableManager::ShowUserLableDebug() const {
  if (!UserLableIsOpen()) return engine::Log::Info("A测试，无打印标签");
  std::string labels;
  for (const UserLable label : userAllLableType) labels += std::string(engine::EnumName(label)) + "_";
  if (!labels.empty()) engine::Log::Info("<color=#FFFF00>当前玩家有的标签" + labels + "</color>");
}

// --- How strong opponents are

void UserLableManager::RefreshBands(DataModule::UserLableData& record) {
  // Cleared first, so the dictionary holds the band of one label at the most, and none at all
  // without finer bands.
  record.UserCategoryLevelDict.clear();
  if (!finerBands) return;
  constexpr struct {
    float below;
    UserLable label;
    int band;
  } kBands[] = {{20, UserLable::Rookie, 1},       {30, UserLable::Rookie, 2},
                {40, UserLable::Rookie, 3},       {50, UserLable::Rookie, 4},
                {70, UserLable::NormalPlayer, 0}, {75, UserLable::Expert, 1},
                {80, UserLable::Expert, 2},       {85, UserLable::Expert, 3},
                {90, UserLable::Expert, 4},       {std::numeric_limits<float>::max(), UserLable::Expert, 5}};
  // The first limit above the rate decides: 35 gives Rookie 3, 65 gives NormalPlayer 0 and 75
  // gives Expert 2, since a rate equal to a limit belongs to the next row. The last limit lies
  // above any rate, so the search ends on a row.
  const auto* band = std::ranges::find_if(kBands, [&](const auto& each) { return record.RecentWinRate < each.below; });
  record.UserCategoryLevelDict.Set(band->label, band->band);
}

int UserLableManager::DifficultyShift() const {
  const bool isRookie = Has(UserLable::Rookie), isExpert = Has(UserLable::Expert) && !Has(UserLable::NormalPlayer);
  if (!isRookie && !isExpert) return 0;
  if (!finerBands) return isRookie ? -1 : 1;
  const auto& arenas = DataManager::newUserData->playerArenaData->userArenaDataList;
  const DataModule::UserLableData* record = Record();
  const int* band =
      record ? record->UserCategoryLevelDict.Find(isRookie ? UserLable::Rookie : UserLable::Expert) : nullptr;
  // Finer shifts begin with the second unlocked arena; until then the opponent's strength stays as
  // it is. The same goes for a label without a stored band.
  if (!band || std::ranges::count_if(arenas, [](const auto& arena) { return arena->isUnLock; }) < 2) return 0;
  constexpr int kBandsOfRookies = 5;
  // Rookie bands 1 to 4 become -4 to -1, so the lowest rates get the weakest opponents: a rate of
  // 15 is band 1 and gives -4, one of 45 is band 4 and gives -1. Expert bands 1 to 5 are added as
  // they are.
  return isRookie ? *band - kBandsOfRookies : *band;
}

int UserLableManager::EnmeyDifficultyLevelHandle(int difficultyLevel) const {
  difficultyLevel += DifficultyShift();
  if (Has(UserLable::FirstMatchUser)) --difficultyLevel;
  const auto& levels = DataManager::GlobalInfo->enemyDifficultLevelInfoList;
  // Limited only after both changes: level 3 with a shift of -4 and the first match of the day
  // comes to -2 and is raised to 1. The inner max keeps the upper bound from falling below 1 when
  // the list is empty, as std::clamp requires.
  return std::clamp(difficultyLevel, 1, std::max(1, static_cast<int>(levels.size())));
}

float UserLableManager::EnmeyOpenHexOffsetHandle(float enemyOpenHexOffset) const {
  constexpr float kSeconds = 5;
  for (const UserLable label : {UserLable::JustPaidUser, UserLable::InactiveUser, UserLable::FirstMatchUser}) {
    // The labels add up: a returning player in the first match of the day gets 10 seconds more,
    // and one who has also just paid gets 15.
    if (Has(label)) enemyOpenHexOffset += kSeconds;
  }
  return enemyOpenHexOffset;
}

int UserLableManager::EnemyOpenLendaryCardOddHandle(bool UserLableEnemyReset) const {
  constexpr int kWeight = 50;
  // The label behind IsEnemyFavoured needs five wins in a row, and RecordBattle removes it with
  // the first loss.
  if (UserLableEnemyReset || !IsEnemyFavoured()) return 0;
  ToolModule::DebugExtend::Log("<color=#FFFF00>五连胜玩家  敌人金卡概率加50</color>");
  return kWeight;
}

}  // namespace GameModule

/*
 * Keeps the calendar of seasons and weekly clashes and starts the player's records as they begin.
 * The dates count from one first day; the lists of configs grow from it, and a refresh picks the
 * place of the present season and clash in them. Init does this once and TimeToZero again with
 * each new day, always the season before the clash. The questions in between combine the picked
 * config with the network time of the moment, so their answers move on between refreshes. A new
 * season also puts the pass of the old one aside and resets it.
 */
#include "game/meta/progression/SeasonManager.h"

#include <limits>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::SeasonConfig;
using DataModule::SeasonStatus;
using DataModule::WeeklyClashConfig;
using DataModule::WeeklyClashStatus;
using engine::DateTime;
using engine::TimeSpan;
using StrConstants::Events;
using ToolModule::StringTool::GetLocalization;

namespace {

// Needs loaded player data, as neither pointer is checked. Changes go straight into the record but
// still have to be saved with SaveData.
DataModule::SeasonData& Record() {
  return DataManager::newUserData->playerCoreData->seasonData;
}

DateTime Now() {
  return TimeModule::TimeManager::Instance().GetNetworkTime();
}

// The indexes, and with them the length of both lists, count from this date.
DateTime FirstDay() {
  return SDKModule::ABTestManager::Instance().seasonConfigZandor().GetSeason1StartTime();
}

int Periods(DateTime from, DateTime now, int days) {
  // Division cuts toward zero. With 7 days, day 6 gives 1 and day 7 gives 2; before the start, day
  // -6 still gives 1 and day -7 gives 0.
  return (now - from).DayPart() / days + 1;
}

// The place of the last one that lasts at this time, from 1 on; 0 without one.
template <class Config>
int PlaceOf(const std::vector<Config>& configs, DateTime time) {
  // Goes from the back, so the later one wins where two overlap. The index is unsigned: it stops
  // at 1 and reads i - 1, as it could not fall below 0.
  for (std::size_t i = configs.size(); i > 0; --i) {
    if (configs[i - 1].Contains(time)) return static_cast<int>(i);
  }
  return 0;
}

template <class Config>
const Config* At(const std::vector<Config>& configs, int place) {
  // A place below 1 is ruled out before the cast, which would turn it into a huge index. The
  // pointer leads into the vector and is good only until the list grows.
  return place < 1 || place > static_cast<int>(configs.size()) ? nullptr
                                                               : &configs[static_cast<std::size_t>(place - 1)];
}

// Both enumerations have the same steps.
template <class Status>
std::string NameOf(Status status) {
  // The status's number is the index here, so a further step in the enumerations needs a key at
  // its place. The first one has no name and returns before the lookup.
  constexpr const char* kKeys[] = {"", "Season_Preparing", "Season_InProgress", "Season_Calculating"};
  return status == Status() ? std::string() : GetLocalization(kKeys[static_cast<int>(status)]);
}

// Differs from the zero that Until gives for a time gone by, so callers can tell "no clash" from
// "already begun".
constexpr TimeSpan kNever{std::numeric_limits<std::int64_t>::min()};

TimeSpan Until(DateTime time) {
  return std::max(time - Now(), TimeSpan());
}

template <class Config>
TimeSpan Remaining(const Config* config) {
  return config ? Until(config->GetEndTime()) : TimeSpan();
}

template <class Config>
DateTime StartOf(const Config* config) {
  return config ? config->GetStartTime() : DateTime();
}

template <class Config>
DateTime EndOf(const Config* config) {
  return config ? config->GetEndTime() : DateTime::Max();
}

DateTime RewardEndOf(const SeasonConfig* season) {
  return season ? season->GetRewardEndTime() : DateTime::Max();
}

const SeasonConfig* ConfigOf(const std::shared_ptr<DataModule::SingleSeasonData>& season) {
  return season ? season->GetConfig() : nullptr;
}

}  // namespace

// --- Course

engine::Task<> SeasonManager::Init() {
  // The season has to come first: InitializeNewWeeklyClashData does nothing while no season is
  // picked.
  RefreshCurrentSeason();
  RefreshCurrentWeeklyClash();
  TimeModule::TimeManager::Instance().RegisterOnTimeToZero(this, &SeasonManager::TimeToZero);
  // Not awaited, so a slow game server doesn't hold up the start.
  ShareScores().Forget();
  OfferSettlements();
  hadInit = true;
  co_return;
}

void SeasonManager::TimeToZero() {
  // Both are picked anew before the events go out, so that listeners who ask find the new day's
  // season and clash.
  RefreshCurrentSeason();
  RefreshCurrentWeeklyClash();
  auto& events = EventModule::EventManager::Instance();
  events.TriggerEvent(Events::RefreshMainPanelWeeklyClashBtn);
  events.TriggerEvent(Events::UpdateSeasonPassEntranceBtnActive);
  UpdateWeeklyClashPanel();
}

int SeasonManager::CalculateCurrentWeeklyIndex(DateTime season1Start, DateTime now) {
  return Periods(season1Start, now, 7);
}

int SeasonManager::CalculateCurrentSeasonIndex(DateTime season1Start, DateTime now) {
  return Periods(season1Start, now, 28);
}

int SeasonManager::CalculateTotalWeeksSinceEpoch(DateTime date) {
  return CalculateCurrentWeeklyIndex(FirstDay(), date.Date());
}

int SeasonManager::CalculateCurrentSeason(DateTime date) {
  // Four weeks make a season: weeks 1 to 4 give 1, week 5 gives (5 - 1) / 4 + 1 = 2.
  return (CalculateTotalWeeksSinceEpoch(date) - 1) / 4 + 1;
}

int SeasonManager::CalculateCurrentWeeklyTournament(DateTime date) {
  constexpr int kMonday = 1, kTuesday = 2;
  const int day = date.Weekday();
  // On Monday and Tuesday no clash has begun yet. A Wednesday in the third week gives 3.
  return day == kMonday || day == kTuesday ? 0 : CalculateTotalWeeksSinceEpoch(date);
}

const SeasonConfig& SeasonManager::GetOrCreateSeasonConfig(int seasonIndex) {
  if (seasonIndex < 1) throw engine::ArgumentError("seasons are counted from 1");
  // Continues the same unbroken list as ListConfigs, where season n sits at n - 1. The reference
  // returned is good only until the list grows again.
  while (static_cast<int>(seasonConfigs.size()) < seasonIndex) {
    seasonConfigs.emplace_back(static_cast<int>(seasonConfigs.size()) + 1);
  }
  return seasonConfigs[static_cast<std::size_t>(seasonIndex - 1)];
}

// Up to the next season, and four clashes ahead. Those that are there keep their dates.
void SeasonManager::ListConfigs() {
  const DateTime first = FirstDay(), now = Now();
  const auto grow = [](auto& configs, int last) {
    for (int index = static_cast<int>(configs.size()) + 1; index <= last; ++index) configs.emplace_back(index);
  };
  // On day 30, for example, the season is 30 / 28 + 1 = 2 and the list reaches 3; the week is 30 /
  // 7 + 1 = 5 and the clashes reach 9.
  grow(seasonConfigs, CalculateCurrentSeasonIndex(first, now) + 1);
  grow(weeklyClashConfigs, CalculateCurrentWeeklyIndex(first, now) + 4);
}

void SeasonManager::RefreshCurrentSeason() {
  // Has to come before the config is fetched below, since growing the list may move its elements
  // and leave the pointer dangling.
  ListConfigs();
  _currentSeason = PlaceOf(seasonConfigs, Now());
  const SeasonConfig* season = GetCurrentSeasonConfig();
  const auto known = Record().GetCurrentSeasonData();
  // Only another id starts a record. Refreshing again within the same season leaves the player's
  // progress alone.
  if (season && (!known || known->seasonId != season->id)) InitializeNewSeasonData(season->id);
}

void SeasonManager::RefreshCurrentWeeklyClash() {
  ListConfigs();
  _currentWeeklyClash = PlaceOf(weeklyClashConfigs, Now());
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  const auto known = Record().GetCurrentWeeklyClashData();
  if (clash && (!known || known->id != clash->id)) InitializeNewWeeklyClashData(clash->id);
  // Fetched again, as the line above may have begun a new record. Between two clashes this is
  // still the last one's, and it is told that no clash is on.
  if (const auto present = Record().GetCurrentWeeklyClashData())
    present->ChangeWeeklyClashStatus(GetWeeklyClashStatus());
  CheckWeeklyClashRedDot();
}

// The pass begins anew with each season: its levels, what was claimed of them, and what was bought. A season that comes
// again, because the clock was wrong for a while, has its own again.
void SeasonManager::InitializeNewSeasonData(const std::string& id) {
  constexpr const char* kSeason = "SeasonFundSeasonId";
  auto& saves = SDKModule::CloudSaveManager::Instance();
  const auto pass = DataManager::newUserData->playerShopData->fundData.Get(DataModule::FundType::SeasonPass);
  // A pass that already carries this id is left as it is, so its progress survives a second call.
  if (pass && pass->GetExtraData<std::string>(kSeason) != id) {
    if (const auto left = Record().GetSeasonDataById(pass->GetExtraData<std::string>(kSeason))) {
      auto kept = std::make_shared<DataModule::FundData>();
      // The copy goes by way of JSON so that it shares nothing with the live pass, which is
      // cleared below. It has to be made before that, and it is kept only if it could be read
      // back.
      if (engine::ReadJson(engine::WriteJson(*pass), *kept)) left->pass = std::move(kept);
    }
    pass->SetExtraData(kSeason, id);
    const auto& levels = DataManager::GlobalInfo->globalFundInfos_SeasonPass;
    // The pass starts at the row of level 1, with the activity that this level needs; both are 0
    // if there is no such row.
    const auto first = std::ranges::find(levels, 1, &DataModule::GlobalFundInfo::level);
    pass->currentLevel = first == levels.end() ? 0 : first->level;
    pass->currentActivity = first == levels.end() ? 0 : first->need;
    const auto known = Record().GetSeasonDataById(id);
    for (const auto& track : pass->fundItem) {
      track->hadClaimLevel.clear();
      // The free track is open to everyone. The others stay bought only if this season's own
      // record says so, which matters when a season comes again.
      track->hadBuy = track->key == DataModule::FundItem::kFree || (known && known->hadBuyPass);
    }
    // Comes after the reset, so that a returning season's kept progress replaces the fresh values.
    // The exchange empties the record's slot, so the kept pass is taken over only once.
    if (known && known->pass) pass->TakeOver(std::move(*std::exchange(known->pass, nullptr)));
    saves.SaveData<DataModule::PlayerShopData>();
  }
  Record().AddNewSingleSeasonData(id);
  Record().currentSeasonId = id;
  saves.SaveData<DataModule::PlayerCoreData>();
  engine::Log::Info("新赛季初始化完成: " + id);
}

void SeasonManager::InitializeNewWeeklyClashData(const std::string& id) {
  // Nothing is recorded without a season. The record's id then still differs from the clash's, so
  // a later refresh tries again.
  if (!GetCurrentSeasonConfig()) return;
  Record().AddNewSingleWeeklyClashData(id, WeeklyClashMaxBattleNumber());
  Record().currentWeeklyClashId = id;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  engine::Log::Info("新周赛初始化完成: " + id);
}

// --- Questions

const SeasonConfig* SeasonManager::GetCurrentSeasonConfig() const {
  return At(seasonConfigs, _currentSeason);
}

const WeeklyClashConfig* SeasonManager::GetCurrentWeeklyClash() const {
  return At(weeklyClashConfigs, _currentWeeklyClash);
}

SeasonStatus SeasonManager::GetCurrentSeasonStatus() const {
  const SeasonConfig* season = GetCurrentSeasonConfig();
  // The season is the one picked at the last refresh, but its status is asked for this very moment
  // and can change during the day.
  return season ? season->GetStatus(Now()) : SeasonStatus::NoSeason;
}

WeeklyClashStatus SeasonManager::GetWeeklyClashStatus() const {
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  return clash ? clash->GetStatus(Now()) : WeeklyClashStatus::NoClash;
}

std::string SeasonManager::GetSeasonStatusName() const {
  return NameOf(GetCurrentSeasonStatus());
}

std::string SeasonManager::GetWeeklyClashStatusName() const {
  return NameOf(GetWeeklyClashStatus());
}

TimeSpan SeasonManager::GetCurrentSeasonRemainingTime() const {
  return Remaining(GetCurrentSeasonConfig());
}

TimeSpan SeasonManager::GetCurrentWeeklyClashRemainingTime() const {
  return Remaining(GetCurrentWeeklyClash());
}

TimeSpan SeasonManager::GetCurrentSeasonPhaseRemainingTime() const {
  const SeasonConfig* season = GetCurrentSeasonConfig();
  return season ? season->GetPhaseRemainingTime(Now()) : TimeSpan();
}

TimeSpan SeasonManager::GetCurrentWeeklyClashPhaseRemainingTime() const {
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  return clash ? clash->GetPhaseRemainingTime(Now()) : TimeSpan();
}

TimeSpan SeasonManager::GetTimeUntilBattleStart() const {
  // The clash picked may have ended since the refresh; then the answer is kNever and not zero.
  return IsWeeklyClashActive() ? Until(GetCurrentWeeklyClashBattleStartTime()) : kNever;
}

TimeSpan SeasonManager::GetTimeUntilBattleEnd() const {
  return IsWeeklyClashActive() ? Until(GetCurrentWeeklyClashBattleEndTime()) : kNever;
}

DateTime SeasonManager::GetCurrentSeasonStartTime() const {
  return StartOf(GetCurrentSeasonConfig());
}
DateTime SeasonManager::GetCurrentSeasonEndTime() const {
  return EndOf(GetCurrentSeasonConfig());
}
DateTime SeasonManager::GetCurrentSeasonClaimRewardEndTime() const {
  return RewardEndOf(GetCurrentSeasonConfig());
}
DateTime SeasonManager::GetCurrentWeeklyClashStartTime() const {
  return StartOf(GetCurrentWeeklyClash());
}
DateTime SeasonManager::GetCurrentWeeklyClashEndTime() const {
  return EndOf(GetCurrentWeeklyClash());
}
DateTime SeasonManager::GetCurrentWeeklyClashBattleStartTime() const {
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  return clash ? clash->GetBattleStartTime() : DateTime();
}
DateTime SeasonManager::GetCurrentWeeklyClashBattleEndTime() const {
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  return clash ? clash->GetBattleEndTime() : DateTime::Max();
}
DateTime SeasonManager::GetCurrentWeeklyClashSeasonStartTime() const {
  // Goes by the season in the player's record and not by the calendar's present one, which may
  // already be the next.
  return StartOf(ConfigOf(GetCurrentWeeklyClashSeasonData()));
}
DateTime SeasonManager::GetCurrentWeeklyClashSeasonEndTime() const {
  return EndOf(ConfigOf(GetCurrentWeeklyClashSeasonData()));
}
DateTime SeasonManager::GetCurrentWeeklyClashSeasonClaimRewardEndTime() const {
  return RewardEndOf(ConfigOf(GetCurrentWeeklyClashSeasonData()));
}

bool SeasonManager::IsSeasonActive() const {
  const SeasonConfig* season = GetCurrentSeasonConfig();
  // The time is checked again because a season that ended after the last refresh is still the one
  // picked.
  return season && season->Contains(Now());
}

bool SeasonManager::IsInWeeklyClashBattleTime() const {
  // The clash has to be asked for first: without one, the start is the first date there is and the
  // end the last, and any time would lie between them. Both ends belong to the battle time.
  return GetCurrentWeeklyClash() && Now() >= GetCurrentWeeklyClashBattleStartTime() &&
         Now() <= GetCurrentWeeklyClashBattleEndTime();
}

bool SeasonManager::IsWeeklyClashActive() const {
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  return clash && clash->Contains(Now());
}

int SeasonManager::GetWeeklyClashIndexInSeason() const {
  const WeeklyClashConfig* clash = GetCurrentWeeklyClash();
  return clash ? clash->weeklyClashIndexInSeason : 0;
}

// --- Looks

int SeasonManager::GetCurrentSeasonNumber() {
  // What a new player sees.
  constexpr int kFirst = 9;
  // A season that has just begun is known before it is saved.
  const auto& player = DataManager::newUserData;
  // Checks the data before it calls Record, which would fail without it. The locally saved data is
  // read only if this gives no id.
  std::string id = player && player->playerCoreData ? Record().currentSeasonId : "";
  if (id.empty()) {
    if (const auto saved = DataManager::GetDataForceLocal<DataModule::PlayerCoreData>()) {
      id = saved->seasonData.currentSeasonId;
    }
  }
  // Takes the digits at the end: in "Season12" the last other character is at 5, so they start at
  // 6 and give 12. With digits alone, npos + 1 wraps to 0 and the whole id is read. An empty id,
  // or one that ends in no digit, gives kFirst.
  const std::size_t digits = id.find_last_not_of("0123456789") + 1;
  return digits < id.size() ? ToolModule::StringTool::ToInt(std::string_view(id).substr(digits)) : kFirst;
}

std::string SeasonManager::GetSeasonBannerId(int season) {
  if (!UseSeasonContentChanges) return {};
  if (season < 1) season = CalculateCurrentSeasonIndex(FirstDay(), Now());
  // Season 9 gives "6109". The leading 6 is also what leads TryFindAssetsInfo to the banner table.
  const std::string id = "6" + std::to_string(season + 100);
  return DataManager::GlobalInfo->GlobalBannerInfos.Find(id) ? id : std::string();
}

std::string SeasonManager::GetWeeklyClashPanelPath() {
  using StrConstants::PanelPaths;
  return StrConstants::PathInArt(PanelPaths::WeeklyClashPanel, PanelPaths::NewWeeklyClashPanel);
}

void SeasonManager::UpdateWeeklyClashPanel() {
  using UIFramework::UIManager;
  const std::string panel = GetWeeklyClashPanelPath();
  // Showing it again is what refreshes it. Without the check, the change of day would open the
  // panel for a player who is elsewhere.
  if (UIManager::IsShowing(panel)) UIManager::Instance().ShowPanel(panel).Forget();
}

}  // namespace GameModule

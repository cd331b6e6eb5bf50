/*
 * Keeps the levels of the funds and passes, adds activity to the player's records, and gives out
 * level rewards. Init reads the tables into levelDataDict, and activity that arrived earlier is
 * held in a cache until then. AddActivity and ClaimFundRewards both change the shop record, save
 * it, and then bring badges, listeners and an open panel up to date. The record itself belongs to
 * the player's data; this class holds only the levels, the list of tabs and the fund on show. That
 * last one also decides how a claimed reward is presented.
 */
#include "game/meta/shop/FundManager.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/FundIAPInfo.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::FundType;
using EventModule::EventManager;
using Pipwork::BadgeName;
using StrConstants::Events;
using StrConstants::FeatureId;
using StrConstants::PanelPaths;
using StrConstants::ResourcesId;

namespace {

// ReadLevels and UpdateAllRedDot go through this list, so a type that is missing here gets no
// levels and no badge at the start.
constexpr FundType kAll[] = {FundType::AbilityFund, FundType::SummonFund, FundType::CardFund, FundType::MainCityPass,
                             FundType::SeasonPass};

const DataModule::RowList<DataModule::GlobalFundInfo>& LevelsOf(FundType type) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  switch (type) {
    case FundType::AbilityFund:
      return tables.globalFundInfos_AbilityFund;
    case FundType::SummonFund:
      return tables.globalFundInfos_SummonFund;
    case FundType::CardFund:
      return tables.globalFundInfos_CardFund;
    case FundType::MainCityPass:
      return tables.globalFundInfos_MainCityPass;
    case FundType::SeasonPass:
      return tables.globalFundInfos_SeasonPass;
  }
  // Reached by a type without a case above. ReadLevels asks for the whole of kAll, so such a type
  // in that list would stop Init.
  throw engine::ArgumentError("there is no such fund");
}

bool IsOpen(std::string_view feature) {
  return FeatureUnlockManager::Instance().IsUnlock(feature, false);
}

// Whoever fails to hear it keeps nobody from his reward.
void Tell(std::string_view event, const engine::EventArgument& argument) {
  ToolModule::Attempt(event, [&] { EventManager::Instance().TriggerEvent(event, argument); });
}

}  // namespace

RewardConfig FundManager::FundLevelData::GetReward(std::string_view track) const {
  using Banner = StrConstants::FundExtraDataId;
  std::string text;
  const std::string reward = allReward.Get(track);
  for (const std::string_view entry : engine::Split(reward, ';')) {
    // The whole entry is replaced, including any amount after the placeholder. With a season
    // banner X it becomes "X:1"; without one, the default id and its default value take its place.
    if (entry.starts_with(Banner::SeasonBattleBannerPlaceholder)) {
      const std::string banner = SeasonManager::GetSeasonBannerId();
      text += banner.empty() ? std::string(Banner::SeasonBattleBannerDefaultId) + ":" +
                                   std::string(Banner::SeasonBattleBannerDefaultValue)
                             : banner + ":1";
    } else {
      text += entry;
    }
    text += ';';
  }
  return {text, CurrencyTransactionSceneType::fund};
}

engine::Task<> FundManager::Init() {
  // The levels come first, because AddActivity needs them to find the level that the cached
  // activity reaches.
  ReadLevels();
  hadInit = true;
  // hadInit has to be true by now, or AddActivity would put the amounts back into the cache. The
  // exchange empties the member and the loop walks the old content. Early calls of 3 and 4 for one
  // type arrive here as a single 7.
  for (const auto& [type, value] : std::exchange(addActivityCache, {})) AddActivity(type, value);
  GameManager::Instance().RegisterOnGameManagerInitComplete(this, &FundManager::GameStarted);
  EventManager& events = EventManager::Instance();
  events.StartListening(StrConstants::UIEvents::OnNewMainCityItemCityPassClicked, this,
                        [this] { ShowPassPanel151(FundType::MainCityPass, StrConstants::IAPPlacement::Territory); });
  for (const std::string_view opened : {std::string_view(FeatureId::Fief), std::string_view(FeatureId::Season),
                                        // With a new season the pass begins anew.
                                        std::string_view(Events::UpdateSeasonPassEntranceBtnActive),
                                        std::string_view(Events::TrainingGroundComplete)}) {
    events.StartListening(opened, this, &FundManager::UpdateAllRedDot);
  }
  // A refilled record may hold other activity and claims, so the badges are counted anew.
  DataManager::Instance().onRecordRefilled.Add(this, &FundManager::UpdateAllRedDot);
  co_return;
}

void FundManager::ReadLevels() {
  for (const FundType type : kAll) {
    Levels& levels = levelDataDict[type];
    const DataModule::FundIAPInfo* tracks = GetFundIAPInfo(type);
    for (const auto& row : LevelsOf(type)) {
      FundLevelData level{row.level, row.need, {}};
      const auto add = [&](const std::string& track, const std::string& reward) {
        // A track without a reward gets no entry. If two tracks share a key, the first reward that
        // isn't empty stays.
        if (!reward.empty()) level.allReward.TryAdd(track, reward);
      };
      // Without a row of track keys the levels are still added, so activity and levels count, but
      // they bring no rewards.
      if (tracks) {
        add(tracks->reward1IAPID, row.reward1());
        add(tracks->reward2IAPID, row.reward2());
        add(tracks->reward3IAPID, row.reward3());
      }
      // The first row of a level number wins. Levels have to run in rising Need: AddActivity keeps
      // the last one that fits, and GetCanClaimCount stops at the first one out of reach.
      levels.TryAdd(row.level, std::move(level));
    }
  }
}

// Nobody begins the season's pass below its first level.
void FundManager::GameStarted() {
  const Levels& levels = GetLevels(FundType::SeasonPass);
  if (GetFundLevel(FundType::SeasonPass) < 1 && !levels.empty()) {
    // Adds what is missing to the first level: with a need of 10 and an activity of 4 it adds 6.
    // If the need is 0 and so is the activity, the difference is 0, which AddActivity ignores; the
    // minimum of 1 makes it look for the level all the same.
    AddActivity(FundType::SeasonPass, std::max(1, levels.begin()->second.Need - GetActivity(FundType::SeasonPass)));
  }
  UpdateAllRedDot();
}

// --- Activity and levels

void FundManager::AddActivity(FundType type, int value) {
  if (!hadInit) {
    addActivityCache[type] += value;
    return;
  }
  const auto fund = GetFundData(type);
  // Without a record the amount is dropped, and a change of 0 neither saves nor tells anybody.
  if (!fund || value == 0) return;
  fund->currentActivity += value;
  for (const auto& [number, level] : GetLevels(type)) {
    // Each level that fits overwrites the one before. With needs of 0, 10 and 30 for levels 1 to
    // 3, an activity of 35 ends at 3 and one of 29 at 2. If none fits, currentLevel stays as it
    // was.
    if (level.Need <= fund->currentActivity) fund->currentLevel = number;
  }
  DataModule::PlayerShopData::Save();
  UpdateRedDot(type);
  // The event's name ends with the fund's enum name, so listeners subscribe per fund; they hear
  // the new total, not the amount added.
  Tell(Events::FundActivityChange + std::string(engine::EnumName(type)), fund->currentActivity);
  UpdatePanel();
}

void FundManager::AddPassPoints(int points) {
  if (points < 1) return;
  AddActivity(FundType::SeasonPass, points);
  auto& season = DataManager::newUserData->playerCoreData->seasonData;
  // Counts the gains and their sum for the day without comparing them to a limit. These counters
  // are part of the core record, which the shop save in AddActivity doesn't cover, hence the save
  // below.
  ++season.PlayerDailyGetSeasonPassCount;
  season.PlayerDailyGetSeasonPassScore += points;
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

const FundManager::Levels& FundManager::GetLevels(FundType type) const {
  // Static, because a reference to it is returned. Panels also keep pointers to what this method
  // returns, so the levels must not be moved or removed while a panel is open.
  static const Levels none;
  const Levels* levels = levelDataDict.Find(type);
  return levels ? *levels : none;
}

std::shared_ptr<DataModule::FundData> FundManager::GetFundData(FundType type) const {
  return DataManager::newUserData->playerShopData->fundData.Get(type);
}

const DataModule::FundIAPInfo* FundManager::GetFundIAPInfo(FundType type) const {
  return DataManager::GlobalInfo->fundIAPInfos.Find(engine::EnumName(type));
}

int FundManager::GetActivity(FundType type) const {
  const auto fund = hadInit ? GetFundData(type) : nullptr;
  return fund ? fund->currentActivity : 0;
}

int FundManager::GetFundLevel(FundType type) const {
  const auto fund = GetFundData(type);
  return fund ? fund->currentLevel : 0;
}

static int NeedOf(const FundManager::FundLevelData* level) {
  return level ? level->Need : 0;
}

int FundManager::GetCurrentLevelActivity(FundType type) const {
  // Below the first level there is no level data and NeedOf gives 0, so the whole activity counts.
  // If the current level needs 10, an activity of 14 gives 4.
  return GetActivity(type) - NeedOf(GetLevelData(type, GetFundLevel(type)));
}

int FundManager::GetActivityToNextLevel(FundType type) const {
  const int level = GetFundLevel(type);
  // Level numbers must follow one another without gaps, as a missing next number is taken for the
  // end. From a need of 10 to one of 30 the result is 20.
  const FundLevelData* next = GetLevelData(type, level + 1);
  return next ? next->Need - NeedOf(GetLevelData(type, level)) : 1;
}

// --- Claims

int FundManager::GetCanClaimCount(FundType type) const {
  const auto fund = GetFundData(type);
  if (!fund) {
    engine::Log::Warning(engine::Format("找不到类型为 {0} 的基金数据", engine::EnumName(type)));
    return 0;
  }
  int count = 0;
  for (const auto& [number, level] : GetLevels(type)) {
    if (level.Need > fund->currentActivity) break;
    // Counts pairs of level and track: two tracks with three open levels each make 6. Inside the
    // lambda `level` is the level's number, not the data that the loop calls by that name.
    count += static_cast<int>(
        std::ranges::count_if(fund->fundItem, [level = number](const auto& track) { return track->CanClaim(level); }));
  }
  return count;
}

void FundManager::ClaimFundRewards(FundType type, std::string_view iapID, int level, const engine::SceneObject* cell) {
  const auto fund = GetFundData(type);
  const auto track = fund ? fund->GetFundItem(iapID) : nullptr;
  const FundLevelData* data = GetLevelData(type, level);
  if (!track || !data || !track->CanClaim(level)) return;
  // The claim is marked and saved before the event and the reward, so whoever reacts to them
  // already finds the level claimed.
  track->hadClaimLevel.push_back(level);
  DataModule::PlayerShopData::Save();
  // Listeners get the level and the track's key as one text with a semicolon between: level 5 of
  // track X is "5;X".
  Tell(Events::ClaimFundReward, std::to_string(level) + ";" + std::string(iapID));
  GetReward(data->GetReward(iapID), cell);
  UpdateRedDot(type);
  UpdatePanel();
}

void FundManager::GetReward(const RewardConfig& rewards, const engine::SceneObject* cell) const {
  if (rewards.RewardAssetList.empty()) return;
  RewardManager& manager = RewardManager::Instance();
  // The fund on show decides, not the fund of the claim: unless that is the season's pass, the
  // reward is given without a reward panel or flight.
  if (currentShowFundType != FundType::SeasonPass) {
    manager.RewardUser(rewards);
    return;
  }
  // The list isn't empty here, as that case has returned above. Only the first reward decides
  // whether something flies; one without Info has an empty id and doesn't.
  const RewardConfigSingle& first = *rewards.RewardAssetList.front();
  const std::string id = first.Info ? first.Info->Id() : "";
  const bool flies = id == ResourcesId::OutSideCoin || id == ResourcesId::Wood || id == ResourcesId::Diamond;
  // The counters wait for what flies there.
  const auto count = [flies](bool counts) {
    if (!flies) return;
    // The three counters hear the same signal whichever resource flies: false before the reward is
    // given, true after it.
    for (const std::string_view counter : {Events::CoinNoUpdateUI, Events::GemNoUpdateUI, Events::WoodNoUpdateUI}) {
      Tell(counter, counts);
    }
  };
  count(false);
  manager.RewardUserAndShowPanel(rewards);
  count(true);
  if (!flies) return;
  // Without a cell the flight starts at a default position.
  ToolModule::CollectTweenManager::Instance().ShowCollectTween(id, cell ? cell->Position() : engine::Vec3(),
                                                               rewards.GetRewardAssetNum(id));
}

void FundManager::UpdateRedDot(FundType type) const {
  auto& badges = Pipwork::BadgeManager::Instance();
  switch (type) {
    case FundType::AbilityFund:
      // This fund has no badge, but needs its case, since UpdateAllRedDot passes it in and would
      // otherwise meet the throw below.
      return;
    case FundType::MainCityPass: {
      const int count = IsOpen(FeatureId::Fief) ? GetCanClaimCount(type) : 0;
      // A closed feature sets 0, which also takes away an older count. cityShowsPass affects only
      // the badge on the city's page; the pass's own badge keeps the real count.
      badges.SetBadgeCount(BadgeName::Fief_CityPass, cityShowsPass ? count : 0);
      return badges.SetBadgeCount(BadgeName::MainCityPass, count);
    }
    case FundType::SeasonPass:
      return badges.SetBadgeCount(BadgeName::SeasonPassEnterBtn,
                                  IsOpen(FeatureId::Season) ? GetCanClaimCount(type) : 0);
    case FundType::SummonFund:
    case FundType::CardFund:
      // Before that, nothing in the lobby leads to them.
      return badges.SetBadgeCount(engine::EnumName(type), PlayerProgress::IsInTraining() ? 0 : GetCanClaimCount(type));
  }
  throw engine::ArgumentError("fundType");
}

void FundManager::UpdateAllRedDot() const {
  for (const FundType type : kAll) UpdateRedDot(type);
}

// --- Screens

std::string FundManager::GetFundPanelPath() {
  return StrConstants::PathInArt(PanelPaths::FundPanel, PanelPaths::NewFundPanel);
}
std::string FundManager::GetSeasonPassPanelPath() {
  return StrConstants::PathInArt(PanelPaths::SeasonPassPanel, PanelPaths::NewSeasonPassPanel);
}

void FundManager::ShowPassPanel151(std::optional<FundType> defaultFundType, std::string_view placement) {
  std::vector<FundType> types{FundType::CardFund};
  if (IsOpen(FeatureId::ArtifactsSummon)) types.push_back(FundType::SummonFund);
  if (IsOpen(FeatureId::Fief)) types.push_back(FundType::MainCityPass);
  if (!defaultFundType) {
    const auto waits = std::ranges::find_if(types, [this](FundType type) { return GetIsCanClaim(type); });
    // The ability fund is never among these tabs. With nothing to claim it serves as a choice that
    // isn't listed, and ShowPassPanel then falls back to the first tab, the card fund.
    defaultFundType = waits == types.end() ? FundType::AbilityFund : *waits;
  }
  ShowPassPanel(std::move(types), *defaultFundType, placement);
}

void FundManager::ShowPassPanel(std::vector<FundType> fundTypes, FundType defaultFundType, std::string_view placement) {
  allFundTypes = std::move(fundTypes);
  const bool isListed = std::ranges::find(allFundTypes, defaultFundType) != allFundTypes.end();
  // A fund that isn't listed gives way to the first tab, unless there are no tabs at all; then it
  // is shown as asked.
  currentShowFundType = isListed || allFundTypes.empty() ? defaultFundType : allFundTypes.front();
  // Points to the member and not to the parameter, which ends with this call. The next call that
  // shows a pass changes the list behind the same pointer.
  const std::vector<FundType>* tabs = &allFundTypes;
  UIModule::OpenScreen(GetFundPanelPath(),
                       {GetFundData(currentShowFundType), &GetLevels(currentShowFundType), tabs, placement});
}

void FundManager::ShowSeasonPassPanel(std::string_view placement) {
  // Set before the screen opens, since UpdatePanel and GetReward go by it.
  currentShowFundType = FundType::SeasonPass;
  allFundTypes = {FundType::SeasonPass};
  UIModule::OpenScreen(GetSeasonPassPanelPath(),
                       {GetFundData(FundType::SeasonPass), &GetLevels(FundType::SeasonPass), placement});
}

void FundManager::UpdatePanelType(FundType type) {
  for (const std::string& path : {GetFundPanelPath(), GetSeasonPassPanelPath()}) {
    engine::Ref<UIFramework::UIPanel> panel;
    if (!UIFramework::UIManager::Instance().IsPanelShowing(path, &panel) || !panel) continue;
    // Changed only when a panel is really open; otherwise the fund on show stays as it was.
    currentShowFundType = type;
    panel->UpdateInfo({GetFundData(type), &GetLevels(type)});
  }
}

void FundManager::UpdatePanel() {
  if (UIFramework::UIManager::IsShowing(GetFundPanelPath()) ||
      (currentShowFundType == FundType::SeasonPass && UIFramework::UIManager::IsShowing(GetSeasonPassPanelPath()))) {
    // Refreshes the fund on show, even if the activity or claim that led here belongs to another
    // one, so the player's tab doesn't change under him.
    UpdatePanelType(currentShowFundType);
  }
}

}  // namespace GameModule

/*
 * Runs the rewards of the arena road and decides whether artifacts are open. An arena has a reward
 * to choose and one for arriving, each with a flag in the player's record that says it is settled.
 * Init brings older records up to date and then settles what has nothing to claim, which is
 * repeated whenever an arena opens. Both claims set their flag and save before they hand anything
 * out, and the queries for waiting rewards read the same flags. What is open, filled or claimed is
 * read from the record each time, not kept here.
 */
#include "game/meta/progression/ArenaProgressManager.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/abtest/Modes.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/BothRoads.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/ClaimTogether.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::UserArenaData;
using SDKModule::CloudSaveManager;
using StrConstants::ArenaID;
using StrConstants::PanelPaths;

bool ArenaProgressManager::arenaRoad = !SDKModule::ABTestManager::ArenaRewardImprove01();
// Must stay below arenaRoad: the variables of one source file are initialised from top to bottom,
// and this one is built with that value.
const SDKModule::Modes::Entry entry("ArenaRoad", ArenaProgressManager::arenaRoad);

namespace {

DataModule::PlayerArenaData& Record() {
  return *DataManager::newUserData->playerArenaData;
}

void Save() {
  CloudSaveManager::Instance().SaveData<DataModule::PlayerArenaData>();
}

// False for an id that no record has, unlike ArenaManager's query, which throws.
bool IsOpen(std::string_view arenaId) {
  return std::ranges::any_of(Record().userArenaDataList,
                             [&](const auto& arena) { return arena->arenaID == arenaId && arena->isUnLock; });
}

// The part before the first colon, so "abc:5" gives "abc". Without a colon, find returns npos and
// the whole entry is the id.
std::string IdOf(std::string_view entry) {
  return std::string(entry.substr(0, entry.find(':')));
}

bool ArtifactsOpenLater() {
  return SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest();
}

// Whether the game was new to the player when the way that it is taught last changed.
bool IsNewPlayer() {
  constexpr int kNew = 1;
  const auto& guide = *DataManager::newUserData->playerGuideData;
  // A stored type settles it; only 0, nothing stored, leads to the guesses below.
  if (guide.oldPlayerFeatureGuideUserType != 0) return guide.oldPlayerFeatureGuideUserType == kNew;
  if (PlayerProgress::IsInFirstBattle()) return true;
  // The order matters: the first battle makes a player new whatever has been counted, and after it
  // a single counted game makes him old.
  if (DataManager::newUserData->playerCoreData->PlayerGameCount > 0) return false;
  // With no game counted, some trace of the training is needed to be new. Without any, the player
  // is taken for an old one.
  return PlayerProgress::IsInTraining() || guide.trainingGameIndex > 0 || guide.trainingGroupVariant != 0;
}

// One of the three features is enough; one that has no entry counts as locked.
bool KnowsArtifacts() {
  using StrConstants::FeatureId;
  const auto& features = DataManager::newUserData->playerGuideData->UserUnlockFeatureList;
  return std::ranges::any_of(std::initializer_list<std::string_view>{FeatureId::Artifacts, FeatureId::ArtifactsCard,
                                                                     FeatureId::ArtifactsSummon},
                             [&](std::string_view id) {
                               const auto feature = features.Get(id);
                               return feature && feature->isUnlock;
                             });
}

}  // namespace

// --- Start

engine::Task<> ArenaProgressManager::Init() {
  // The flag is set in the same step that reads it, so the migration runs once for a record.
  // CheckArenaProgressBool saves the arena record further down, and these flags with it.
  if (!std::exchange(Record().isHandleArenaDanAbout, true)) MigrateRanks();
  if (!std::exchange(Record().isHandleOldPlayerArtifactsUnlock, true)) {
    // Remembers a player who had reached the silver rank without having arena 1003 open;
    // ArtifactsIsUnLock lets him keep the artifacts. An earlier true is never taken back.
    Record().isSliverNoArena3SpecialPlayer |=
        !IsOpen(ArenaID::Arena1003) && DataManager::newUserData->playerCoreData->getSliverDan;
  }
  // Must follow the block above, since it reads isSliverNoArena3SpecialPlayer.
  TryMigrateArtifactsUnlockV1GrandfatherState();
  CheckArenaProgressBool();
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::HasArenaUnLock, this,
                                                       &ArenaProgressManager::CheckArenaProgressBool);
  co_return;
}

// Ranks once had trophies of their own. Since then they follow the arenas.
void ArenaProgressManager::MigrateRanks() {
  // In the first battle there is no older progress to carry over.
  if (PlayerProgress::IsInFirstBattle()) return;
  const int open = ArenaManager::Instance().GetUnLockArenaCount();
  // Fills every open arena but the last: with 3 open, the first two get their full count and the
  // third keeps its own. With one or none open, nothing is filled.
  for (int i = 0; i + 1 < open; ++i) {
    UserArenaData& arena = *Record().userArenaDataList[static_cast<std::size_t>(i)];
    arena.trophyNum = DataManager::GlobalInfo->arenaInfos.Get(arena.arenaID).completeTrophyRequire;
  }
  ArenaProgressPlayerTrophyRefreshSync();
  // At least 1, so that the player has a rank even when no arena is open.
  Record().DanNum = std::max(open, 1);
  auto& core = *DataManager::newUserData->playerCoreData;
  // Ranks above the open arenas are also taken back: with 3 open, 1 to 3 are reached and 4 to 15
  // are not.
  for (int dan = 1; dan <= ArenaManager::MaxDanNumber; ++dan) core.ReachedDan(dan) = dan <= open;
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  RankManager::Instance().UpdateRankInfo();
}

void ArenaProgressManager::CheckArenaProgressBool() {
  for (const auto& arena : Record().userArenaDataList) {
    const std::string& choices = GetArenaProgressRewardCofig(arena->arenaID);
    // An open arena with no choices, or with choices that start with 'S', has nothing to pick
    // here. It is marked as claimed, or it would be reported as waiting for good.
    arena->chaimProgressReward |= arena->isUnLock && (choices.empty() || choices.starts_with('S'));
    // Arena1001 counts as arrived at, open or not, so its arrival reward never waits.
    arena->isGetCompleteReward |= arena->arenaID == ArenaID::Arena1001;
  }
  Save();
}

void ArenaProgressManager::ArenaProgressPlayerTrophyRefreshSync() {
  const auto& arenas = Record().userArenaDataList;
  const int open = ArenaManager::Instance().GetUnLockArenaCount();
  // Built anew from the arenas and set in place of the old count, not added to it. With 3 open,
  // requirements of 100 and 200 and 40 trophies in the third, the player has 340.
  int trophies = 0;
  for (int i = 0; i < open; ++i) {
    const UserArenaData& arena = *arenas[static_cast<std::size_t>(i)];
    // Whoever has got on has had all that the arena gives.
    trophies +=
        i + 1 < open ? DataManager::GlobalInfo->arenaInfos.Get(arena.arenaID).completeTrophyRequire : arena.trophyNum;
  }
  UserResourcesManager::Instance().SetResourceCount(StrConstants::ResourcesId::Trophy, trophies);
}

void ArenaProgressManager::EndCelebration(const std::string& arenaId) {
  AnimationEnd();
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::ArenaUnLockAnimationEnd, arenaId);
}

void ArenaProgressManager::PanelUpdateInfo() const {
  // There may be no panel at the moment; then there is nothing to refresh.
  if (panel) panel->UpdateInfo({});
}

// --- Rewards

UserArenaData* ArenaProgressManager::GetArenaData(std::string_view arenaId) const {
  for (const auto& arena : Record().userArenaDataList) {
    if (arena->arenaID == arenaId) return arena.get();
  }
  return nullptr;
}

const std::string& ArenaProgressManager::GetArenaProgressRewardCofig(std::string_view arenaId) const {
  return DataManager::GlobalInfo->arenaInfoDic.Get(arenaId).arenaProgressReward;
}

bool ArenaProgressManager::GetArenaIsChainProgressReward(std::string_view arenaId) const {
  const UserArenaData* arena = GetArenaData(arenaId);
  return arena && arena->chaimProgressReward;
}

// The record holds only the id of the choice, so the full entry is looked up in the table again.
// Empty when nothing was chosen or the table has no entry with that id.
std::string ArenaProgressManager::GetArenaChainProgressRewardCofig(std::string_view arenaId) const {
  const UserArenaData* arena = GetArenaData(arenaId);
  if (!arena || arena->chaimProgressRewardId.empty()) return {};
  for (const std::string& entry : ToolModule::StringTool::ToList(GetArenaProgressRewardCofig(arenaId), ';')) {
    if (IdOf(entry) == arena->chaimProgressRewardId) return entry;
  }
  return {};
}

void ArenaProgressManager::GetArenaProgressReward(const std::string& entry, std::string_view arenaId) {
  UserArenaData* arena = GetArenaData(arenaId);
  if (!arena) throw engine::ArgumentError("there is no arena " + std::string(arenaId));
  // A second claim ends here without a reward. The flag is saved before the reward is given, so a
  // repeated call cannot pay twice.
  if (std::exchange(arena->chaimProgressReward, true)) return;
  arena->chaimProgressRewardId = IdOf(entry);
  BothRoads::MarkOnTrophyRoad(*arena);
  Save();
  RewardManager::Instance().RewardUserAndShowPanel({entry, CurrencyTransactionSceneType::arena_progress});
}

ArenaProgressManager::ArriveReward ArenaProgressManager::GetArriveReward(std::string_view arenaId) {
  using ToolModule::StringTool::ToInt;
  // What is paid for arriving stands in the row of the arena before: for "1003" it is read from
  // "1002". Where no such row exists, the reward is empty.
  const auto* before = DataManager::GlobalInfo->arenaInfoDic.Find(std::to_string(ToInt(arenaId) - 1));
  if (!before) return {};
  const auto& chests = DataManager::GlobalInfo->boxInfos;
  // A negative type becomes a huge number as size_t, so the one comparison below catches it along
  // with types past the end, and both mean no chest.
  const auto kind = static_cast<std::size_t>(before->completeBoxRewardType);
  return {before->completeDiamondReward, before->completeKeyReward, kind < chests.size() ? chests[kind].id : ""};
}

engine::Task<> ArenaProgressManager::ClaimArriveReward(std::string arenaId, engine::Vec3 coinPlace,
                                                       engine::Vec3 gemPlace) {
  UserArenaData* arena = Instance().GetArenaData(arenaId);
  // Marks the arrival as claimed before the first wait, so a second tap during the animation finds
  // it done.
  if (!arena || std::exchange(arena->isGetCompleteReward, true)) co_return;
  const std::string& gifts = Instance().GetArenaProgressRewardCofig(arenaId);
  // The same rule as in CheckArenaProgressBool: where there is nothing to choose, the choice is
  // settled together with the arrival.
  arena->chaimProgressReward |= gifts.empty() || gifts.starts_with('S');
  BothRoads::MarkOnTrophyRoad(*arena);
  Save();
  const ArriveReward reward = GetArriveReward(arenaId);
  // The chest belongs to the arena before, too, so it is asked for with that arena's id and chest
  // type.
  const std::string before = std::to_string(ToolModule::StringTool::ToInt(arenaId) - 1);
  const auto* row = DataManager::GlobalInfo->arenaInfoDic.Find(before);
  const auto chest = reward.chestId.empty() || !row
                         ? nullptr
                         : BoxManager::Instance().GetOneBoxDataByArenaId(before, row->completeBoxRewardType);
  co_await ClaimTogether(reward.coins, reward.gems, chest, CurrencyTransactionSceneType::arena_arrive, coinPlace,
                         gemPlace);
  // While the progress animation runs the panel is left alone.
  if (!Instance().arenaProgressAnimationIng) Instance().PanelUpdateInfo();
}

bool ArenaProgressManager::HasArenaUnlockNoChainProgressReward() const {
  return std::ranges::any_of(Record().userArenaDataList,
                             [](const auto& arena) { return arena->isUnLock && !arena->chaimProgressReward; });
}

// Goes by the arrival flag of open arenas alone; the number of trophies plays no part.
bool ArenaProgressManager::HasArenaCollectAllTrophyNoChainCompleteReward() const {
  return std::ranges::any_of(Record().userArenaDataList,
                             [](const auto& arena) { return arena->isUnLock && !arena->isGetCompleteReward; });
}

int ArenaProgressManager::GetArenaStayChainReward() const {
  const auto& arenas = Record().userArenaDataList;
  const auto waits = std::ranges::find_if(arenas, [](const auto& arena) {
    return arena->isUnLock && (!arena->chaimProgressReward || !arena->isGetCompleteReward);
  });
  // Counted from 1, so that 0 can mean that nothing waits: if the third arena is the first with an
  // open claim, the answer is 3.
  return waits == arenas.end() ? 0 : static_cast<int>(waits - arenas.begin()) + 1;
}

void ArenaProgressManager::ShowArenaProgressPanel() {
  // Leads to the first arena with something to claim, or else to the last open one. During the
  // animation waiting rewards are passed over.
  const int waits = arenaProgressAnimationIng ? 0 : GetArenaStayChainReward();
  EventModule::EventManager::Instance().TriggerEvent(
      StrConstants::UIEvents::OnArenaUIBGItemBtnButtonArenaClicked,
      waits > 0 ? waits : ArenaManager::Instance().GetUnLockArenaCount());
}

// Hands the panel's task on, so a caller that awaits it waits for ShowPanel itself.
engine::Task<> ArenaProgressManager::ShowUnLockArenaTipPanel() {
  return UIFramework::UIManager::Instance().ShowPanel(
      StrConstants::PathInArt(PanelPaths::UnLockArenaTipPanel, PanelPaths::NewUnLockArenaTipPanel),
      {&ArenaManager::Instance().GetNowPlayArenaInfo()});
}

// --- Artifacts

bool ArenaProgressManager::ArtifactsIsUnLock() const {
  // One test group needs arena 1005 or the kept right; everybody else needs arena 1003 or the
  // silver exception.
  if (ArtifactsOpenLater()) return Record().isArtifactsUnlockV1Grandfathered || IsOpen(ArenaID::Arena1005);
  return Record().isSliverNoArena3SpecialPlayer || IsOpen(ArenaID::Arena1003);
}

void ArenaProgressManager::TryMigrateArtifactsUnlockV1GrandfatherState() {
  if (!ArtifactsOpenLater()) return;
  // Worked out anew at each start. The silver exception or an unlocked artifact feature is enough
  // for anybody; a right granted earlier, or an open arena 1003, counts only for old players. A
  // new player with nothing but arena 1003 therefore waits for arena 1005.
  const bool keeps = Record().isSliverNoArena3SpecialPlayer || KnowsArtifacts() ||
                     (!IsNewPlayer() && (Record().isArtifactsUnlockV1Grandfathered || IsOpen(ArenaID::Arena1003)));
  // Saves only when the answer differs from the stored one.
  if (std::exchange(Record().isArtifactsUnlockV1Grandfathered, keeps) != keeps) Save();
}

}  // namespace GameModule

/*
 * Runs the trophy road: a saved list of steps, each tied by id to a table row and holding its own
 * claimed marks. Init builds the list or adds the training step, then brings the arena road into
 * line through BothRoads. Screens look steps up by index, id or arena and ask which are claimable
 * at the trophies reached. The claim methods set the claimed mark before they pay, so a repeated
 * call pays nothing. Events then tell the screens and the red dot to refresh, except after a card
 * claim.
 */
#include "game/meta/progression/TrophyProgressManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/BothRoads.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/ClaimTogether.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::GlobalTrophyProgressInfo;
using DataModule::PlayerArenaData;
using DataModule::TrophyProgressRewardData;
using SDKModule::CloudSaveManager;
using StrConstants::ArenaID;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::ResourcesId;

namespace {

// The saved list itself, not a copy: changes made through it are what saving PlayerArenaData
// writes.
auto& Steps() {
  return DataManager::newUserData->playerArenaData->trophyProgressRewardDataList;
}

auto IsClaimable() {
  // The trophies are read once, when the test is made, so a whole scan uses the same number.
  return [trophies = TrophyProgressManager::ReachedTrophies()](const auto& step) {
    return step->HasAnyClaimableReward(trophies);
  };
}

const GlobalTrophyProgressInfo* TrainingRow() {
  const auto& rows = DataManager::GlobalInfo->trophyProgressInfos;
  const auto row = std::ranges::find(rows, "Training", &GlobalTrophyProgressInfo::NodeAwardType);
  return row == rows.end() ? nullptr : row;
}

}  // namespace

int TrophyProgressManager::ReachedTrophies() {
  // In the B variant the highest count ever reached decides, so lost trophies take nothing back.
  // With a best of 900, 850 now and a last step at 1000, progress is 0.9 there and 0.85 otherwise.
  if (!SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest())
    return UserResourcesManager::Instance().Trophy().ToInt();
  return DataManager::newUserData->playerCoreData->TheHighestTrophy.ToInt();
}

// --- Start

engine::Task<> TrophyProgressManager::Init() {
  // A fresh list already gets the training row from the table, so only an older list needs it
  // added.
  Steps().empty() ? MakeSteps() : AddTraining();
  for (const Step& step : Steps()) BothRoads::MarkOnArenaRoad(*step);
  co_return;
}

void TrophyProgressManager::MakeSteps() {
  for (const auto& row : DataManager::GlobalInfo->trophyProgressInfos) {
    // A step stores just its id and marks; amounts and requirements are read from the table
    // through GetConfig.
    Steps().emplace_back(std::make_shared<TrophyProgressRewardData>())->ConfigId = row.id;
  }
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  if (PlayerProgress::IsInFirstBattle()) return;
  // Arenas once paid for themselves.
  for (const auto& arena : DataManager::newUserData->playerArenaData->userArenaDataList) {
    BothRoads::MarkOnTrophyRoad(*arena);
  }
}

void TrophyProgressManager::AddTraining() {
  const GlobalTrophyProgressInfo* row = TrainingRow();
  if (!row) return;
  auto& guide = *DataManager::newUserData->playerGuideData;
  Step step = GetRewardDataByConfigId(row->id);
  if (!step) {
    // Goes to the front, which moves the index of every older step up by one.
    step = *Steps().insert(Steps().begin(), std::make_shared<TrophyProgressRewardData>());
    step->ConfigId = row->id;
    // Whoever had the gift before this step existed starts with it marked as claimed.
    step->IsNormalRewardClaimed = guide.hadClaimTrainingCompleteReward;
  }
  // Whoever got the gift at a start is not led to it any more.
  const auto skipLesson = [] {
    for (const char* lesson : {"9001", "9002", "9003"}) Wayfinch::TutorialManager::Instance().SetComplete(lesson);
  };
  if (PlayerProgress::IsInTraining()) return;
  // Sets the guide's flag and looks at its old value. If it was set already, just the lessons are
  // skipped. If not, both records are saved, and the gift is paid only if the step was still
  // unclaimed.
  if (std::exchange(guide.hadClaimTrainingCompleteReward, true)) return skipLesson();
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
  if (std::exchange(step->IsNormalRewardClaimed, true)) return;
  // Paid without a panel, because this happens during the start and not on a tap.
  RewardManager::Instance().RewardUser(
      {BuildTrainingRewardString(*row), CurrencyTransactionSceneType::trophy_progress});
  skipLesson();
}

// Builds entries of the form id:amount joined by semicolons, so 100 gold and 5 diamonds give two
// entries. TreasureBox is a box id and counts as one box; UniversalCard is already written as an
// entry. A row without rewards gives an empty string.
std::string TrophyProgressManager::BuildTrainingRewardString(const GlobalTrophyProgressInfo& row) {
  std::string rewards;
  const auto add = [&](std::string_view entry) {
    if (!rewards.empty()) rewards += ';';
    rewards += entry;
  };
  if (row.Gold > 0) add(engine::Format("{0}:{1}", ResourcesId::OutSideCoin, row.Gold));
  if (row.Diamond > 0) add(engine::Format("{0}:{1}", ResourcesId::Diamond, row.Diamond));
  if (row.TreasureBox > 0) add(engine::Format("{0}:{1}", row.TreasureBox, 1));
  if (!row.UniversalCard.empty()) add(row.UniversalCard);
  return rewards;
}

// --- The screen

std::string TrophyProgressManager::GetTrophyProgressPanelPath() {
  return StrConstants::PathInArt(PanelPaths::TrophyProgressPanel, PanelPaths::NewTrophyProgressPanel);
}

void TrophyProgressManager::ShowTrophyProgressPanel() {
  UIFramework::UIManager::Instance().ShowPanel(GetTrophyProgressPanelPath()).Forget();
}

void TrophyProgressManager::RefreshPanel() {
  EventModule::EventManager::Instance().TriggerEvent(Events::TrophyProgressRewardClaimed);
  EventModule::EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
}

// --- What there is to claim

int TrophyProgressManager::GetFirstClaimableIndex() const {
  // The index of the first claimable step in list order, or -1 if there is none.
  const auto step = std::ranges::find_if(Steps(), IsClaimable());
  return step == Steps().end() ? -1 : static_cast<int>(step - Steps().begin());
}

int TrophyProgressManager::GetClaimableRewardCount() const {
  return static_cast<int>(std::ranges::count_if(Steps(), IsClaimable()));
}

float TrophyProgressManager::GetCurrentProgressPercent() const {
  const auto* last = Steps().empty() ? nullptr : Steps().back()->GetConfig();
  // The last step's requirement stands for the whole road. A requirement below 1 gives 0, which
  // also avoids dividing by zero.
  if (!last || last->TrophyRequire < 1) return 0;
  return std::clamp(static_cast<float>(ReachedTrophies()) / static_cast<float>(last->TrophyRequire), 0.f, 1.f);
}

// --- Steps

TrophyProgressManager::Step TrophyProgressManager::GetRewardDataByIndex(int index) const {
  return index < 0 || index >= std::ssize(Steps()) ? nullptr : Steps()[static_cast<std::size_t>(index)];
}

TrophyProgressManager::Step TrophyProgressManager::GetRewardDataByConfigId(std::string_view id) const {
  const auto step = std::ranges::find_if(Steps(), [id](const Step& each) { return each->ConfigId == id; });
  return step == Steps().end() ? nullptr : *step;
}

int TrophyProgressManager::GetRewardIndexByArenaId(std::string_view arenaId) const {
  const auto step = std::ranges::find_if(Steps(), [arenaId](const Step& each) {
    const auto* row = each->GetConfig();
    // An empty id must match nothing, or it would find the first row that has no arena.
    return row && !arenaId.empty() && row->Arena == arenaId;
  });
  return step == Steps().end() ? -1 : static_cast<int>(step - Steps().begin());
}

TrophyProgressManager::Step TrophyProgressManager::GetRewardDataByArenaId(std::string_view arenaId) const {
  const int index = GetRewardIndexByArenaId(arenaId);
  return index < 0 ? nullptr : Steps()[static_cast<std::size_t>(index)];
}

// --- Claims

engine::Task<> TrophyProgressManager::ClaimNormalReward(Step step, engine::Vec3 coins, engine::Vec3 gems) {
  const GlobalTrophyProgressInfo* row = step ? step->GetConfig() : nullptr;
  // The row is tested first, so a step without a config is not marked as claimed.
  if (!row || std::exchange(step->IsNormalRewardClaimed, true)) co_return;
  // The arena records lie in PlayerArenaData too, so marking before the save lets one save cover
  // both roads.
  BothRoads::MarkOnArenaRoad(*step);
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  const auto chest =
      row->TreasureBox > 0 ? BoxManager::Instance().GetOneBoxDataByBoxId(std::to_string(row->TreasureBox)) : nullptr;
  co_await ClaimTogether(row->Gold, row->Diamond, chest, CurrencyTransactionSceneType::trophy_progress, coins, gems);
  // Sent after the wait, so listeners refresh once the claim has run its course.
  EventModule::EventManager::Instance().TriggerEvent(Events::TrophyProgressRewardClaimed, step->ConfigId);
}

void TrophyProgressManager::Claimed(const Step& step) {
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  EventModule::EventManager::Instance().TriggerEvent(Events::RefreshMainRedDot);
  EventModule::EventManager::Instance().TriggerEvent(Events::TrophyProgressRewardClaimed, step->ConfigId);
}

void TrophyProgressManager::ClaimExpressionReward(const Step& step) {
  // The order counts: the mark is set only once the step is known to have an emote to give.
  if (!step || !step->HasExpressionReward() || std::exchange(step->IsExpressionRewardClaimed, true)) return;
  RewardManager::Instance().RewardUserAndShowPanel(
      {step->GetConfig()->Expression, CurrencyTransactionSceneType::trophy_progress});
  Claimed(step);
}

void TrophyProgressManager::ClaimTrainingReward(const Step& step) {
  const GlobalTrophyProgressInfo* row = step ? step->GetConfig() : nullptr;
  if (!row || step->IsNormalRewardClaimed) return;
  const std::string rewards = BuildTrainingRewardString(*row);
  // Leaves before any flag is set, so an empty reward does not use up the claim.
  if (rewards.empty()) return engine::Log::Warning("Training reward string is empty");
  // Both flags are needed: AddTraining reads the guide's flag at the next start and would
  // otherwise take the gift as not yet given. They lie in two records, hence the two saves.
  step->IsNormalRewardClaimed = DataManager::newUserData->playerGuideData->hadClaimTrainingCompleteReward = true;
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  CloudSaveManager::Instance().SaveData<DataModule::PlayerGuideData>();
  RewardManager::Instance().RewardUserAndShowPanel({rewards, CurrencyTransactionSceneType::trophy_progress});
  RefreshPanel();
}

// Decides which row's unlock is shown at a step. The artifacts are shown at the arena that the
// test variant picks, wherever their own row stands, and take the place of that arena's own
// unlock.
const GlobalTrophyProgressInfo* TrophyProgressManager::GetUnlockFunctionDisplayConfig(
    const GlobalTrophyProgressInfo& row) {
  const auto& rows = DataManager::GlobalInfo->trophyProgressInfos;
  const std::string_view opens =
      SDKModule::ABTestManager::Instance().ArtifactsUnlockV1IsBTest() ? ArenaID::Arena1005 : ArenaID::Arena1003;
  const auto artifacts = std::ranges::find_if(rows, [](const GlobalTrophyProgressInfo& each) {
    return each.UnlockFunctionName == "ArenaProGressPanel_ArtifactFeature" && !each.UnlockFunction.empty();
  });
  if (artifacts != rows.end()) {
    if (row.Arena == opens) return &*artifacts;
    // Hides the artifacts at their own row when they are shown elsewhere. If that row is itself at
    // the chosen arena, the test above has already returned it.
    if (row.id == artifacts->id) return nullptr;
  }
  return row.UnlockFunction.empty() ? nullptr : &row;
}

void TrophyProgressManager::ClaimCardReward(const std::string& entry, std::string_view configId) {
  const Step step = GetRewardDataByConfigId(configId);
  // One card for each step: once a card is claimed there, a different entry is refused as well.
  if (entry.empty() || !step || step->IsCardRewardClaimed()) return;
  // Stores the part before the colon, so "12:3" is kept as "12". An entry without a colon is kept
  // whole.
  step->MarkCardRewardClaimed(entry.substr(0, entry.find(':')));
  BothRoads::MarkOnArenaRoad(*step);
  CloudSaveManager::Instance().SaveData<PlayerArenaData>();
  RewardManager::Instance().RewardUserAndShowPanel({entry, CurrencyTransactionSceneType::trophy_progress});
}

}  // namespace GameModule

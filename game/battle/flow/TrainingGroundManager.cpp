/*
 * Moves the player through the guided battles and sets up the next one from its table row. Init
 * brings the stored record into line and registers the script's listeners. StartTrainingGame then
 * clears the script's state, sets tutorial steps back and has ReadRow put the board into
 * CurrentLayout and the opponent into GuidedOpponent::Current(). The stored trainingGameIndex ties
 * it together: it picks the row, decides which steps are taken again, and moves on in
 * OnTrainingGameComplete, so whatever concerns the battle just fought has to be read before that.
 */
#include "game/battle/flow/TrainingGroundManager.h"

#include "engine/base/FreshStart.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/RewardManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerGuideData;

namespace {

// Init writes this into the record; any other value there except 0 marks a training that was begun
// under an older kind.
constexpr int kPresentGrouping = 2;
constexpr int kPlayerCoins = 150;

// Steps of the first, second and third battle that have to be taken from the beginning when the battle is.
constexpr std::string_view kFirstSteps = "1001 1002 1003 1004 1005 1006 1007 1008 1003a 1004a 1005a 16001 16002";
constexpr std::string_view kSecondSteps = "17001 17002 17003 17003b 17004 18001 18002 18003 18004 18005 21000";
constexpr std::string_view kThirdSteps =
    "19001 19002 19003 19004 19005 19006 19007 19008 1015 1015a 1016a 1017a 1018a 1019a 1015b 1016b 1017b 1018b 1019b";

// Needs loaded user data, as the pointer is not tested here; IsInGuidedGame tests it before it
// calls this.
PlayerGuideData& Guide() {
  return *DataManager::newUserData->playerGuideData;
}

void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerGuideData>();
}

void TakeAgain(std::string_view steps) {
  for (const std::string_view id : engine::Split(steps, ' ')) {
    Wayfinch::TutorialManager::Instance().SetUnComplete(std::string(id));
  }
}

// A condition of the table: a class with its namespace, ".Instance." and one of the members that the class offers.
bool EvaluateCondition(const std::string& path) {
  constexpr std::string_view kInstance = ".Instance.";
  // "A.B.Instance.C" is found at 3, which gives the type "A.B" and, ten characters further on, the
  // member "C".
  const std::size_t at = path.find(kInstance);
  // A row may leave its condition empty: that means no, and must not reach the warning below.
  if (path.empty()) return false;
  if (at == path.npos || at == 0) {
    engine::Log::Warning("[TrainingGround] 无法解析 hexConfigsB 条件路径: " + path + "，将使用默认 hexConfigs");
    return false;
  }
  const auto refuse = [](const std::string& why) {
    engine::Log::Error("[TrainingGround] " + why);
    return false;
  };
  const std::string type = path.substr(0, at), member = path.substr(at + kInstance.size());
  if (type.find('.') == type.npos) return refuse("hexConfigsB 条件配置错误: " + path + "，类名必须包含命名空间");
  const ToolModule::Service* service = ToolModule::Service::Find(type);
  if (!service) return refuse("无法找到类型: " + type);
  // The member runs code of another class. If it throws, the battle still starts, with the row's
  // ordinary hexConfigs.
  try {
    std::string error;
    const std::any answer = service->AskPath(member, error);
    if (!error.empty()) return refuse(error + "，完整路径: " + path);
    // With a pointer, any_cast gives null for another type instead of throwing. The type has to be
    // exactly bool: an int of 1 is refused.
    if (const bool* holds = std::any_cast<bool>(&answer)) return *holds;
    return refuse("条件结果不是 bool: " + path);
  } catch (...) {
    return refuse("评估 hexConfigsB 条件失败: " + path + ", 错误: " + engine::Log::CurrentException());
  }
}

const engine::FreshStart first(TrainingGroundManager::IsCurrentTrainingGame, TrainingGroundManager::CurrentLayout);

}  // namespace

// The player may start the game again out of a battle.
void TrainingGroundManager::OnDestroyed() {
  // Both are static and outlive the manager, so without this the next start would still take
  // itself for a training battle.
  IsCurrentTrainingGame = false;
  CurrentLayout.reset();
}

// --- The player's record

bool TrainingGroundManager::IsInGuidedGame() {
  return DataManager::newUserData && !Guide().isTrainingComplete;
}

bool TrainingGroundManager::ShouldEnterTraining() {
  return IsInGuidedGame() && DataManager::newUserData->playerCoreData->PlayerGameCount == 0;
}

// Without rows it counts three battles; with 0 the first battle completed would already end the
// training.
int TrainingGroundManager::RowCount() {
  const auto& rows = DataManager::GlobalInfo->trainingMapInfos;
  return rows.empty() ? 3 : static_cast<int>(rows.size());
}

engine::Task<> TrainingGroundManager::Init() {
  PlayerGuideData& guide = Guide();
  // The tuple holds copies, so the comparison further down sees what has changed and an unchanged
  // record is not saved.
  const auto before = std::tuple(guide.isTrainingComplete, guide.trainingGameIndex, guide.trainingGroupVariant);
  // Who had a first battle before there was a training needs none; nor does who has begun one of an older kind.
  const bool older = guide.trainingGroupVariant != 0 && guide.trainingGroupVariant != kPresentGrouping;
  // At index 0 isFirstThroghGame decides, later the group does. Index 1 with group 0 or 2 goes on
  // with the training; index 1 with another group is finished.
  if (guide.trainingGameIndex <= 0 ? !guide.isFirstThroghGame : older) guide.isTrainingComplete = true;
  guide.trainingGroupVariant = kPresentGrouping;
  // A finished record counts all battles as fought, also when the table has gained rows since.
  // Tests such as "index at least 2" in the lobby rely on it.
  if (guide.isTrainingComplete) guide.trainingGameIndex = RowCount();
  if (before != std::tuple(guide.isTrainingComplete, guide.trainingGameIndex, guide.trainingGroupVariant)) Save();
  EnsureIncompleteTrainingReentryConsistency();
  if (guide.isTrainingComplete) MarkTrainingStepsComplete();
  ListenToScript();
  co_return;
}

// A battle that was broken off starts over with its lessons. Index 0 sets back all three lists,
// index 1 the second and third, index 2 the third alone; steps of battles already completed stay
// done.
void TrainingGroundManager::EnsureIncompleteTrainingReentryConsistency() {
  if (!IsInGuidedGame()) return;
  PlayerGuideData& guide = Guide();
  if (guide.trainingGameIndex == 0) {
    if (!std::exchange(guide.isFirstThroghGame, true)) Save();
    TakeAgain(kFirstSteps);
  }
  if (guide.trainingGameIndex < 2) TakeAgain(kSecondSteps);
  if (guide.trainingGameIndex <= 2) TakeAgain(kThirdSteps);
}

// --- The row

const DataModule::GlobalTrainingMapInfo* TrainingGroundManager::GetCurrentTrainingConfig() const {
  if (!IsInGuidedGame()) return nullptr;
  // The index counts from 0, the row ids from 1: index 2 reads row "3". An index outside the table
  // falls back to row "1".
  const int number = Guide().trainingGameIndex + 1;
  return DataManager::GlobalInfo->trainingMapInfos.Find(
      std::to_string(number >= 1 && number <= RowCount() ? number : 1));
}

// May be called only while the training lasts, because ReadRow dereferences the current row. Steps
// are set back before ReadRow, which asks whether one of them is complete.
void TrainingGroundManager::StartTrainingGame() {
  script_ = {};
  EnsureIncompleteTrainingReentryConsistency();
  IsCurrentTrainingGame = true;
  ReadRow();
  OfferTimeStep().Forget();
}

void TrainingGroundManager::ReadRow() {
  const DataModule::GlobalTrainingMapInfo& row = *GetCurrentTrainingConfig();
  const bool other = !row.hexConfigsB.empty() && EvaluateCondition(row.useHexConfigsBCondition);
  CurrentLayout = FixedHexLayout::Read(row, other ? row.hexConfigsB : row.hexConfigs);
  // Read into a local first, so that Current() receives the opponent with its waiting already
  // decided.
  GuidedOpponent opponent = GuidedOpponent::Read(row);
  // The first one of all lets the player look round.
  opponent.waits = Guide().trainingGameIndex == 0 &&
                   !Wayfinch::TutorialManager::Instance().IsStepComplete(StrConstants::TutorialIds::YinDaoStep8);
  GuidedOpponent::Current() = std::move(opponent);
}

int TrainingGroundManager::GetPlayerInitialCoin() const {
  const auto* row = GetCurrentTrainingConfig();
  return row ? row->playerInitialCoin : kPlayerCoins;
}

// --- Its end

void TrainingGroundManager::OnTrainingGameComplete() {
  // Fetched before the index moves on; afterwards it would be the next battle's row, and its gift.
  const auto* row = GetCurrentTrainingConfig();
  if (row && !row->gameTutorEndReward.empty()) {
    RewardManager::Instance().RewardUser({row->gameTutorEndReward, CurrencyTransactionSceneType::game_finish});
  }
  OldPlayerFeatureGuideManager::MarkFeatureCoverage();
  PlayerGuideData& guide = Guide();
  // With three rows, index 2 becomes 3 and ends the training. The index is held at the row count.
  if (++guide.trainingGameIndex >= RowCount()) {
    guide.trainingGameIndex = RowCount();
    guide.isTrainingComplete = true;
    // Saved before the event goes out: whoever listens finds the training complete and the first
    // arena open.
    Save();
    ArenaManager& arenas = ArenaManager::Instance();
    const std::string first(StrConstants::ArenaID::Arena1001);
    if (!arenas.GetArenaIsUnLock(first)) arenas.UnLockArena(first);
    CoreGameManager::NowPlayEdArenaID = first;
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::TrainingGroundComplete);
  }
  Save();
}

bool TrainingGroundManager::OnGuideEndEvent(std::string endTriggerEventId) {
  bool unlocked = false;
  // An empty id would match tiles that name no trigger and unlock them all, so it ends here.
  if (!IsInGuidedGame() || endTriggerEventId.empty() || !CurrentLayout) return unlocked;
  for (const auto& hex : BattleGameSceneManager::Instance().allHexObjBehaviour) {
    if (!hex || hex->isEnemyHex) continue;
    // The layout is searched by the tile's centre with the height set to 0, so a raised tile is
    // found as well.
    const auto* fixed = CurrentLayout->Find({hex->Center().x, 0, hex->Center().z});
    if (!fixed || fixed->endTriggerEventId != endTriggerEventId) continue;
    hex->trainingLocked = false;
    hex->RefreshTrainingLock();
    unlocked = true;
  }
  return unlocked;
}

// The tables call them by name.
static const ToolModule::ServiceMembers<TrainingGroundManager> members{
    {"OnGuideEndEvent", &TrainingGroundManager::OnGuideEndEvent},
    {"TakesMineBesideTower", &TrainingGroundManager::TakesMineBesideTower},
    {"HasMinesInTheWild", +[] { return BattleModes::GoldMineRevamp; }}};

}  // namespace GameModule

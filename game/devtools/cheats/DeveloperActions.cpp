/*
 * Holds the named actions that change a running game and the player's records. A name goes through
 * Run into the table of All, whose entries are plain functions without arguments; larger ones have
 * a helper above the table. Player and Core give access to the records in place, and many actions
 * then save the record or send events. Trophies take a longer path: AddTrophy fills the present
 * arena, and once it is full LineArenaUnLockNext opens the next one and works out the balance
 * anew.
 */
#include "game/devtools/cheats/DeveloperActions.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/backend/services/game/GameCenterManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/UserLableManager.h"
#include "game/data/config/AppRestartTool.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/cheats/DeveloperTools.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/CheckStayGetRewardManager.h"
#include "game/meta/progression/RankManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using SDKModule::CloudSaveManager;
using StrConstants::Events;
using StrConstants::ResourcesId;
using TimeModule::TimeManager;

namespace {

// The player data has to be loaded before an action that comes through here runs.
const DataModule::NewUserData& Player() {
  return *DataManager::newUserData;
}
DataModule::PlayerCoreData& Core() {
  return *Player().playerCoreData;
}

// The type picks the record to store, so a change to another record needs a Save of its own.
template <class Record>
void Save() {
  CloudSaveManager::Instance().SaveData<Record>();
}

void Grant(std::string_view id, int count, bool isCheat = true) {
  UserResourcesManager::Instance().AddResourceCount(id, count, isCheat, CurrencyTransactionSceneType::shop_related,
                                                    false, CurrencyType::gems);
}

void ChangeBattleCoins(int coins) {
  if (!CoreGameManager::Gaming) return;
  BattleOrders::Bend();
  BattleGameManager::Instance().ChangeCoin(coins);
}
void EndBattle(bool isVictory) {
  if (!CoreGameManager::Gaming) return;
  BattleOrders::Bend();
  BattleGameManager::Instance().GameEnd(isVictory, false);
}

// The sum is held between 1 and 10: a step down at 1 stays at 1, and one more at 9.5 gives 10.
void AddSpeed(float more) {
  constexpr float kSlowest = 1, kFastest = 10;
  engine::Clock::SetTimeScale(std::clamp(engine::Clock::TimeScale() + more, kSlowest, kFastest));
}

// A locked card gets a level first and then the copies. The record is saved once, after the loop.
void AddCopies(int copies) {
  for (const auto& card : Player().playerCardData->userHeroCardDataList) {
    if (!card->IsUnlock()) card->AddCardLevel();
    card->ChangeCardCount(copies);
  }
  Save<DataModule::PlayerCardData>();
}

template <class Change>
void ForAllArtifacts(Change change) {
  for (const auto& artifact : Player().playerArtifactData->userPropDataList) change(*artifact);
  Save<DataModule::PlayerArtifactData>();
}

void ResetZeroTime() {
  TimeManager& time = TimeManager::Instance();
  // Both spans are read before the first timer restarts, since the list is built first. A timer
  // that doesn't exist is passed over.
  for (const auto& [key, left] :
       {std::pair("TimeToZeroKey", time.GetTimeSpanToZero()), std::pair("TimeToWeekKey", time.GetTimeSpanToWeek())}) {
    if (const auto timer = time.GetTimer(key)) timer->Restart(left, true);
  }
  Save<DataModule::PlayerTimeData>();
}

void AddWinMatchCount() {
  using DataModule::WeekLyTaskType;
  constexpr int kMore = 5;
  // The pairs hold pointers to the counters, so that the loop changes the record itself. The
  // weekly task hears of the same 5 that the counter gains.
  for (const auto& [count, task] : {std::pair(&Core().PlayerGameCount, WeekLyTaskType::PlayGames),
                                    std::pair(&Core().WonGameCount, WeekLyTaskType::GameWin)}) {
    *count += kMore;
    EventManager::Instance().TriggerEvent(Events::WeeklyCardActivityTaskTrigger, WeeklyCardTask{task, kMore});
  }
  Save<DataModule::PlayerCoreData>();
}

// Through all shapes of boards that the open arenas have.
void ChangeMap() {
  const int arenas = ArenaManager::Instance().GetUnLockArenaCount();
  // With fewer than two open arenas there is no shape to go to, as the round begins at 2.
  if (arenas < 2) return;
  std::string& id = CheatManager::polygonMapId;
  // The id made below joins the shape and the count of open arenas, two digits each, so dividing
  // by 100 leaves the shape. With 3 arenas an empty id counts as shape 3 and becomes 0203; then
  // come 0303 and 0203 again.
  const int shape = id.empty() ? arenas : ToolModule::StringTool::ToInt(id) / 100;
  const auto twoDigits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
  id = twoDigits(shape + 1 > arenas ? 2 : shape + 1) + twoDigits(arenas);
  engine::Log::Info("PoloMap = " + id);
}

void RefreshDailyShop() {
  ShopManager::Instance().RefreshUserDailyData();
  EventManager::Instance().TriggerEvent(Events::RefreshDailyItem);
  EventManager::Instance().TriggerEvent(Events::RefreshUserDailyData);
}

void DeleteAccount() {
  // Both callbacks restart the app, and the string that the second one gets isn't used.
  const auto restart = [] { ToolModule::AppRestartTool::RestartApp(); };
  CloudSaveManager::Instance().DeleteAccount(restart, [restart](const std::string&) { restart(); });
}

// The member pointer picks the counter to raise by 50. Without a current clash nothing is raised
// here, yet the save still runs, which keeps the weekly counters that "WeeClashPrePVPNum +50"
// changes beforehand.
void ChangeClash(int DataModule::SingleWeeklyClashData::*battles) {
  constexpr int kMore = 50;
  if (const auto clash = SeasonManager::Instance().GetCurrentWeeklyClashData()) (*clash).*battles += kMore;
  Save<DataModule::PlayerCoreData>();
}

// A new card, or copies of one when there is none left.
void GetCard() {
  HeroCardManager& cards = HeroCardManager::Instance();
  if (cards.HasAllCard()) return cards.UserCardRandomGetFive();
  cards.GetNewCardData();
  CheckStayGetRewardManager::Instance().GetLastCardAndShowPanel(false);
}

// What a log is asked for can only be read where it is written.
template <void (*Write)()>
void Logged() {
  // Opening the log first puts the line keeper in place, so what Write logs can be kept for the
  // window. The function is a template argument because a table entry is a plain pointer, which
  // can't carry a capture.
  DeveloperTools::OpenDebug();
  Write();
}

}  // namespace

// Built once, on the first call. The keys are views of literals, which live as long as the
// program. "GetCoin +20000" depends on the moment: in battle it gives 10000 battle coins, outside
// 20000 of OutSideCoin. The last five entries aren't captions of the cheat panel.
const std::map<std::string_view, void (*)()>& DeveloperActions::All() {
  static const std::map<std::string_view, void (*)()> all{
      {"GetBox", [] { BoxManager::Instance().GetBoxByNowPlayEdArenaID(); }},
      {"GetCrystal +1000", [] { Grant(ResourcesId::Crystal, 1000); }},
      {"GetCoin +20000",
       [] { CoreGameManager::Gaming ? ChangeBattleCoins(10000) : Grant(ResourcesId::OutSideCoin, 20000); }},
      {"GetAbilityStone +20000", [] { Grant(ResourcesId::AbilityStone, 20000); }},
      {"GetDiamond +2000", [] { Grant(ResourcesId::Diamond, 2000); }},
      {"GetWood +2000", [] { Grant(ResourcesId::Wood, 2000); }},
      {"GetTrophy +20", [] { AddTrophy(20); }},
      {"GetTrophy +50", [] { AddTrophy(50); }},
      {"GetTrophy +500", [] { AddTrophy(500); }},
      {"GetExp +20", [] { Grant(ResourcesId::Exp, 20); }},
      {"AddPlayerWonCount +5",
       [] {
         // Both counters rise, as a won game is also a played one. No weekly task is told, unlike
         // in AddWinMatchCount.
         Core().WonGameCount += 5;
         Core().PlayerGameCount += 5;
         Save<DataModule::PlayerCoreData>();
       }},
      {"WeeClashPVPNum +50", [] { ChangeClash(&DataModule::SingleWeeklyClashData::remainingBattleNumber); }},
      {"WeeClashPrePVPNum +50",
       [] {
         Core().PlayerWeeklyPlayGameCount += 50;
         Core().PlayerWeeklyWonGameCount += 50;
         ChangeClash(&DataModule::SingleWeeklyClashData::requirementStatusBattleNumber);
       }},
      {"WeeklyCScore +30", [] { SeasonManager::Instance().ChangeWeeklyClashScores(30); }},
      {"GetHalfExpression", [] { SkinManager::Instance().GMGetExpression(); }},

      {"GameSpeed+1", [] { AddSpeed(1); }},
      {"GameSpeed-1", [] { AddSpeed(-1); }},
      {"GoldCardTest", [] { CoreGameManager::goldCardTest = !CoreGameManager::goldCardTest; }},
      {"AddOffsetHours", [] { TimeManager::Instance().AddOffsetHours(1); }},
      {"AddOffsetDay", [] { TimeManager::Instance().AddOffsetHours(24); }},
      {"ReduceOffsetHours", [] { TimeManager::Instance().AddOffsetHours(-1); }},
      {"ReduceOffsetDay", [] { TimeManager::Instance().AddOffsetHours(-24); }},
      {"ClearOffsetHours", [] { TimeManager::Instance().ClearOffsetHours(); }},
      {"ResetZeroTime", ResetZeroTime},
      {"Show All AB", Logged<[] { SDKModule::ABTestManager::Instance().ShowAllAB(); }>},
      {"Show Interstitial Debug Info", Logged<[] { BattleGameManager::LogInterstitialDebugInfo(); }>},
      {"NoWatchAd", [] { CheatManager::noWatchAd = !CheatManager::noWatchAd; }},
      {"LineArenaUnLockNext", [] { LineArenaUnLockNext(false).Forget(); }},
      {"UnLockAllProp",
       [] {
         ForAllArtifacts([](auto& artifact) {
           if (!artifact.IsUnlock()) artifact.AddPropLevel();
         });
       }},
      {"AllPropAdd500Count", [] { ForAllArtifacts([](auto& artifact) { artifact.ChangePropCount(500); }); }},
      {"PropNoCd", [] { CheatManager::propNoCd = !CheatManager::propNoCd; }},
      {"NewMainCity level +20",
       [] {
         Player().playerMainCityData->unLockTileNum += 20;
         Player().playerMainCityData->CheckTitleUpdate(false);
       }},
      {"AddSummonExp",
       [] {
         Grant(ResourcesId::SummonExp, 100);
         EventManager::Instance().TriggerEvent(Events::UpdateSummonProgressUI);
       }},
      {"Clean Server Data", DeleteAccount},
      {"Logout", [] { CloudSaveManager::Instance().Logout(); }},
      {"UnlcokAllCardAndAddCount", [] { AddCopies(500); }},
      {"Talent2.0Cheat",
       [] {
         // isCheat is false for these coins, unlike in the other grants of the table.
         Grant(ResourcesId::OutSideCoin, 2'000'000, false);
         AddCopies(5000);
       }},
      {"PolyMap_ChangeMap", ChangeMap},
      {"RefreshDailyShop", RefreshDailyShop},
      {"ShowAllCutDownInfo", Logged<[] { TimeManager::Instance().ShowAllCutDowmLog(); }>},
      {"ShowUserLableDebug", Logged<[] { UserLableManager::Instance().ShowUserLableDebug(); }>},
      {"AddWinMatchCount", AddWinMatchCount},
      {"AddTaskActivity",
       [] {
         // Without weekly activity data nothing is added, but the save and the red dot check still
         // run.
         if (const auto& activity = Core().userWeeklyActivityData) activity->weeklyProgress.currentActivityLevel += 50;
         Save<DataModule::PlayerCoreData>();
         WeeklyCardActivityManager::Instance().CheckActivityBtnRedDot();
       }},
      {"AddDailySeasonPassScore +50",
       [] {
         int& score = Core().seasonData.PlayerDailyGetSeasonPassScore;
         // Held at 500: from 480 a press gives 500 and not 530.
         score = std::min(score + 50, 500);
         Save<DataModule::PlayerCoreData>();
       }},
      {"Login Game Center",
       [] {
         SDKModule::GameCenterManager::Instance().AllowGameCenter();
         SDKModule::GameCenterManager::Instance().Authenticate();
       }},
      {"Test AppOpen Event", [] { SDKModule::ReportEventsManager::Instance().AppOpenEvent(); }},

      {"Add Coin +5000", [] { ChangeBattleCoins(5000); }},
      {"BattleWin", [] { EndBattle(true); }},
      {"BattleFail", [] { EndBattle(false); }},
      {"GetCard", GetCard},
      {"LogTutorialStepStatus", Logged<LogTutorialStepStatus>}};
  return all;
}

void DeveloperActions::Run(std::string_view name) {
  const auto action = All().find(name);
  if (action == All().end()) return engine::Log::Error("No action is called " + std::string(name));
  action->second();
}

// --- Trophies

static void CheckRank() {
  DataManager::Instance().CheckDanChange(true);
  DataManager::Instance().CheckDanCount();
}

// Sets the count outright, where Grant adds to it. For trophies the highest count can rise but not
// fall: with a highest of 300, a balance of 250 leaves 300 and one of 340 raises it to 340.
void DeveloperActions::SetBalance(std::string_view id, int count) {
  UserResourcesManager::Instance().SetResourceCount(id, count);
  if (id != ResourcesId::Trophy) return;
  Core().TheHighestTrophy = std::max(Core().TheHighestTrophy, engine::BigInt(count));
  Save<DataModule::PlayerCoreData>();
}

// The arena gets the number first, since its new state decides the path. If it is full,
// LineArenaUnLockNext sums up the whole balance, so no Grant is needed. Otherwise the balance
// grows by the number, and the rank check follows.
void DeveloperActions::AddTrophy(int number) {
  ArenaManager& arenas = ArenaManager::Instance();
  const std::string arena = arenas.GetNowPlayArenaInfo().id;
  arenas.ChangeArenaTrophy(arena, number, true);
  if (arenas.GetArenaIsCollectAllTrophy(arena)) return LineArenaUnLockNext(true).Forget();
  Grant(ResourcesId::Trophy, number);
  CheckRank();
  EventManager::Instance().TriggerEvent(Events::UpdateMainTowerItemLevelDes);
}

// AddTrophy passes true, as it has just filled an arena; the cheat button passes false and has the
// filling done here too. The balance is worked out anew even when no arena is left to open.
engine::Task<> DeveloperActions::LineArenaUnLockNext(bool isAddTrophyUnLock) {
  ArenaManager& manager = ArenaManager::Instance();
  const auto& arenas = Player().playerArenaData->userArenaDataList;
  const int last = static_cast<int>(arenas.size()) - 1;
  // Walks back to the last arena that has all its trophies; -1 means that none is full.
  int done = last;
  while (done >= 0 && !manager.GetArenaIsCollectAllTrophy(arenas[static_cast<std::size_t>(done)]->arenaID)) --done;
  // Skipped when the last arena is full, and also when there is just one arena.
  if (std::max(done, 0) != last) {
    // Say there are 5 arenas, and 0 and 1 are full: done is 1 and filled is 2. With true, arena 2
    // opens; with false, arena 2 is filled and arena 3 opens. With 0 to 3 full both indices are 4,
    // because the clamp keeps opened within the list.
    const int filled = done + 1, opened = std::clamp(filled + (isAddTrophyUnLock ? 0 : 1), 0, last);
    if (!isAddTrophyUnLock) {
      DataModule::UserArenaData& arena = *arenas[static_cast<std::size_t>(filled)];
      arena.trophyNum = DataManager::GlobalInfo->arenaInfos.Get(arena.arenaID).completeTrophyRequire;
    }
    manager.UnLockArena(arenas[static_cast<std::size_t>(opened)]->arenaID);
    EventManager::Instance().TriggerEvent(Events::CheatCheckUnLocakArenaAbout);
    Save<DataModule::PlayerArenaData>();
  }
  int trophies = 0;
  // Counted after the unlock, so that a newly opened arena can take part.
  const int open = manager.GetUnLockArenaCount();
  for (int i = 0; i < open && i <= last; ++i) {
    const std::string& id = arenas[static_cast<std::size_t>(i)]->arenaID;
    // Open arenas before the last open one count with their full requirement, the last one with
    // the trophies it holds. Requirements of 100 and 200 and then 40 held give 340.
    trophies += i + 1 < open ? DataManager::GlobalInfo->arenaInfos.Get(id).completeTrophyRequire
                             : manager.GetArenaTrophyNumber(id);
  }
  SetBalance(ResourcesId::Trophy, trophies);
  CheckRank();
  // The lobby shows the new arena.
  if (auto* lobby = MetaGameManager::Existing()) {
    // Without a lobby, or with no panel found for ShowMainPanel, there is nothing to draw again
    // and the task ends.
    if (UIFramework::UIPanel* page = lobby->TryGetCurrentMetaChildPanel(Events::ShowMainPanel)) co_await page->Show({});
  }
}

void DeveloperActions::LogTutorialStepStatus() {
  std::string text = "========== [Tutorial] 引导完成状态 ==========\n";
  for (const auto& [name, id] : StrConstants::TutorialIds::All().Rows()) {
    const bool done = Wayfinch::TutorialManager::Instance().IsStepComplete(id);
    text += engine::Format("{0} ({1}) = {2}\n", name, id, done ? "✓完成" : "未完成");
  }
  // The text is gathered first and logged in one call, so that other lines can't fall between the
  // steps.
  ToolModule::DebugExtend::Log(text + std::string(46, '='));
}

}  // namespace GameModule

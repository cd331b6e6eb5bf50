/*
 * Holds the rules for reading, paying and changing the player's balances. AddResourceCount and
 * LoseResourceCount work out a new total and hand it to SetResourceCount, which writes it to the
 * record and then tells the bar and the registered listeners. Pay builds on these: it checks the
 * price, takes it and asks for a save. Levels aren't stored here but looked up from the experience
 * balances. Before the records are loaded, balances read as 0 and changes are dropped with a
 * warning, while Init already needs the records.
 */
#include "game/meta/progression/UserResourcesManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/BigIntegerTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalSummonInfo.h"
#include "game/data/tables/UserLevelInfo.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/TipManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::LocTermKeys;
using StrConstants::PanelPaths;
using StrConstants::ResourcesId;
using ToolModule::BigIntegerTool::ToShortString;

namespace {

// Null before the records are loaded.
DataModule::PlayerResourceData* Record() {
  return DataManager::newUserData ? DataManager::newUserData->playerResourcesData.get() : nullptr;
}

// Without a record this is 0, so CanPay refuses a price above 0 until the records are there.
engine::BigInt Balance(std::string_view id) {
  const auto* record = Record();
  return record ? record->GetResourceCount(id) : engine::BigInt();
}

// A change needs both the loaded record and a row in the table of base assets. The second name is
// that of the calling method and only serves the log.
bool HasBalance(std::string_view id, std::string_view change) {
  if (Record() && DataManager::GlobalInfo->baseAssetInfos.Find(id)) return true;
  engine::Log::Warning(
      engine::Format("[UserResourcesManager] {0} 跳过：Manager 未初始化或资源 ID 不存在: {1}", change, id));
  return false;
}

// What the player reads when a price finds too little, and whether the shop sells it.
struct Missing {
  std::string_view id, text;
  // False leaves the player with the tip alone: Pay then doesn't send the event that leads to the
  // shop.
  bool sold = true;
};
constexpr Missing kMissing[] = {{ResourcesId::OutSideCoin, LocTermKeys::TipPanel_NotEnoughMoney},
                                {ResourcesId::Diamond, LocTermKeys::TipPanel_NotEnoughDiamond},
                                {ResourcesId::Wood, LocTermKeys::TipPanel_NotEnoughWood},
                                {ResourcesId::AbilityStone, LocTermKeys::AbilitySystem2_NotEnoughStone},
                                {ResourcesId::Crystal, LocTermKeys::TipPanel_NotEnoughDivineCrystal, false},
                                {"", LocTermKeys::TipPanel_NotEnoughNumber, false}};

const Missing& MissingOf(std::string_view id) {
  // The first match wins, and a row without an id matches whatever is asked for. Such a row has to
  // exist and stay last: further up it would hide the rows below it, and without it the search
  // could end past the table, which is dereferenced unchecked.
  return *std::ranges::find_if(kMissing, [id](const Missing& row) { return row.id == id || row.id.empty(); });
}

// Of the last row that so much reaches; rows rise. -1 below the first.
template <class Row>
int LevelOf(const DataModule::RowList<Row>& rows, int Row::*need, const engine::BigInt& amount) {
  // Searching from the top makes the first hit the highest level. With needs of 0, 100 and 300, an
  // amount of 250 fails the last row and stops at the second, whose own level field is returned,
  // not its index. The counter runs one ahead of the index because an unsigned index would wrap
  // below 0.
  for (std::size_t i = rows.size(); i > 0; --i) {
    if (rows[i - 1].*need <= amount) return rows[i - 1].level;
  }
  return -1;
}

}  // namespace

engine::Task<> UserResourcesManager::Init() {
  // Refilled records can hold other balances without passing through SetResourceCount, so the bar
  // has to be drawn anew.
  DataManager::Instance().onRecordRefilled.Add(this, &UserResourcesManager::RefreshResourcesUI);
  engine::BigInt& highest = DataManager::newUserData->playerCoreData->TheHighestTrophy;
  // Fills in a highest count that was never set: 0 with 420 trophies now becomes 420. A stored 500
  // stays, even if the player has dropped to 420.
  if (highest < 1) highest = Trophy();
  co_return;
}

// --- Balances

engine::BigInt UserResourcesManager::Trophy() const {
  return Balance(ResourcesId::Trophy);
}
engine::BigInt UserResourcesManager::OutSideCoin() const {
  return Balance(ResourcesId::OutSideCoin);
}
engine::BigInt UserResourcesManager::Diamond() const {
  return Balance(ResourcesId::Diamond);
}
engine::BigInt UserResourcesManager::Wood() const {
  return Balance(ResourcesId::Wood);
}
engine::BigInt UserResourcesManager::AbilityStone() const {
  return Balance(ResourcesId::AbilityStone);
}
engine::BigInt UserResourcesManager::Crystal() const {
  return Balance(ResourcesId::Crystal);
}
engine::BigInt UserResourcesManager::Exp() const {
  return Balance(ResourcesId::Exp);
}
engine::BigInt UserResourcesManager::SummonExp() const {
  return Balance(ResourcesId::SummonExp);
}

int UserResourcesManager::GetResourceCount(std::string_view id) const {
  return Balance(id).ToInt();
}

int UserResourcesManager::GetExpLEvel(const engine::BigInt& exp) const {
  return LevelOf(DataManager::GlobalInfo->UserLevelInfos, &DataModule::UserLevelInfo::exp, exp);
}

int UserResourcesManager::GetSummonLevel(const engine::BigInt& summonExp) const {
  return LevelOf(DataManager::GlobalInfo->summonInfoList, &DataModule::GlobalSummonInfo::summonExp, summonExp);
}

std::vector<std::string> UserResourcesManager::GetResourcesCountList() const {
  std::vector<std::string> counts;
  for (const engine::BigInt& balance : {OutSideCoin(), Diamond(), Wood(), AbilityStone(), Crystal()}) {
    counts.push_back(ToShortString(balance));
  }
  return counts;
}

int UserResourcesManager::OneVideoGetCoinNumber(bool useMinValue) const {
  constexpr int kLeast = 100;
  // This is 200 in whatever arena. Otherwise it is twice the arena's figure but at least 100: a
  // figure of 30 gives 100, one of 400 gives 800.
  if (useMinValue) return 2 * kLeast;
  return std::max(kLeast, 2 * ArenaManager::Instance().GetNowPlayArenaInfo().playDiamondRequire());
}

// --- Paying

bool UserResourcesManager::CanPay(std::string_view id, const engine::BigInt& price) const {
  // A price of 0 or less can be paid with an empty balance, and even before the records are
  // loaded.
  return price <= 0 || Balance(id) >= price;
}

bool UserResourcesManager::Pay(std::string_view id, const engine::BigInt& price, CurrencyTransactionSceneType type) {
  if (!CanPay(id, price)) {
    TellMissing(id);
    if (MissingOf(id).sold) EventManager::Instance().TriggerEvent(Events::JumpToPrimaryResBuy, std::string(id));
    return false;
  }
  // Something free takes nothing and reports nothing, but still goes on to the save, since goods
  // may follow it too. CanPay has passed, so the floor in LoseResourceCount doesn't come into play
  // here.
  if (price > 0) LoseResourceCount(id, price, false, type);
  SDKModule::CloudSaveManager::Instance().SaveAtOnce();
  return true;
}

void UserResourcesManager::TellMissing(std::string_view id) {
  UIModule::TipManager::ShowTip(ToolModule::StringTool::GetLocalization(MissingOf(id).text));
}

// --- Changes

void UserResourcesManager::AddResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                                            CurrencyTransactionSceneType type, bool isIap,
                                            CurrencyType currencyUsedType) {
  if (!HasBalance(id, "AddResourceCount")) return;
  const bool isExp = id == ResourcesId::Exp;
  // The old level has to be read before the balance changes, or the comparison below would find no
  // rise. For other resources the 0 isn't used.
  const int level = isExp ? ExpLevel() : 0;
  SetResourceCount(id, Balance(id) + count);
  if (isExp && ExpLevel() > level) SDKModule::ReportEventsManager::Instance().ExpUpGradeRbi(false);
  if (id == ResourcesId::Trophy) {
    ArenaManager::Instance().RecordWonTrophyCount(count.ToInt(), isCheat);
    engine::BigInt& highest = DataManager::newUserData->playerCoreData->TheHighestTrophy;
    // The highest count only rises: with 500 on record, 480 changes nothing, while 510 replaces it
    // and is saved. Trophies are read again here because the balance has just changed.
    if (const engine::BigInt now = Trophy(); now > highest) {
      highest = now;
      SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
    }
  }
  // A change of 0 has still gone through SetResourceCount, so the listeners were told; only the
  // report is left out.
  if (count == 0) return;
  SDKModule::ReportEventsManager::Instance().ItemTransaction(id, true, type, count.ToInt(), currencyUsedType);
}

void UserResourcesManager::LoseResourceCount(std::string_view id, const engine::BigInt& count, bool isCheat,
                                             CurrencyTransactionSceneType type) {
  if (!HasBalance(id, "LoseResourceCount")) return;
  // Losing 50 out of 30 leaves 0, not -20. The weekly task and the report below still get the 50
  // that was asked for.
  SetResourceCount(id, std::max(Balance(id) - count, engine::BigInt()));
  TellSpent(std::string(id), count.ToInt()).Forget();
  // Without a transaction type the loss isn't reported, though it has already counted for the
  // weekly tasks.
  if (type == CurrencyTransactionSceneType::none || count == 0) return;
  SDKModule::ReportEventsManager::Instance().ItemTransaction(id, false, type, count.ToInt(), CurrencyType::gems);
}

void UserResourcesManager::SetResourceCount(std::string_view id, const engine::BigInt& count) {
  if (!HasBalance(id, "SetResourceCount")) return;
  // Despite its name this gets the new total, not the difference. It comes before the telling, so
  // that a listener that reads a balance or a level finds the new one.
  Record()->ChangeResourceCount(id, count);
  TellBalance(std::string(id), count).Forget();
}

// Both run through before they return; as tasks they keep a listener's failure to themselves, and the log has it.
engine::Task<> UserResourcesManager::TellBalance(std::string id, engine::BigInt count) {
  RefreshResourcesUI();
  if (const auto* actions = _userResourceChangeActionDict.Find(id)) {
    // It may register another, which moves the list.
    const auto call = *actions;
    // Listeners get the shortened text. One that needs the exact amount or the level has to ask
    // the manager, as the red dot of the level rewards does.
    call(ToShortString(count));
  }
  if (id == ResourcesId::Wood) EventManager::Instance().TriggerEvent(Events::UpdateUpgradeMainTowerTextUI);
  co_return;
}

engine::Task<> UserResourcesManager::TellSpent(std::string id, int count) {
  using DataModule::WeekLyTaskType;
  // Only coins, gems and wood count for a weekly task; spending another resource passes through
  // without an event.
  for (const auto& [spent, task] : {std::pair(ResourcesId::OutSideCoin, WeekLyTaskType::CostCoin),
                                    std::pair(ResourcesId::Diamond, WeekLyTaskType::CostDiamonds),
                                    std::pair(ResourcesId::Wood, WeekLyTaskType::CostWood)}) {
    if (id == spent)
      EventManager::Instance().TriggerEvent(Events::WeeklyCardActivityTaskTrigger, WeeklyCardTask{task, count});
  }
  co_return;
}

// --- The bar

std::string UserResourcesManager::UserResourcesPanelPath() {
  return StrConstants::PathInArt(PanelPaths::UserResourcesPanel, PanelPaths::NewUserResourcesPanel);
}

engine::Task<> UserResourcesManager::ShowUserResourcesPanel() {
  // The panel is fetched once and then kept, so the choice between the old and the new art is made
  // with the first successful fetch.
  if (!_userResourcesPanel)
    _userResourcesPanel = co_await UIFramework::UIManager::Instance().GetPanel(UserResourcesPanelPath());
  if (!_userResourcesPanel) co_return;
  // Showing isn't awaited: the flag below is set without waiting for the panel to finish.
  _userResourcesPanel->Show({GetResourcesCountList()}).Forget();
  UserResourcesPanelIsShow = true;
}

void UserResourcesManager::HideUserResourcesPanel() {
  if (!_userResourcesPanel) return;
  // The panel is only hidden and the reference stays, so it can be shown again without another
  // fetch.
  _userResourcesPanel->Hide();
  UserResourcesPanelIsShow = false;
}

void UserResourcesManager::RefreshResourcesUI() {
  // Does nothing until the panel was fetched once. After that a hidden panel is updated too.
  if (_userResourcesPanel) _userResourcesPanel->UpdateInfo({GetResourcesCountList()});
}

}  // namespace GameModule

/*
 * Turns moments in a player's progress, shopping and cards into analytics events. The report
 * methods do their work inside TryReport, which runs it at once and only while player data is
 * loaded, so helpers such as Player() and DanLevel() can dereference that data without a check.
 * Reports take one of two shapes: DesignEvent joins a name and its values with colons into one
 * text, while Custom sends a name with a JSON context. Both end in BFSDKManager::TrackCustomEvent.
 * Reports read the player's state as it is at the call, so they have to be sent after the change
 * they tell of.
 */
#include "game/meta/reports/ReportEventsManager.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/core/abtest/Modes.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/publisher/BFSDKManager.h"

namespace SDKModule {

using DataModule::DataManager;
using engine::NumberText;

// Runs the report before returning, so lambdas may capture string views and references of the
// caller.
void TryReport(const std::function<void()>& report) {
  try {
    // Without a player the report is dropped silently; nothing is queued for later.
    if (DataManager::newUserData) report();
  } catch (const engine::Cancelled&) {
    // Cancellation has to reach the caller. Without this handler the catch-all below would swallow
    // it and log it as a failed report.
    throw;
  } catch (...) {
    engine::Log::Exception(engine::Log::CurrentException(), "a report");
  }
}

// Goes through the short decimal text, because widening a float directly would show its rounding
// error: 3.2f becomes about 3.2000000477 as a double. Text that can't be parsed gives NaN.
engine::JsonValue ReportNumber(float value) {
  return engine::ParseDouble(NumberText(value)).value_or(std::numeric_limits<double>::quiet_NaN());
}

namespace {

// Built during static initialisation. The flag it is given is constant-initialised to false, so it
// is ready by then.
const Modes::Entry olderArenas("OlderArenaProcess", ReportEventsManager::olderArenaProcess);

// Needs a loaded player; call it only from inside TryReport.
const DataModule::NewUserData& Player() {
  return *DataManager::newUserData;
}

int UserExpLevel() {
  return GameModule::UserResourcesManager::Instance().ExpLevel();
}
int DanLevel() {
  return Player().playerArenaData->DanNum;
}
int MaxArenaLevel() {
  return BFSDKManager::UnlockedArenas();
}

// Of the cards that the player has, cut to one decimal; with a new one that is on its way.
float CardAverage(int newCards) {
  // A new card enters both sum and count, so it weighs as one card of level 1. With cards of level
  // 3 and 4 and one new card, the sum is 8 and the count 3.
  int sum = newCards, count = newCards;
  for (const auto& card : Player().playerCardData->userHeroCardDataList) {
    if (!card->IsUnlock()) continue;
    sum += card->level;
    ++count;
  }
  engine::Log::Info("总卡牌等级" + std::to_string(sum) + " 卡牌个数" + std::to_string(count));
  // With no cards the division would give NaN, and casting that to int is undefined.
  if (count == 0) return 0;
  const float average = static_cast<float>(sum) / static_cast<float>(count);
  // The cast cuts and doesn't round: 8 / 3 = 2.66 becomes 26, then 2.6.
  return static_cast<float>(static_cast<int>(average * 10.f)) / 10.f;
}

void Custom(std::string name, engine::JsonValue context = engine::JsonValue::Object()) {
  BFSDKManager::Instance().TrackCustomEvent(std::move(name), std::move(context));
}

int TalentLevel(std::string_view id) {
  return Player().playerMainCityData->playerTalentLevel.Get(id);
}

}  // namespace

engine::Task<> ReportEventsManager::Init() {
  // The subscription holds this object's address, so the manager has to outlive it.
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::PlayerUseProp, this,
                                                       &ReportEventsManager::PlayerUsesProp);
  co_return;
}

// Builds one text such as "LevelUp:12:3:5:2.6". An empty value is left out together with its
// colon, so the values after it move one place forward.
void ReportEventsManager::DesignEvent(std::string_view eventName, const std::vector<std::string>& values) {
  std::string text(eventName);
  for (const std::string& value : values) {
    if (!value.empty()) text += ":" + value;
  }
  BFSDKManager::Instance().TrackCustomEvent(std::move(text));
}

// The first value depends on the event: the player's level for progress events, the talent's level
// for the tower upgrades.
void ReportEventsManager::ProgressEvent(std::string_view eventName, int first, float cards) {
  DesignEvent(eventName,
              {std::to_string(first), std::to_string(DanLevel()), std::to_string(MaxArenaLevel()), NumberText(cards)});
}

// Arena ids count from 1000, so "1003" gives 3. A battle without an arena counts as arena 1, and
// so does the case where nobody has set getBattleFigures, since Battle() then returns empty
// figures.
int ReportEventsManager::ArenaOfBattle() const {
  constexpr int kBase = 1000;
  const std::string arena = Battle().arena;
  return arena.empty() ? 1 : ToolModule::StringTool::ToInt(arena) - kBase;
}

// --- The player's way

void ReportEventsManager::ExpUpGradeRbi(bool isGetSuccess) {
  // The flag becomes 1 or 0 new cards for CardAverage, so a card just won counts although it may
  // not be in the player's list yet.
  if (olderArenaProcess) TryReport([=] { ProgressEvent("LevelUp", UserExpLevel(), CardAverage(isGetSuccess)); });
}
void ReportEventsManager::DanUpGradeRbi() {
  TryReport([] { ProgressEvent("RankPromoted", UserExpLevel(), CardAverage(0)); });
}
void ReportEventsManager::UnLockNewArenaRbi() {
  TryReport([] { ProgressEvent("NewArenaUnlock", UserExpLevel(), CardAverage(0)); });
}
void ReportEventsManager::MainTowerUpgradeAttackRbi() {
  TryReport([] { ProgressEvent("MainCityUpgradeAttack", TalentLevel("1001"), CardAverage(0)); });
}
void ReportEventsManager::MainTowerUpgradeHpRbi() {
  TryReport([] { ProgressEvent("MainCityUpgradeHp", TalentLevel("1002"), CardAverage(0)); });
}
void ReportEventsManager::MainTowerUpgradeCdRbi() {
  TryReport([] { ProgressEvent("MainCityUpgradeAttackSpeed", TalentLevel("1003"), CardAverage(0)); });
}
void ReportEventsManager::ArenaUnLockRbi() {
  TryReport([] { BFSDKManager::Instance().SetCustomAttribute("custom_unlock_arena", MaxArenaLevel()); });
}
void ReportEventsManager::ChangeNameRbi() {
  TryReport([] { DesignEvent("ChangeName", {Player().playerCustomizationData->playerName}); });
}
void ReportEventsManager::ShopOpenedEvent() {
  TryReport([] { Custom("shop_opened", Json::Object{{"manArenaIndex", MaxArenaLevel()}}); });
}

// Gives each card in the table a zeroed record, once: as soon as the dictionary holds anything, it
// returns without saving. Cards that join the table later get no record here, which is why
// AppOpenEvent copes with missing ones.
void ReportEventsManager::EnsureCardBattleStatisticsInitialized() {
  const auto& player = DataManager::newUserData;
  if (!player || !player->playerCoreData || !player->playerCoreData->cardBattleStatisticsDic.empty()) return;
  for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
    if (!card.id.empty()) player->playerCoreData->cardBattleStatisticsDic.TryAdd(card.id);
  }
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

void ReportEventsManager::AppOpenEvent() {
  TryReport([] {
    EnsureCardBattleStatisticsInitialized();
    const auto& cards = Player().playerCardData->userHeroCardDataList;
    Json::Object collection{
        {"unlocked_deck", std::ranges::count_if(cards, [](const auto& card) { return card->IsUnlock(); })}};
    auto& statistics = Player().playerCoreData->cardBattleStatisticsDic;
    for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
      auto* counted = statistics.Find(card.id);
      // A card can't have been used in more games than it could have been, so the possible count
      // is raised to the used one: 7 used of 5 possible becomes 7 of 7. This changes the player's
      // own record, not just the report.
      if (counted) counted->nbrGamePossible = std::max(counted->nbrGamePossible, counted->nbrGameUsed);
      // A card without a record is reported with default figures, so the collection still covers
      // the whole table.
      const auto battles = counted ? *counted : DataModule::CardBattleStatisticsData();
      collection.Set(card.enName, Json::Object{{"nbr_game_used", battles.nbrGameUsed},
                                               {"nbr_game_possible", battles.nbrGamePossible},
                                               {"nbr_win", battles.nbrWin}});
    }
    // The collection travels as written JSON text, a single value of the context, not as a nested
    // object.
    Custom("app_open", Json::Object{{"collection", Json(std::move(collection)).Write(true)}});
  });
}

void ReportEventsManager::ChainStartEvent() {
  // Passes an explicit null in place of Custom's default empty object.
  TryReport([] { Custom("chain_start", nullptr); });
}

void ReportEventsManager::ChainEndEvent() {
  TryReport([] {
    const DataModule::GiftChain2Data& chain = Player().playerShopData->giftChain2Data;
    int opened = 0, paid = 0;
    for (const auto& [step, state] : chain.giftChainBuyIdDic) {
      // A negative state means that the step doesn't count as opened; 0 and above do.
      if (state < 0) continue;
      ++opened;
      const auto* row = DataManager::GlobalInfo->globalGiftChainInfos_chain2.Find(step);
      // A step counts as paid only if its row is still in the table and its product isn't the free
      // one. With states 0, 1 and -1, where the first step is free and the second is sold, opened
      // is 2 and paid is 1.
      paid += row && row->iapId != StrConstants::GiftChainIds::Free;
    }
    Custom("chain_end",
           Json::Object{{"nbr_opening", opened}, {"nbr_paid_opening", paid}, {"order", chain.chainStartCount}});
  });
}

void ReportEventsManager::TrackOfferShown(std::string_view productId, std::string_view placement) {
  if (productId.empty()) return;
  TryReport([=] {
    const auto& bought = Player().playerShopData->allIAPRecords;
    const auto record = std::ranges::find(bought, productId, &DataModule::IAPRecord::productId);
    Json::Object context{{"product_id", productId},
                         {"purchase_count", record == bought.end() ? 0 : record->PurchaseCount}};
    const auto& products = DataManager::GlobalInfo->iapInfoList;
    const auto product = std::ranges::find(products, productId, &DataModule::GlobalIAPInfo::googleProductId);
    // A product missing from the table is still reported, only without name, price and currency.
    if (product != products.end()) {
      // Keeps what follows the last dot: "a.b.pack" gives "pack". Without a dot, rfind returns
      // npos, adding 1 wraps to 0, and the whole id is kept.
      context.Set("product_name", product->id.substr(product->id.rfind('.') + 1));
      context.Set("price", product->price);
      context.Set("currency", "USD");
    }
    if (!placement.empty()) context.Set("placement", placement);
    Custom("offer_shown", std::move(context));
  });
}

// --- Cards

void ReportEventsManager::UnlockedUnitEvent() {
  TryReport([] { Custom("unlocked_unit"); });
}
void ReportEventsManager::UnitUpgradeEvent() {
  TryReport([] { Custom("unit_upgrade"); });
}

// Card ids are shifted by 9000 in this event, so card "12" is sent as 9012.
void ReportEventsManager::GetNewCardRbi(std::string_view cardID) {
  constexpr int kBase = 9000;
  TryReport([=, this] {
    DesignEvent("CardUnlock",
                {std::to_string(ToolModule::StringTool::ToInt(std::string(cardID)) + kBase),
                 std::to_string(UserExpLevel()), std::to_string(DanLevel()), std::to_string(ArenaOfBattle())});
  });
}

void ReportEventsManager::UpgradeCardRbi(std::string_view cardID) {
  TryReport([=] {
    const auto card = Player().playerCardData->userHeroCardDataDic.Get(cardID);
    const auto* row = DataManager::GlobalInfo->heroCardInfos.Find(cardID);
    // Thrown only to leave the report: TryReport catches and logs it, and no event is sent.
    if (!card || !row) throw engine::ArgumentError("there is no card " + std::string(cardID));
    // The level has risen already, so the price is worked out from the one before. For a card now
    // at level 5, card_level is 4 and coins_spent is the formula's value for 4.
    const int before = card->level - 1;
    const auto& price =
        DataManager::GlobalInfo->formulaInfos.Get(StrConstants::FormulasInfoIds::UpgradeCardRequireCoin);
    Custom("card_upgraded",
           Json::Object{{"league", DanLevel()},
                        {"card_name", row->enName},
                        {"card_level", before},
                        {"new_level", card->level},
                        {"coins_spent", ToolModule::FormulaTool::EvaluateFormula(price.priceFormula, before).ToInt()}});
  });
}

}  // namespace SDKModule

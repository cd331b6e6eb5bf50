// How battles begin and end: who fought with what, and how it went.
#include <algorithm>

#include "engine/base/Number.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"

namespace SDKModule {

using DataModule::DataManager;
using DataModule::Quality;
using DataModule::RareLevel;
using engine::JsonValue;
using GameModule::GameType;

namespace {

// As the battles' own enumeration, which lies above.
constexpr GameType kArena{0}, kCity{1}, kClash{2};

// Needs loaded records, as nothing is checked here.
const DataModule::NewUserData& Player() {
  return *DataManager::newUserData;
}

// The text names the kind of battle and not the moment: OnGameFinish sends the same "game_start"
// names as OnGameStart.
std::string ModeOf(GameType type) {
  return type == kArena   ? "game_start"
         : type == kCity  ? "game_start_fief"
         : type == kClash ? "game_start_weeklyclash"
                          : "";
}

// Whatever isn't one of the three named rarities becomes "Common", even a value outside the
// enumeration. LoadoutJson therefore checks the range before it asks.
std::string RarityText(RareLevel rarity) {
  return rarity == RareLevel::SR     ? "Rare"
         : rarity == RareLevel::SSR  ? "Epic"
         : rarity == RareLevel::SSSR ? "Legend"
                                     : "Common";
}

// Reports carry such a list as one text value, not as a nested list.
std::string Text(JsonValue::List list) {
  return JsonValue(std::move(list)).Write(true);
}

bool CanBeUpgraded(const DataModule::UserHeroCardData& card) {
  using Cards = GameModule::HeroCardManager;
  // All three have to hold. If the next level takes 10 copies and 500 coins, 12 copies with 450
  // coins aren't enough, and neither is a full purse for a locked card.
  return card.IsUnlock() && card.Count() >= Cards::GetCardUpgradeConsumption(card) &&
         GameModule::UserResourcesManager::Instance().OutSideCoin() >= Cards::GetCardUpgradePrice(card);
}

// All cards that the player has a record of, each as what is told of it.
template <class Tell>
std::string CardsText(Tell&& tell) {
  JsonValue::List cards;
  // The table sets the order. A card without a record is left out, while a locked one with a
  // record is in.
  for (const auto& row : DataManager::GlobalInfo->heroCardInfos) {
    if (const auto card = Player().playerCardData->userHeroCardDataDic.Get(row.id)) cards.push_back(tell(row, *card));
  }
  return Text(std::move(cards));
}

std::vector<std::string> BattleDeckIds() {
  std::vector<std::string> ids;
  // Table rows and records are keyed by text, so the numbers of the deck are turned into text for
  // comparing and looking up.
  for (const int id : Player().playerCardData->GetBattleCardIDList()) ids.push_back(std::to_string(id));
  return ids;
}

}  // namespace

void ReportEventsManager::CardCollection() {
  TryReport([] {
    // Each card is held against the whole coin balance. Two upgrades at 500 both count as possible
    // with 600 coins, though only one of them could be bought.
    std::string cards = CardsText([](const auto& row, const auto& card) {
      return Json::Object{{"card_name", row.enName},
                          {"card_level", card.level},
                          {"quantity", card.Count()},
                          {"can_be_upgraded", CanBeUpgraded(card)}};
    });
    BFSDKManager::Instance().TrackCustomEvent(
        "card_collection",
        Json::Object{{"league", Player().playerArenaData->DanNum},
                     {"coins_balance", GameModule::UserResourcesManager::Instance().OutSideCoin().ToInt()},
                     {"cards", std::move(cards)}});
  });
}

// What both ends of a battle tell.
JsonValue::Object ReportEventsManager::BattleContext(GameType gameType, const BattleFigures& battle) {
  const DataModule::PlayerCoreData& core = *Player().playerCoreData;
  int levels = 0;
  // Adds up the levels of the cards in the player's list, whether they are in the deck or not.
  for (const auto& card : Player().playerCardData->userHeroCardDataList) levels += card->level;
  const int arenas = BFSDKManager::UnlockedArenas();
  // Training and feature guides aren't real arena battles: for them the current arena, the games
  // in the arena and the rival's trophies are sent as 0, while the highest arena stays as it is.
  const bool isLesson = battle.isTraining || battle.isFeatureGuide;
  const auto& resources = GameModule::UserResourcesManager::Instance();
  // Both counts become floats before the division, or 30 wins in 40 games would give 0 instead of
  // 0.75. The games in the arena are sent only for arena battles, and the rival's trophies for
  // everything but city battles.
  return {{"pvpattempts", core.PlayerGameCount},
          {"current_league", Player().playerArenaData->DanNum},
          {"currentarenaindex", isLesson ? 0 : arenas},
          {"maxarenaindex", arenas},
          {"level", resources.ExpLevel()},
          {"playerdecksumlevel", levels},
          {"winrate", ReportNumber(static_cast<float>(core.WonGameCount) / static_cast<float>(core.PlayerGameCount))},
          {"trophies", resources.Trophy().ToInt()},
          {"league", Player().playerArenaData->DanNum},
          {"game_count_arena",
           gameType == kArena && !isLesson ? GameModule::ArenaManager::Instance().GetNowPlayArenaGameCount() : 0},
          {"rival_trophies", gameType != kCity && !isLesson ? battle.rivalTrophies : 0}};
}

void ReportEventsManager::OnGameStart(GameType gameType) {
  TryReport([&] {
    // Uses counted before this battle must not turn up in the report of its end, so counting
    // starts anew here.
    ResetArtifactUsageTracking();
    Json::Object context{{"mode", ModeOf(gameType)}};
    for (auto& [name, value] : BattleContext(gameType, Battle())) context.Set(name, std::move(value));
    // Read into a variable of its own first, because the next call moves the context away and the
    // order in which arguments are evaluated isn't fixed.
    const std::string level = context.Get("level").ToText();
    BFSDKManager::Instance().OnGameStarted(level, std::move(context));
  });
}

void ReportEventsManager::OnGameFinish(bool levelComplete, int score, GameType gameType) {
  TryReport([&] {
    // This does more than report: it moves the card counters in the core record on and saves them.
    // Calling it twice for a battle would count the battle twice.
    UpdateCardBattleStatistics(levelComplete, gameType);
    // One copy of the figures serves the whole report, so the context, the loadout and the single
    // counts agree with each other.
    const BattleFigures battle = Battle();
    const DataModule::PlayerCoreData& core = *Player().playerCoreData;
    Json::Object context{{"mode", ModeOf(gameType)},
                         {"pvpstreak", levelComplete ? core.userWinStreak : -core.userLoseStreak}};
    Json::Object common = BattleContext(gameType, battle);
    // Picks entries out of the common part by name. OnGameStart adds that part in one go; here it
    // is split up, so that the result is set after the attempts and the figures of the battle come
    // before the last two entries. A new entry in BattleContext reaches this report only if it is
    // named in one of these calls.
    const auto take = [&](std::initializer_list<const char*> names) {
      for (const char* name : names) context.Set(name, common.Get(name));
    };
    take({"pvpattempts"});
    context.Set("pvpresult", levelComplete ? "win" : "lose");
    take({"current_league", "currentarenaindex", "maxarenaindex", "level", "playerdecksumlevel", "winrate", "trophies",
          "league"});
    const auto tiles = [&](Quality quality) { return battle.tilesByQuality[static_cast<std::size_t>(quality)]; };
    for (auto& [name, value] : Json::Object{{"player_deck", PlayerDeckJson()},
                                            {"loadout", LoadoutJson(battle)},
                                            {"game_use_coin_number", battle.coinsSpent},
                                            {"nbr_units_x", battle.tilesOpened},
                                            {"nbr_units", battle.unitsTrained},
                                            {"nbr_gold_mine", battle.goldMinesUsed},
                                            {"nbr_units_25", tiles(Quality::UnCharted)},
                                            {"nbr_units_50", tiles(Quality::OneStar)},
                                            {"nbr_units_100", tiles(Quality::TwoStar)},
                                            {"nbr_units_250", tiles(Quality::ThreeStar)},
                                            {"first_connect_time", ReportNumber(battle.wildMines.firstConnectTime)},
                                            {"avg_owned_mines", ReportNumber(battle.wildMines.avgOwned)},
                                            {"ownership_switch_count", battle.wildMines.ownershipSwitches},
                                            {"peak_connected_mines", battle.wildMines.peakConnected},
                                            {"artifact_deck", BuildArtifactDeckJson()}}) {
      context.Set(name, std::move(value));
    }
    take({"game_count_arena", "rival_trophies"});
    // Taken out before the context is moved into the call, as at the start.
    const std::string level = context.Get("level").ToText();
    BFSDKManager::Instance().OnGameFinished(levelComplete, score, level, std::move(context));
  });
  // Has to come after the report, since the artifact deck in it is built from these counts.
  ResetArtifactUsageTracking();
}

// By the eight cards of a full deck.
void ReportEventsManager::BattleEndRbi(bool isVictory) {
  TryReport([&] {
    // One eighth, whatever the number of cards: eight cards with 36 levels together give 4.5, and
    // four cards of level 6 give 3, not 6. The rival's levels are divided in the same way, which
    // keeps both sides comparable.
    constexpr float kShare = 0.125f;
    int own = 0;
    for (const auto* row : GameModule::EquipCardInfoManager::Instance().Deck().Cards()) {
      // A card of the deck without a record adds nothing to the sum.
      if (const auto card = Player().playerCardData->userHeroCardDataDic.Get(row->id)) own += card->level;
    }
    DesignEvent("BattleCompleted", {isVictory ? "Win" : "Lose", engine::NumberText(static_cast<float>(own) * kShare),
                                    engine::NumberText(static_cast<float>(Battle().rivalLevels) * kShare),
                                    std::to_string(ArenaOfBattle())});
  });
}

// --- The player's side

std::string ReportEventsManager::PlayerDeckJson() {
  // The ids of the deck are gathered once and kept in the function that is called for the cards.
  // Here "usage" only says whether a card is in the deck, 1 or 0, and not how often it was opened.
  return CardsText([deck = BattleDeckIds()](const auto& row, const auto& card) {
    return Json::Object{{"card_name", row.enName},
                        {"card_level", card.level},
                        {"type", RarityText(card.GetRareLevel())},
                        {"usage", std::ranges::find(deck, row.id) != deck.end() ? 1 : 0},
                        {"unlock", card.IsUnlock() ? 1 : 0}};
  });
}

std::string ReportEventsManager::LoadoutJson(const BattleFigures& battle) {
  // One letter for each place of the loadout. Their number is also the limit: once they are used
  // up, further cards are left out.
  constexpr std::string_view kKeys = "abcdefgh";
  Json::Object loadout{{"unlocked_towers", GameModule::HeroCardManager::Instance().GetAllUnlockCardCount()}};
  std::size_t next = 0;
  for (const std::string& id : BattleDeckIds()) {
    const auto opened = battle.cardOpenCount.find(id);
    const auto* row = DataManager::GlobalInfo->heroCardInfos.Find(id);
    const auto card = Player().playerCardData->userHeroCardDataDic.Get(id);
    // Only cards opened at least once in this battle are listed, and both the table row and the
    // record must exist, as they are read below. Skipped cards use up no letter: if the second of
    // three wasn't opened, the first becomes key_a and the third key_b.
    if (opened == battle.cardOpenCount.end() || opened->second < 1 || !row || !card || next == kKeys.size()) continue;
    const RareLevel rarity = card->GetRareLevel();
    // The letter is taken and moved on in one step, so this must run once for each listed card. A
    // rarity above SSSR is sent without a value, because RarityText would call it "Common".
    loadout.Set(std::string("key_") + kKeys[next++],
                Json::Object{{"id", row->enName},
                             {"level", card->level},
                             {"type", rarity <= RareLevel::SSSR ? Json(RarityText(rarity)) : Json()}});
  }
  return Json(std::move(loadout)).Write(true);
}

std::string ReportEventsManager::BuildArtifactDeckJson() const {
  const auto& owned = Player().playerArtifactData->userPropDataList;
  Json::List artifacts;
  // Goes through the whole table, so artifacts that the player doesn't have are told of too, with
  // level 0 and unlock 0. The deck of cards differs in this: it leaves out those without a record.
  for (const auto& row : DataManager::GlobalInfo->propInfoList) {
    if (row.id.empty()) continue;
    const auto found =
        std::ranges::find_if(owned, [&](const auto& artifact) { return artifact && artifact->infoId == row.id; });
    const DataModule::UserPropData* artifact = found == owned.end() ? nullptr : found->get();
    // Looks up without adding, as this method is const; an artifact that wasn't counted in this
    // battle is sent with 0 uses.
    const auto uses = artifactUseCount.find(row.id);
    // The rarity comes from the table and not from the player's record, so it is there for
    // artifacts that the player doesn't own as well.
    artifacts.push_back(Json::Object{{"artifact_name", row.enName},
                                     {"artifact_level", artifact ? artifact->level : 0},
                                     {"type", RarityText(ToolModule::StringTool::ToEnum<RareLevel>(row.rareLevel))},
                                     {"usage", uses == artifactUseCount.end() ? 0 : uses->second},
                                     {"unlock", artifact && artifact->IsUnlock() ? 1 : 0}});
  }
  return Text(std::move(artifacts));
}

void ReportEventsManager::PlayerUsesProp(const std::string& propId) {
  // The first use creates the count at 0 and raises it to 1. The counts last until the next reset,
  // at the start or the end of a battle.
  if (!propId.empty()) ++artifactUseCount[propId];
}

void ReportEventsManager::ResetArtifactUsageTracking() {
  artifactUseCount.clear();
  // Checks for the records itself instead of using Player(), because OnGameFinish also calls it
  // outside TryReport.
  const auto& player = DataManager::newUserData;
  if (player && !player->playerArtifactData->userEquipPropID.empty()) {
    artifactUseCount[player->playerArtifactData->userEquipPropID] = 0;
  }
}

void ReportEventsManager::UpdateCardBattleStatistics(bool levelComplete, GameType gameType) {
  // City battles leave the card counters as they are, although their end is reported like the
  // others.
  if (gameType == kCity) return;
  // Comes before the first counter is touched below.
  EnsureCardBattleStatisticsInitialized();
  const std::vector<std::string> deck = BattleDeckIds();
  auto& statistics = Player().playerCoreData->cardBattleStatisticsDic;
  for (const auto& card : Player().playerCardData->userHeroCardDataList) {
    if (!card->IsUnlock()) continue;
    auto& battles = statistics[card->id];
    // An unlocked card could have been played, so this rises whether or not it was in the deck.
    // From 10 possible and 4 used, a battle won with the card in the deck gives 11 and 5 and one
    // more win; outside the deck only the 11 changes.
    ++battles.nbrGamePossible;
    if (std::ranges::find(deck, card->id) != deck.end()) {
      ++battles.nbrGameUsed;
      // The flag adds 1 for a win and 0 for a loss.
      battles.nbrWin += levelComplete;
    }
    // Keeps the possible games from falling below the used ones: a record with 3 possible and 5
    // used is raised to 5, so the share of games with a card can't exceed 1.
    battles.nbrGamePossible = std::max(battles.nbrGamePossible, battles.nbrGameUsed);
  }
  // Saved once after the loop, not for each card.
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

}  // namespace SDKModule

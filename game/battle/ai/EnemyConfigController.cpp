/*
 * Builds the record of a battle opponent: artifact, levels, name, trophies, deck and talents, with
 * the ranges and weights read from one row of a difficulty table. DrawOpponent decides where the
 * difficulty level comes from (a guided battle, the player's trophies or the arena) and hands it
 * to GetEnemyBattleDataCofig, which picks the row through StrengthOf and fills the record step by
 * step. IsByTrophies decides which of two tables a level refers to, so whoever finds a level and
 * whoever reads its row must get the same answer from it. Talents come last because they depend on
 * the deck and card levels stored before.
 */
#include "game/battle/ai/EnemyConfigController.h"

#include <algorithm>

#include "engine/base/BigInt.h"
#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/ai/CardDeckController.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/ArenaEnemyBalanceInfo.h"
#include "game/data/tables/DifficultyByTrophyInfos.h"
#include "game/data/tables/EnemyDifficultLevelInfos.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBotNameInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/LegacyEnemyTalents.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/UserResourcesManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::EnemyBattleDataCofig;
using DataModule::RankItemData;
using DataModule::RareLevel;
using engine::Dice;
using ToolModule::StringTool::ToInt;

namespace {

// --- Strength: the columns that both of its tables have

struct Strength {
  // These are references into the row given to the constructor, not copies, so a Strength must not
  // outlive that row. The rows used here belong to the tables of DataManager::GlobalInfo.
  const std::string &id, &artifacts, &cityLevel, &cityCoins, &cards, &cardLevel, &trophies, &olderTalents;
  float moveInterval;

  template <class Row>
  explicit Strength(const Row& row)
      : id(row.id),
        artifacts(row.enemyArtifactCofig),
        cityLevel(row.newMainCityLevel),
        cityCoins(row.newMainCityCoinRange),
        cards(row.enemyCardConfig),
        cardLevel(row.cardLevel),
        trophies(row.trophyCount),
        olderTalents(row.enemyTalent2LevelWeight),
        moveInterval(row.moveInterval) {}
};

// The row with this number, or the nearest that there is.
template <class List, class Dictionary>
const auto& RowOf(const List& list, const Dictionary& dictionary, int level, GameType gameType) {
  if (const auto* row = dictionary.Find(level)) return *row;
  engine::Log::Error(engine::Format("[AIBehaviourManager] 未找到难度配置，difficultLevel={0}, gameType={1}", level,
                                    engine::EnumName(gameType)));
  // Assumes that level n stands at index n - 1. In a list of 40 rows, level 0 gives the first row
  // and level 99 the last. The inner max keeps the bounds of clamp in order for an empty list,
  // where at(0) then throws.
  return list.at(static_cast<std::size_t>(std::clamp(level, 1, std::max(1, static_cast<int>(list.size()))) - 1));
}

// By trophies the arena finds an opponent who is as far as the player.
bool IsByTrophies(GameType gameType) {
  // A guided opponent brings its own difficulty level, which counts rows of the ordinary table, so
  // it switches the trophy table off even for players in the test group.
  return gameType == GameType::PVP && !GuidedOpponent::Current() &&
         SDKModule::ABTestManager::Instance().ArenaBalanceV1IsBTest();
}

Strength StrengthOf(int level, GameType gameType) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  if (IsByTrophies(gameType))
    return Strength(RowOf(tables.difficultyByTrophyInfosList, tables.difficultyByTrophyInfosDic, level, gameType));
  return Strength(RowOf(tables.enemyDifficultLevelInfoList, tables.enemyDifficultLevelInfoDic, level, gameType));
}

std::vector<int> Numbers(std::string_view text) {
  std::vector<int> numbers;
  for (const std::string_view part : engine::Split(text, ',')) numbers.push_back(ToInt(part));
  return numbers;
}
// "3,6" gives 3, 4 or 5.
int DrawFrom(std::string_view range) {
  // The first number is the lowest result and the last one the excluded upper end; anything
  // written between them is ignored.
  const std::vector<int> ends = Numbers(range);
  return Dice::Shared().Range(ends.front(), ends.back());
}

// --- What it brings

std::string DrawArtifact(const Strength& strength, GameType gameType) {
  constexpr const char* kFirst = "3001";
  constexpr int kEveryGames = 20, kArenas = 2;
  if (!ArenaProgressManager::Instance().ArtifactsIsUnLock()) return kFirst;
  const float drawn = Dice::Shared().Range(0.f, 100.f);
  int sum = 0;
  auto rarity = RareLevel::R;
  // The position of a weight is the numeric value of its rarity, so the column must follow the
  // order of RareLevel. With "70,20,10" a draw of 85 passes 70, stops below 90 and gives the
  // rarity with value 1. If the weights add up to less than 100, a draw beyond their sum leaves
  // the rarity at R.
  const std::vector<int> weights = Numbers(strength.artifacts);
  for (std::size_t i = 0; i < weights.size(); ++i) {
    sum += weights[i];
    if (drawn >= static_cast<float>(sum)) continue;
    rarity = static_cast<RareLevel>(i);
    break;
  }
  // Comes after the weighted draw because it overrides it: outside PVE, with at least three arenas
  // unlocked, a game count of 20, 40 and so on gives SSSR whatever was drawn. A count of 0 also
  // qualifies.
  if (gameType != GameType::PVE && ArenaManager::Instance().GetUnLockArenaCount() > kArenas &&
      DataManager::newUserData->playerCoreData->PlayerGameCount % kEveryGames == 0) {
    rarity = RareLevel::SSSR;
  }
  std::vector<std::string_view> artifacts;
  for (const auto& row : DataManager::GlobalInfo->propInfoList) {
    if (row.rareLevel == engine::EnumName(rarity)) artifacts.push_back(row.id);
  }
  // A rarity that no row of the table has falls back to the first artifact instead of drawing from
  // an empty list.
  return artifacts.empty()
             ? kFirst
             : std::string(
                   artifacts[static_cast<std::size_t>(Dice::Shared().Range(0, static_cast<int>(artifacts.size())))]);
}

// Needs battleCardIDList, cardLevelDic and, by trophies, difficultyByTrophyConfigId to be filled
// already, since the profile is built from them.
void GiveTalents(EnemyBattleDataCofig& enemy, const Strength& strength, int difficultLevel, GameType gameType) {
  if (TalentSystemRouter::Decided().IsBattleOverhaulV1()) {
    if (const auto* service = CardTalentV3Manager::Instance().EnemyService()) {
      enemy.cardTalentProfileV3 =
          service->BuildEnemyTalentProfile(enemy.battleCardIDList, enemy.cardLevelDic, difficultLevel,
                                           engine::EnumName(gameType), enemy.difficultyByTrophyConfigId);
    } else {
      engine::Log::Warning("[AIBehaviourManager] CardTalentV3EnemyService 尚未初始化。");
    }
    // Returns even when the service was missing: the two talent systems are not mixed, so such an
    // opponent keeps an empty-handed profile rather than older talents.
    return;
  }
  // The weights are shares of ten, parsed once and kept by the lambda. With "5,3" a roll of 6 is
  // not below 5, leaves 1, and 1 is below 3, so the level is 1. Rolls of 8 and 9 exceed the sum
  // and give -1.
  LegacyEnemyTalents::Fill(enemy, [weights = Numbers(strength.olderTalents)] {
    int left = Dice::Shared().Range(0, 10);
    for (std::size_t level = 0; level < weights.size(); ++level) {
      if (left < weights[level]) return static_cast<int>(level);
      left -= weights[level];
    }
    return -1;
  });
}

// --- Who it is

int DanRequires(int dan) {
  const auto& rows = DataManager::GlobalInfo->danInfos;
  // Ranks count from 1 and rows from 0. A rank beyond the table takes its last row, so asking for
  // the next rank stays within bounds.
  return rows.at(static_cast<std::size_t>(std::clamp(dan, 1, static_cast<int>(rows.size())) - 1)).trophyRequire;
}
int PlayersDan() {
  return std::clamp(DataManager::newUserData->playerArenaData->DanNum, 1, ArenaManager::MaxDanNumber);
}

// By trophies the caller knows how many it has; a guided opponent has none then.
int DrawTrophies() {
  if (SDKModule::ABTestManager::Instance().ArenaBalanceV1IsBTest()) return 0;
  const int dan = PlayersDan(), least = DanRequires(dan);
  // The highest rank has no next one to bound the draw, so a fixed margin of 100 to 799 above its
  // requirement is used.
  if (dan == ArenaManager::MaxDanNumber) return least + Dice::Shared().Range(100, 800);
  return Dice::Shared().Range(least, DanRequires(dan + 1));
}

// Near the player's own, within his rank.
int ResolveArenaBalanceV1EnemyTrophy() {
  const int trophies = UserResourcesManager::Instance().Trophy().ToInt(), dan = PlayersDan();
  const int low = DanRequires(dan);
  // One below the next rank's requirement keeps the opponent in the player's rank. The highest
  // rank has no next one, so its ceiling is the sum of what all arenas require, added up below.
  int high = dan < ArenaManager::MaxDanNumber ? DanRequires(dan + 1) - 1 : 0;
  if (dan == ArenaManager::MaxDanNumber) {
    for (const auto& arena : DataManager::GlobalInfo->arenaInfos) high += arena.completeTrophyRequire;
  }
  // In 30 of 100 cases the opponent may be up to 200 trophies away, otherwise up to 50.
  const int spread = Dice::Shared().Range(0, 100) < 30 ? 200 : 50;
  const int least = std::max(low, trophies - spread);
  // With a rank from 1000 to 1199, 1180 trophies and a spread of 50, the draw is from 1130 to
  // 1199. The outer max keeps the range valid when the player is far above the ceiling: 1400
  // trophies give least 1350, and the result is exactly 1350.
  return Dice::Shared().RangeInclusive(least, std::max(least, std::min(std::max(low, high), trophies + spread)));
}

// Somebody from the list of ranks.
std::shared_ptr<RankItemData> RandomEnemyInfo() {
  std::vector<const RankItemData*> others;
  for (const RankItemData& each : DataManager::newUserData->playerRankData->rankInfo) {
    if (!each.isPlayer) others.push_back(&each);
  }
  if (!others.empty()) {
    const int at = Dice::Shared().Range(0, static_cast<int>(others.size()));
    // A copy, because the caller overwrites trophyNum, which must not change the entry in the
    // player's rank list.
    return std::make_shared<RankItemData>(*others[static_cast<std::size_t>(at)]);
  }
  const auto& names = DataManager::GlobalInfo->botNameInfos;
  const int at = Dice::Shared().Range(0, static_cast<int>(names.size()));
  return std::make_shared<RankItemData>(PlayersDan(), false,
                                        names.empty() ? std::string() : names[static_cast<std::size_t>(at)].name);
}

// --- How strong the arena's opponent is

int LevelOfTrophies(int trophies) {
  const auto& rows = DataManager::GlobalInfo->difficultyByTrophyInfosList;
  // Takes the first row whose maxTrophy reaches the number, so the rows must be sorted by it. With
  // limits of 100, 200 and 300, 150 trophies give level 2; 500 find no row and are held at level
  // 3.
  const auto found = std::ranges::find_if(rows, [&](const auto& row) { return row.maxTrophy >= trophies; });
  return std::min(static_cast<int>(found - rows.begin()) + 1, static_cast<int>(rows.size()));
}

int LevelOfArena() {
  const auto& rows = DataManager::GlobalInfo->arenaEnemyBalanceInfoDic;
  const std::string arena = CoreGameManager::ArenaId();
  const auto* row = rows.Find(arena);
  if (!row) {
    engine::Log::Error("[AIBehaviourManager] There is no balance row for the arena " + arena);
    // An arena without a row borrows the one whose number is nearest; with no rows at all the
    // level is 1.
    const auto distance = [&](const auto& each) { return std::abs(ToInt(each.arnenaID) - ToInt(arena)); };
    const auto& all = DataManager::GlobalInfo->arenaEnemyBalanceInfos;
    if (all.empty()) return 1;
    row = &*std::ranges::min_element(all, {}, distance);
  }
  // The weight is the share of ordinary opponents in ten: with 7, the rolls 7, 8 and 9 are hard.
  const bool isHard = Dice::Shared().Range(0, 10) >= row->weight;
  if (isHard && !PlayerProgress::IsInFirstBattle()) {
    // The hard row of an arena is stored under twice its number, 2006 for 1003. If there is none,
    // the ordinary row stays.
    if (const auto* hard = rows.Find(std::to_string(ToInt(arena) * 2))) row = hard;
  }
  return UserLableManager::Instance().EnmeyDifficultyLevelHandle(ToInt(row->difficultLevel));
}

}  // namespace

EnemyBattleDataCofig EnemyConfigController::GetEnemyBattleDataCofig(int difficultLevel, GameType gameType,
                                                                    const std::vector<std::string>& customCardId) {
  const Strength strength = StrengthOf(difficultLevel, gameType);
  EnemyBattleDataCofig enemy;
  enemy.difficultLevel = difficultLevel;
  enemy.enemyPropId = DrawArtifact(strength, gameType);
  engine::Log::Info("敌方道具 ID 记录完成");
  // Attack and health are rolled separately from the same range, so they may differ.
  enemy.attackLevel = DrawFrom(strength.cityLevel);
  enemy.hpLevel = DrawFrom(strength.cityLevel);
  enemy.cdLevel = DrawFrom(strength.cityCoins);
  engine::Log::Info(
      engine::Format("是否使用 NewMainCity2：True, 敌方难度：{0}, attackLevel={1}, hpLevel={2}, cdLevel={3}",
                     difficultLevel, enemy.attackLevel, enemy.hpLevel, enemy.cdLevel));
  enemy.info = RandomEnemyInfo();
  // The record must exist before this line, and DrawOpponent may still replace the number
  // afterwards.
  enemy.info->trophyNum = gameType == GameType::PVP ? DrawTrophies() : DrawFrom(strength.trophies);
  // Must be set before GiveTalents, which passes it on to the talent service.
  if (IsByTrophies(gameType)) enemy.difficultyByTrophyConfigId = strength.id;
  enemy.battleCardIDList = CardDeckController::RanDomAICardFollowFetter(strength.cards, customCardId);
  for (const std::string& card : enemy.battleCardIDList) enemy.cardLevelDic.TryAdd(card, DrawFrom(strength.cardLevel));
  GiveTalents(enemy, strength, difficultLevel, gameType);
  return enemy;
}

EnemyBattleDataCofig EnemyConfigController::DrawOpponent() {
  if (const auto& guided = GuidedOpponent::Current())
    return GetEnemyBattleDataCofig(guided->difficultLevel, GameType::PVP, guided->deck);
  if (!IsByTrophies(GameType::PVP)) return GetEnemyBattleDataCofig(LevelOfArena(), GameType::PVP);
  // One number decides both the difficulty and what is shown, so it is drawn first and written
  // over the 0 that DrawTrophies returns in this mode.
  const int trophies = ResolveArenaBalanceV1EnemyTrophy();
  EnemyBattleDataCofig enemy = GetEnemyBattleDataCofig(LevelOfTrophies(trophies), GameType::PVP);
  enemy.info->trophyNum = trophies;
  return enemy;
}

// Looks the level up again instead of storing the interval in the record. GuidedOpponent::Current
// must therefore still be as it was when the enemy was made, or the level may be read from the
// other table.
float EnemyConfigController::OpenHexTimeOffset(const EnemyBattleDataCofig& enemy, GameType gameType) {
  constexpr float kBeginnersSeconds = 10;
  float seconds = StrengthOf(enemy.difficultLevel, gameType).moveInterval;
  if (gameType != GameType::PVE) seconds = UserLableManager::Instance().EnmeyOpenHexOffsetHandle(seconds);
  const auto& guided = GuidedOpponent::Current();
  const bool isTraining = guided && guided->isTraining;
  // While only the first arena is unlocked the opponent is ten seconds slower, added after the
  // adjustment by UserLableManager. Training battles are exempt.
  if (!isTraining && ArenaManager::Instance().GetUnLockArenaCount() == 1) seconds += kBeginnersSeconds;
  return seconds;
}

int EnemyConfigController::RoundToNearestMultipleOfFive(int number) {
  // Division cuts towards zero, so 2 is added away from zero first: 7 becomes 9 / 5 * 5 = 5, 8
  // becomes 10, and -8 becomes -10.
  return (number + (number < 0 ? -2 : 2)) / 5 * 5;
}

}  // namespace GameModule

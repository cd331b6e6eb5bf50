// How fast a player gets on with the rows as they are. Change a price, a chest or an opponent, and see here whether
// somebody is left behind or has nothing to wish for any more.
#include <array>
#include <cstdio>

#include "benches/Bench.h"
#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Program.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/records/UserTileData.h"
#include "game/data/tables/ArenaEnemyBalanceInfo.h"
#include "game/data/tables/DifficultyByTrophyInfos.h"
#include "game/data/tables/EnemyDifficultLevelInfos.h"
#include "game/data/tables/GameSettingConfig.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/GlobalWeeklyCardStageInfo.h"
#include "game/data/tables/UserLevelInfo.h"

namespace {

using namespace DataModule;
using ToolModule::FormulaTool;
using ToolModule::StringTool::ToFloat;
using ToolModule::StringTool::ToInt;

struct Habits {
  int battles, visits;  // a day
};

// Wins three battles of five against cards of the same level, one in ten more for each level ahead; watches no videos
// and buys nothing. Spends coins on the cheapest card of the deck, wood on land.
class Player {
 public:
  Player(const GlobalInfo& info, bool choosesChests, Habits habits, std::uint64_t seed)
      : info_(info), choosesChests_(choosesChests), habits_(habits), dice_(seed), won_(info.arenaInfos.size()) {
    for (const auto& row : info.heroCardInfos) cards_.push_back({&row, row.RareLevel()});
    for (const char* id : {"1001", "1002", "1003", "1004", "1005", "1011", "1013", "1014"}) Find(id).level = 1;
    for (const auto& row : info.trainingMapInfos) Give(row.gameTutorEndReward);
  }

  void PlayDay() {
    const int spent = spent_, wins = wins_;
    coinsFromWins_ = 0;
    for (int visit = 0; visit < habits_.visits; ++visit) {
      // The first one at eight in the morning, the last one at ten in the evening.
      int now = day * 1440 + 480 + 840 * visit / std::max(1, habits_.visits - 1);
      Idle(now);
      for (int i = habits_.battles * visit / habits_.visits; i < habits_.battles * (visit + 1) / habits_.visits; ++i) {
        OpenChests(now, false);
        Battle();
        now += 4;
      }
      OpenChests(now, true);
      Spend();
    }
    if (++day % 7 == 1) weekPoints_ = 0, stage_ = 0;
    if (day > 7) Event({habits_.battles, wins_ - wins, 0, spent_ - spent, 0});
  }

  int day = 0, arena = 1, level = 1, land = 1, emptyLevels = 0;

  // The seven best cards beside the mine.
  double Deck() const {
    std::vector<int> levels;
    for (const Card& card : cards_)
      if (card.row->id != "1001") levels.push_back(card.level);
    std::partial_sort(levels.begin(), levels.begin() + 7, levels.end(), std::greater<>());
    int sum = 0;
    for (int i = 0; i < 7; ++i) sum += levels[i];
    return sum / 7.0;
  }
  // Cards of the opponents.
  double Opponents() const {
    const std::string* range = nullptr;
    if (choosesChests_) {
      for (const auto& row : info_.difficultyByTrophyInfosList)
        if (range = &row.cardLevel; row.maxTrophy >= Trophies()) break;
    } else {
      const auto& balance = info_.arenaEnemyBalanceInfoDic.Get(std::to_string(1000 + arena));
      range = &info_.enemyDifficultLevelInfoDic.Get(ToInt(balance.difficultLevel)).cardLevel;
    }
    const auto ends = engine::Split(*range, ',');
    return (ToInt(ends[0]) + ToInt(ends[1]) - 1) / 2.0;
  }
  int Cards() const {
    return static_cast<int>(
        std::count_if(cards_.begin(), cards_.end(), [](const Card& card) { return card.level > 0; }));
  }

 private:
  struct Card {
    const GlobalHeroCardInfo* row;
    int rarity, level = 0, copies = 0;
  };
  struct Chest {
    int type, arena, readyAt = 0;
  };

  Card& Find(std::string_view id) {
    return *std::find_if(cards_.begin(), cards_.end(), [&](const Card& card) { return card.row->id == id; });
  }
  int Trophies() const {
    int sum = 0;
    for (const int each : won_) sum += each;
    return sum;
  }

  void Give(std::string_view rewards) {
    for (const auto reward : engine::Split(rewards, ';')) {
      if (reward.empty()) continue;
      const auto parts = engine::Split(reward, ':');
      const std::string id(parts[0] == "-1" ? "1034" : parts[0]);  // the card of the week
      const int count = ToInt(engine::Split(parts[1], ',')[0]);
      if (id == "20005") coins_ += count;
      if (id == "20008") wood_ += count;
      if (id >= "20011" && id <= "20014") wild_[id[4] - '1'] += count;
      if (id[0] == '1') Take(Find(id), count);
      if (id[0] == '4') Open({id[3] - '1', arena});
      if (id[0] == '5') NewCard(info_.randomHeroCardInfos.Get(id));
    }
  }
  static void Take(Card& card, int count) {
    if (card.level == 0) card.level = 1, --count;
    card.copies += count;
  }
  // The first rarity of the voucher that still has a card to find. Cards of the week come another way.
  void NewCard(const GlobalRandomHeroCardInfo& voucher) {
    for (const auto& [rarity, weight] :
         ToolModule::StringTool::ToDictionary<std::string, int>(voucher.randomProbability)) {
      std::vector<Card*> missing;
      for (Card& card : cards_)
        if (card.level == 0 && card.row->rareLevel == rarity && (card.row->id < "1034" || card.row->id > "1037") &&
            card.row->id != "1040")
          missing.push_back(&card);
      if (!missing.empty()) return Take(*missing[dice_.Range(0, static_cast<int>(missing.size()))], 1);
    }
  }
  void Open(const Chest& chest) {
    const auto groups = engine::Split(info_.boxInfos[chest.type].boxCardNumCofig, ';');
    const auto counts = engine::Split(groups[0], ','), resources = engine::Split(groups[1], ',');
    const int fold = static_cast<int>(info_.arenaInfos[chest.arena - 1].boxRewardFold);
    coins_ += ToInt(resources[0]) * fold;
    wood_ += ToInt(resources[1]) * fold;
    for (int rarity = 0; rarity < 4; ++rarity) {
      std::vector<Card*> owned;
      for (Card& card : cards_)
        if (card.level > 0 && card.rarity == rarity && (card.row->id != "1001" || dice_.Range(0, 100) >= 80))
          owned.push_back(&card);
      const int count = ToInt(counts[rarity]) * fold;
      if (owned.empty() || count == 0) continue;
      const auto any = [&]() -> Card& { return *owned[dice_.Range(0, static_cast<int>(owned.size()))]; };
      if (rarity == 3) {
        if (count > 1) any().copies += dice_.Range(count / 2, count);
      } else {
        const int first = dice_.Range(0, 2) ? count : dice_.RangeInclusive(1, count);
        any().copies += first;
        any().copies += count - first;
      }
    }
  }

  void Battle() {
    const GlobalArenaInfo& row = info_.arenaInfos[arena - 1];
    const bool wins = dice_.Value() < 0.6 + 0.1 * (Deck() - Opponents());
    int& trophies = won_[arena - 1];
    const int full = row.completeTrophyRequire;
    if (wins) {
      ++wins_;
      const int pay = std::min(row.victoryGoldNoBet, row.dailyGoldLimitNoBet - coinsFromWins_);
      coins_ += std::max(0, pay);
      coinsFromWins_ += std::max(0, pay);
      const auto ranges = engine::Split(row.chestRange, ';');
      const auto range = engine::Split(ranges[choosesChests_ ? 1 : 0], ',');
      if (choosesChests_ || waiting_.size() < 4)
        waiting_.push_back({dice_.Range(ToInt(range[0]), ToInt(range[1])), arena});
    }
    if (trophies < full) trophies = std::clamp(trophies + (wins ? row.trophyReward : -row.trophyPunish), 0, full);
    wood_ += wins ? 45 : 10;  // a tower and four buildings, or two
    experience_ += ToInt(info_.gameSettingConfigs.Get(wins ? "NormalPVPWinExp" : "NormalPVPLoseExp").value);
    if (trophies == full && arena < static_cast<int>(won_.size())) ++arena;
    while (const UserLevelInfo* next = info_.UserLevelDic.Find(level + 1)) {
      if (experience_ < next->exp) break;
      const std::string& gift = info_.globaUpgradeRewards[level++].rewardConfig;
      const int cards = Cards();
      Give(gift);
      if (gift[0] == '5' && Cards() == cards) ++emptyLevels;
    }
    for (; road_ < info_.trophyProgressInfos.size(); ++road_) {
      const auto& gift = info_.trophyProgressInfos[road_];
      if (gift.TrophyRequire > Trophies()) break;
      coins_ += gift.Gold;
      if (gift.TreasureBox > 0) Give(std::to_string(gift.TreasureBox) + ":1");
      Give(gift.UniversalCard);
      if (gift.Card.empty()) continue;
      const auto choice = engine::Split(gift.Card, ';');
      const auto missing = std::find_if(choice.begin(), choice.end(), [&](std::string_view card) {
        return Find(engine::Split(card, ':')[0]).level == 0;
      });
      Give(missing == choice.end() ? choice[0] : *missing);
    }
  }
  // Four places open side by side where the player chooses the chests, one after the other where he doesn't. Quick ones
  // go first during a visit, slow ones at its end.
  void OpenChests(int now, bool leaves) {
    for (auto chest = waiting_.begin(); chest != waiting_.end();) {
      if (chest->readyAt > 0 && chest->readyAt <= now) {
        Open(*chest);
        chest = waiting_.erase(chest);
      } else {
        ++chest;
      }
    }
    std::stable_sort(waiting_.begin(), waiting_.end(), [&](const Chest& a, const Chest& b) {
      return (a.readyAt > 0) != (b.readyAt > 0) ? a.readyAt > 0 : leaves ? a.type > b.type : a.type < b.type;
    });
    for (std::size_t place = 0; place < waiting_.size() && place < (choosesChests_ ? 4u : 1u); ++place)
      if (Chest& chest = waiting_[place]; chest.readyAt == 0)
        chest.readyAt = now + info_.boxInfos[chest.type].unLockTime + 10 * (chest.arena - 1);
  }

  const GlobalMainCityTitleInfo& Title() const {
    const GlobalMainCityTitleInfo* title = nullptr;
    for (const auto& row : info_.mainCityTitleInfos)
      if (land >= row.hexLevel) title = &row;
    return *title;
  }
  void Idle(int now) {
    if (arena >= 2) {
      const int minutes = std::min(now - lastVisit_, Title().maxRewardMins);
      for (const auto each : engine::Split(Title().idleRewardPerMins, ';')) {
        const auto parts = engine::Split(each, ':');
        (parts[0] == "20005" ? coins_ : wood_) += static_cast<int>(ToFloat(parts[1]) * minutes);
      }
    }
    lastVisit_ = now;
  }
  void Spend() {
    for (int price; arena >= 2 && land < static_cast<int>(info_.tileInfos.size()) &&
                    wood_ >= (price = UserTileData::CalcUnlockPrice(land));
         ++land)
      wood_ -= price;
    const std::string& formula = info_.formulaInfos.Get("10010").priceFormula;
    for (;;) {
      Card* best = nullptr;
      for (Card& card : cards_) {
        if (card.level == 0 || (best && best->level <= card.level) || card.level + 2 < Deck()) continue;
        if (Missing(card) <= wild_[card.rarity]) best = &card;
      }
      const int price = best ? static_cast<int>(FormulaTool::EvaluateFormulaFloat(formula, best->level)) : 0;
      if (!best || price > coins_) return;
      coins_ -= price;
      spent_ += price;
      const int missing = Missing(*best);
      wild_[best->rarity] -= missing;
      best->copies += missing - Needs(*best);
      ++best->level;
    }
  }
  static int Needs(const Card& card) {
    return static_cast<int>(
        FormulaTool::EvaluateFormulaFloat(card.row->upLevelRequireCount, card.level, card.rarity + 1));
  }
  static int Missing(const Card& card) { return std::max(0, Needs(card) - card.copies); }

  // What the day did for each kind of task: battles, wins, gems, coins, wood.
  void Event(std::array<int, 5> done) {
    constexpr std::array<std::string_view, 5> kinds = {"PlayGames", "GameWin", "CostDiamonds", "CostCoin", "CostWood"};
    for (const auto& task : info_.globalWeeklyCardDailyTaskInfo) {
      const auto kind = std::find(kinds.begin(), kinds.end(), task.taskType) - kinds.begin();
      if (done[kind] < task.value) continue;
      Give(task.reward);
      weekPoints_ += task.activityNumber;
    }
    const auto& stages = info_.globalWeeklyCardStageInfo;
    while (stage_ < stages.size() && stages[stage_].reachStageRequire <= weekPoints_) Give(stages[stage_++].reward);
  }

  const GlobalInfo& info_;
  const bool choosesChests_;
  const Habits habits_;
  engine::Dice dice_;
  std::vector<Card> cards_;
  std::vector<Chest> waiting_;
  std::vector<int> won_;
  std::array<int, 4> wild_{};
  std::size_t road_ = 0, stage_ = 0;
  int coins_ = 500, wood_ = 0, experience_ = 0, wins_ = 0, spent_ = 0, coinsFromWins_ = 0, lastVisit_ = 0,
      weekPoints_ = 0;
};

struct Outcome {
  double behind = 0;       // levels that the deck is behind its opponents, at worst
  double emptyLevels = 0;  // that bring nothing new
};

// Twelve weeks of twenty players, with a line for some of the days.
Outcome Follow(const GlobalInfo& info, bool choosesChests, Habits habits) {
  std::vector<Player> players;
  for (int seed = 0; seed < 20; ++seed) players.emplace_back(info, choosesChests, habits, seed);
  Outcome outcome;
  if (bench::Asked()) std::printf("  day  arena  level  cards  deck  opponents  land\n");
  for (int day = 1; day <= 84; ++day) {
    std::array<double, 6> mean{};
    for (Player& player : players) {
      player.PlayDay();
      std::size_t i = 0;
      for (const double each : {player.arena + 0.0, player.level + 0.0, player.Cards() + 0.0, player.Deck(),
                                player.Opponents(), player.land + 0.0})
        mean[i++] += each / static_cast<double>(players.size());
    }
    outcome.behind = std::max(outcome.behind, mean[4] - mean[3]);
    if (bench::Asked() && (day == 3 || day == 7 || day == 14 || day % 28 == 0))
      std::printf("%5d %6.1f %6.1f %6.1f %5.1f %10.1f %5.0f\n", day, mean[0], mean[1], mean[2], mean[3], mean[4],
                  mean[5]);
  }
  for (const Player& player : players) {
    outcome.emptyLevels += player.emptyLevels / static_cast<double>(players.size());
  }
  return outcome;
}

}  // namespace

BENCH(Pace) {
  const auto before = engine::Log::SetHandler([](auto...) {});
  auto& tests = SDKModule::ABTestManager::Instance();
  std::vector<bench::Figure> figures;
  for (const bool newer : {true, false}) {
    tests.UseFile(engine::Program::ShippedFolder() + (newer ? "/flags/newest.json" : "/flags/first.json"));
    tests.Init().Take();
    GlobalInfo info;
    info.InitInfo().Take();
    for (const Habits habits : {Habits{4, 2}, Habits{10, 3}, Habits{25, 4}}) {
      const std::string who =
          std::to_string(habits.battles) + " battles a day, " + (newer ? "newer" : "older") + " rules: ";
      if (bench::Asked()) std::printf("%s\n", who.c_str());
      const Outcome outcome = Follow(info, newer, habits);
      figures.push_back({who + "levels behind", outcome.behind, "", 2});
      figures.push_back({who + "promised cards missing", outcome.emptyLevels, "", 3});
    }
  }
  tests.UseFile("");
  tests.Init().Take();
  engine::Log::SetHandler(before);
  return figures;
}

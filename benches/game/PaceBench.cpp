// How fast a player gets on with the rows as they are. Change a price, a chest or an opponent, and see here whether
// somebody is left behind, whether what is new can be played, and whether there is still something to win.
#include <algorithm>
#include <array>
#include <cmath>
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
#include "game/data/tables/DifficultyByTrophyInfos.h"
#include "game/data/tables/GameSettingConfig.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalFundInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/data/tables/GlobalWeeklyCardStageInfo.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/data/tables/UserLevelInfo.h"

namespace {

using namespace DataModule;
using ToolModule::FormulaTool;
using ToolModule::StringTool::ToFloat;
using ToolModule::StringTool::ToInt;

struct Habits {
  int battles, visits;  // a day
  bool watches = false;
};

// As `./bench Opponents` measures it: the battles that a sensible player wins for each that he loses, with cards like
// those of his opponents, in the first arena, the second and later. With BF_AHEAD it tells what stronger cards are
// worth: a level adds a tenth of the first one's strength, and three of them turn 48 wins of a hundred into 70, or 28.
double Chance(int arena, double own, double others) {
  constexpr double kOdds[] = {4, 2, 0.92}, kStrength = 4.5;
  const double odds = kOdds[std::min(arena, 3) - 1] * std::pow((9 + own) / (9 + others), kStrength);
  return odds / (1 + odds);
}

double Price(const GlobalInfo& info, const char* formula, int x) {
  return FormulaTool::EvaluateFormulaFloat(info.formulaInfos.Get(formula).priceFormula, x);
}

// Never pays money. Spends coins on whatever card is new until it can be played, then on the cheapest card of the deck
// and the day's offers, gems on missing copies, wood on land.
class Player {
 public:
  Player(const GlobalInfo& info, Habits habits, std::uint64_t seed)
      : info_(info), habits_(habits), weekday_(static_cast<int>(seed % 7)), dice_(seed), won_(info.arenaInfos.size()) {
    for (const auto& row : info.heroCardInfos) cards_.push_back({&row, row.RareLevel()});
    for (const char* id : {"1001", "1002", "1003", "1004", "1005", "1011", "1013", "1014"}) Find(id).level = 1;
    for (const auto& row : info.trainingMapInfos) Give(row.gameTutorEndReward);
  }

  void PlayDay() {
    const int spent = spent_, spentGems = spentGems_, wins = wins_, woodSpent = spentWood_;
    const auto seen = [&] { return std::array{Cards(), arena, Title().titleLevel, std::min(1, Weeks())}; };
    const auto before = seen();
    coinsFromWins_ = chests_ = points_ = 0;
    ++day;
    if ((day + weekday_) % 7 == 0) Rank();
    BuyOffers();
    for (int visit = 0; visit < habits_.visits; ++visit) {
      // The first one at eight in the morning, the last one at ten in the evening.
      int now = day * 1440 + 480 + 840 * visit / std::max(1, habits_.visits - 1);
      Idle(now);
      for (int i = habits_.battles * visit / habits_.visits; i < habits_.battles * (visit + 1) / habits_.visits; ++i) {
        OpenChests(now, false);
        Battle();
        if (habits_.watches && i < 8) WatchAfterBattle();
        now += 4;
      }
      OpenChests(now, true);
      Spend();
    }
    if (Weeks() > 0)
      Event({habits_.battles, wins_ - wins, spentGems_ - spentGems, spent_ - spent, spentWood_ - woodSpent});
    winsToday = wins_ - wins;
    // A new card, arena or title, or the page of the week's hero.
    bringsNews = seen() != before;
    JudgeNewCards();
  }

  int day = 0, arena = 1, level = 1, land = 1, emptyLevels = 0, winsToday = 0, gemsWon = 0;
  bool bringsNews = false;
  // Cards that an arena or a level brought in the weeks 3 to 8, and those that could be played two days later.
  int newCards = 0, playedCards = 0;

  // Level of the seven cards beside the mine: the best of each rarity, as in the decks whose battles were measured.
  double Deck() const {
    double sum = 0;
    for (int rarity = 0; rarity < 4; ++rarity) {
      std::vector<int> levels = {0, 0};
      for (const Card& card : cards_)
        if (card.rarity == rarity && card.row->id != "1001") levels.push_back(card.level);
      std::ranges::sort(levels, std::greater<>());
      for (int i = 0; i < kDeck[rarity]; ++i) sum += levels[i];
    }
    return sum / 7;
  }
  // Cards of whoever has so many trophies.
  double Opponents(int trophies) const {
    const std::string* range = nullptr;
    for (const auto& row : info_.difficultyByTrophyInfosList)
      if (range = &row.cardLevel; row.maxTrophy >= trophies) break;
    const auto ends = engine::Split(*range, ',');
    return (ToInt(ends[0]) + ToInt(ends[1]) - 1) / 2.0;
  }
  double Opponents() const { return Opponents(Trophies()); }
  bool HasWonAll() const { return road_ == info_.trophyProgressInfos.size(); }
  int Cards() const {
    return static_cast<int>(
        std::count_if(cards_.begin(), cards_.end(), [](const Card& card) { return card.level > 0; }));
  }

 private:
  struct Card {
    const GlobalHeroCardInfo* row;
    int rarity, level = 0, copies = 0;
    // The day on which an arena or a level brought it, until it has been seen whether it could be played, two levels
    // below the opponents of that time at most.
    int since = 0;
    double rivals = 0;
  };
  static constexpr int kDeck[] = {2, 2, 2, 1};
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
  // Mondays so far: the first one opens the weekly event.
  int Weeks() const { return (day + weekday_) / 7; }

  // --- What he gets

  void Give(std::string_view rewards) {
    constexpr std::array<std::string_view, 5> kHeroes = {"1034", "1035", "1036", "1037", "1040"};
    for (const auto reward : engine::Split(rewards, ';')) {
      if (reward.empty()) continue;
      const auto parts = engine::Split(reward, ':');
      const std::string id(parts[0] == "-1" ? kHeroes[static_cast<std::size_t>(Weeks()) % 5] : parts[0]);
      const int count = ToInt(engine::Split(parts[1], ',')[0]);
      if (id == "20005") coins_ += count;
      if (id == "20006") gems_ += count, gemsWon += count;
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
  // The same, and it is to be seen whether it can be played.
  template <class Gift>
  void Feast(Gift give) {
    std::vector<bool> known;
    for (const Card& card : cards_) known.push_back(card.level > 0);
    give();
    for (std::size_t i = 0; i < cards_.size(); ++i)
      if (!known[i] && cards_[i].level > 0) cards_[i].since = day, cards_[i].rivals = Opponents(Trophies() + 1);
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
    // Somebody with nearly as many trophies, within the same arena.
    const int spread = dice_.Range(0, 100) < 30 ? 200 : 50, own = Trophies();
    const int rival = std::clamp(dice_.RangeInclusive(own - spread, own + spread), row.winCountUnLock,
                                 row.winCountUnLock + row.completeTrophyRequire);
    const bool wins = dice_.Value() < Chance(arena, Deck(), Opponents(rival));
    int& trophies = won_[arena - 1];
    const int full = row.completeTrophyRequire;
    if (wins) {
      ++wins_;
      const int pay = std::min(row.victoryGoldNoBet, row.dailyGoldLimitNoBet - coinsFromWins_);
      coins_ += std::max(0, pay);
      coinsFromWins_ += std::max(0, pay);
      wood_ += 45;  // a tower and four buildings
      if (arena >= 3) Pass(std::min(25, 500 - points_));
    }
    constexpr int kChestsADay = 20;
    if (chests_ < kChestsADay) {
      ++chests_;
      const auto range = engine::Split(engine::Split(row.chestRange, ';')[1], ',');
      waiting_.push_back({dice_.Range(ToInt(range[0]), ToInt(range[1])), arena});
    }
    if (trophies < full) trophies = std::clamp(trophies + (wins ? row.trophyReward : -row.trophyPunish), 0, full);
    experience_ += ToInt(info_.gameSettingConfigs.Get(wins ? "NormalPVPWinExp" : "NormalPVPLoseExp").value);
    if (trophies == full && arena < static_cast<int>(won_.size())) ++arena;
    while (const UserLevelInfo* next = info_.UserLevelDic.Find(level + 1)) {
      if (experience_ < next->exp) break;
      const std::string& gift = info_.globaUpgradeRewards[level++].rewardConfig;
      const int cards = Cards();
      Feast([&] { Give(gift); });
      if (gift[0] == '5' && Cards() == cards) ++emptyLevels;
    }
    for (; road_ < info_.trophyProgressInfos.size(); ++road_) {
      const auto& gift = info_.trophyProgressInfos[road_];
      if (gift.TrophyRequire > Trophies()) break;
      Give("20005:" + std::to_string(gift.Gold) + ";20006:" + std::to_string(gift.Diamond));
      if (gift.TreasureBox > 0) Give(std::to_string(gift.TreasureBox) + ":1");
      Give(gift.UniversalCard);
      if (gift.Card.empty()) continue;
      const auto choice = engine::Split(gift.Card, ';');
      const auto missing = std::find_if(choice.begin(), choice.end(), [&](std::string_view card) {
        return Find(engine::Split(card, ':')[0]).level == 0;
      });
      Feast([&] { Give(missing == choice.end() ? choice[0] : *missing); });
    }
  }
  // The week's clash has ended, every fourth time the season, too: in the middle of their boards.
  void Rank() {
    constexpr std::size_t kMiddle = 5;
    if (arena < 3) return;
    Give(info_.seasonRewardConfigs[kMiddle].weeklyClashRewards);
    if (Weeks() % 4 == 0) Give(info_.seasonRewardConfigs[kMiddle].seasonRewards);
  }
  // The season's free track.
  void Pass(int points) {
    points_ += points;
    if (day / 28 != season_) season_ = day / 28, passed_ = 0, track_ = 0;
    passed_ += points;
    const auto& track = info_.globalFundInfos_SeasonPass;
    for (; track_ < track.size() && track[track_].need <= passed_; ++track_)
      if (track[track_].reward1B[0] != '[') Give(track[track_].reward1B);
  }

  // The pack that a video brings after a battle, for a card of the deck.
  void WatchAfterBattle() {
    constexpr int kCopies[] = {15, 8, 3, 1};
    Card* card = nullptr;
    for (int tries = 0; !card || (tries < 50 && card->level < Deck()); ++tries)
      card = &cards_[dice_.Range(0, static_cast<int>(cards_.size()))];
    if (card->level > 0) card->copies += kCopies[card->rarity];
    coins_ += 100;
    wood_ += 100;
  }
  // The day's cards: for coins while the upgrades leave some, for videos whenever there is one.
  void BuyOffers() {
    constexpr std::string_view kLetters = "CREL";
    if (habits_.watches) coins_ += 5 * 100, wood_ += 5 * 50;
    for (const auto& row : info_.shopInfoList) {
      if (row.group != "DailyOffers") continue;
      const std::string_view goods = engine::Split(row.rewardB, ':')[1];
      const int count = ToInt(engine::Split(goods, ',')[1]);
      const auto rarity = kLetters.find(goods[0]);
      const bool forVideo = row.priceResourceId == "20006";
      const int price = forVideo ? 0 : static_cast<int>(FormulaTool::EvaluateFormulaFloat(row.priceValue, count));
      if (forVideo ? !habits_.watches : price > coins_ / 3) continue;
      coins_ -= price;
      spent_ += price;
      if (rarity == std::string_view::npos) {
        gems_ += count;
        continue;
      }
      std::vector<Card*> owned;
      for (Card& card : cards_)
        if (card.level > 0 && card.rarity == static_cast<int>(rarity) && card.row->id != "1001") owned.push_back(&card);
      if (!owned.empty()) owned[dice_.Range(0, static_cast<int>(owned.size()))]->copies += count;
    }
  }

  // Three places open side by side, four from the fourth arena on. Quick ones go first during a visit, slow ones at its
  // end.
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
    for (std::size_t place = 0; place < waiting_.size() && place < (arena < 4 ? 3u : 4u); ++place)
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

  // --- What he spends

  void Spend() {
    for (int price; arena >= 2 && land < static_cast<int>(info_.tileInfos.size()) &&
                    wood_ >= (price = UserTileData::CalcUnlockPrice(land));
         ++land)
      wood_ -= price, spentWood_ += price;
    for (Card& card : cards_)
      while (card.since > 0 && !CanBePlayed(card) && Upgrade(card)) {
      }
    // Of the cards that can be raised the lowest, from as many of each rarity as the deck has, and one more.
    for (;;) {
      Card* lowest = nullptr;
      for (int rarity = 0; rarity < 4; ++rarity) {
        std::vector<Card*> ready;
        for (Card& card : cards_)
          if (card.level > 0 && card.rarity == rarity && Missing(card) <= wild_[rarity] + gems_ / CopyPrice(card))
            ready.push_back(&card);
        std::ranges::stable_sort(ready, std::greater<>(), &Card::level);
        for (std::size_t i = 0; i < ready.size() && i <= static_cast<std::size_t>(kDeck[rarity]); ++i)
          if (!lowest || ready[i]->level < lowest->level) lowest = ready[i];
      }
      if (!lowest || !Upgrade(*lowest)) return;
    }
  }
  bool Upgrade(Card& card) {
    const int price = static_cast<int>(Price(info_, "10010", card.level));
    const int missing = Missing(card), wild = std::min(missing, wild_[card.rarity]);
    const int gems = static_cast<int>(std::ceil((missing - wild) * CopyPrice(card)));
    if (price > coins_ || gems > gems_) return false;
    coins_ -= price, spent_ += price;
    gems_ -= gems, spentGems_ += gems;
    wild_[card.rarity] -= wild;
    card.copies += missing - Needs(card);
    ++card.level;
    return true;
  }
  double CopyPrice(const Card& card) const {
    constexpr const char* kFormulas[] = {"10021", "10022", "10023", "10024"};
    return Price(info_, kFormulas[card.rarity], 1);
  }
  static int Needs(const Card& card) {
    return static_cast<int>(
        FormulaTool::EvaluateFormulaFloat(card.row->upLevelRequireCount, card.level, card.rarity + 1));
  }
  static int Missing(const Card& card) { return std::max(0, Needs(card) - card.copies); }

  static bool CanBePlayed(const Card& card) { return card.level >= card.rivals - 2; }
  void JudgeNewCards() {
    for (Card& card : cards_) {
      const bool played = CanBePlayed(card);
      if (card.since == 0 || (!played && day < card.since + 2)) continue;
      if (card.since > 14 && card.since <= 56) ++newCards, playedCards += played;
      card.since = 0;
    }
  }

  // What the day did for each kind of task: battles, wins, gems, coins, wood.
  void Event(std::array<int, 5> done) {
    constexpr std::array<std::string_view, 5> kinds = {"PlayGames", "GameWin", "CostDiamonds", "CostCoin", "CostWood"};
    if ((day + weekday_) % 7 == 0) weekPoints_ = 0, stage_ = 0;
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
  const Habits habits_;
  // Of the day before the first, Monday is 0.
  const int weekday_;
  engine::Dice dice_;
  std::vector<Card> cards_;
  std::vector<Chest> waiting_;
  std::vector<int> won_;
  std::array<int, 4> wild_{};
  std::size_t road_ = 0, stage_ = 0, track_ = 0;
  int coins_ = 500, gems_ = 50, wood_ = 0, experience_ = 0, wins_ = 0, spent_ = 0, spentGems_ = 0, spentWood_ = 0,
      coinsFromWins_ = 0, chests_ = 0, lastVisit_ = 0, weekPoints_ = 0, season_ = 0, passed_ = 0, points_ = 0;
};

struct Outcome {
  double behind = 0;       // levels that the deck is behind its opponents at worst, as long as there are arenas to win
  double emptyLevels = 0;  // that bring nothing new
  double played = 0;       // of a hundred new cards
  double news = 100;       // of a hundred players, on the worst day of the first two weeks
  double wins = 0;         // of a hundred battles, around day 60
};

// Twelve weeks of 140 players, with a line for some of the days.
Outcome Follow(const GlobalInfo& info, Habits habits) {
  constexpr int kPlayers = 140;
  std::vector<Player> players;
  for (int seed = 0; seed < kPlayers; ++seed) players.emplace_back(info, habits, seed);
  Outcome outcome;
  if (bench::Asked()) std::printf("  day  arena  level  cards  deck  opponents  land  gems a day  news  won\n");
  double gems = 0;
  int lastDay = 0;
  for (int day = 1; day <= 84; ++day) {
    std::array<double, 9> mean{};
    for (Player& player : players) {
      player.PlayDay();
      std::size_t i = 0;
      for (const double each : {player.arena + 0.0, player.level + 0.0, player.Cards() + 0.0, player.Deck(),
                                player.Opponents(), player.land + 0.0, player.gemsWon + 0.0, 100.0 * player.bringsNews,
                                100.0 * player.winsToday / habits.battles})
        mean[i++] += each / kPlayers;
    }
    if (std::ranges::none_of(players, &Player::HasWonAll)) outcome.behind = std::max(outcome.behind, mean[4] - mean[3]);
    if (day > 49 && day <= 70) outcome.wins += mean[8] / 21;
    if (day <= 14) outcome.news = std::min(outcome.news, mean[7]);
    if (!bench::Asked() || (day > 14 && day % 7 != 0)) continue;
    std::printf("%5d %6.1f %6.1f %6.1f %5.1f %10.1f %5.0f %11.0f %5.0f %4.0f\n", day, mean[0], mean[1], mean[2],
                mean[3], mean[4], mean[5], (mean[6] - gems) / (day - lastDay), mean[7], mean[8]);
    gems = mean[6], lastDay = day;
  }
  int newCards = 0, played = 0;
  for (const Player& player : players) {
    outcome.emptyLevels += player.emptyLevels / static_cast<double>(kPlayers);
    newCards += player.newCards, played += player.playedCards;
  }
  outcome.played = 100.0 * played / std::max(1, newCards);
  return outcome;
}

}  // namespace

BENCH(Pace) {
  const auto before = engine::Log::SetHandler([](auto...) {});
  auto& tests = SDKModule::ABTestManager::Instance();
  std::vector<bench::Figure> figures;
  tests.UseFile(engine::Program::ShippedFolder() + "/flags/newest.json");
  tests.Init().Take();
  GlobalInfo info;
  info.InitInfo().Take();
  for (const Habits habits : {Habits{3, 2}, Habits{10, 3}, Habits{10, 3, true}, Habits{30, 5}}) {
    const std::string who = std::to_string(habits.battles) + " battles" + (habits.watches ? ", videos: " : ": ");
    if (bench::Asked()) std::printf("%s\n", who.c_str());
    const Outcome outcome = Follow(info, habits);
    figures.push_back({who + "levels behind", outcome.behind, "", 2});
    figures.push_back({who + "promised cards missing", outcome.emptyLevels, "", 3});
    figures.push_back({who + "new cards played in weeks 3 to 8", outcome.played, "%", 90, 0, true});
    if (habits.battles == 10)
      figures.push_back({who + "players with news, worst early day", outcome.news, "%", 66, 0, true});
    figures.push_back({who + "battles won around day 60", outcome.wins, "%", 60});
  }
  tests.UseFile("");
  tests.Init().Take();
  engine::Log::SetHandler(before);
  return figures;
}

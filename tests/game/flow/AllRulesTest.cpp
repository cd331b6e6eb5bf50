// Whole battles of all cards, with either way of walking and under either talent system.
#include "engine/base/Log.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "tests/game/board/WatchedBattle.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;

// Lets decks fight until the table of cards has been gone through, under four sets of rules.
// CardsFrom takes seven cards from a place in the table, the player's from first on and the
// enemy's from half a table further. FightWatched plays the battle, while errors from the log and
// the findings of the watch are gathered and must both be empty.
constexpr std::size_t kDrawn = 7;

// The next cards of the table.
std::vector<std::string> CardsFrom(std::size_t first) {
  const auto& all = DataModule::DataManager::GlobalInfo->heroCardInfos;
  std::vector<std::string> cards;
  // Runs past the end of the table to its beginning and skips the gold mine, so a deck is full
  // also when few cards are left.
  for (std::size_t i = first; cards.size() < kDrawn; ++i) {
    const std::string& id = all[i % all.size()].id;
    if (id != BattleDeck::GoldMineId) cards.push_back(id);
  }
  return cards;
}

TEST(AllRules, EveryCardFightsToTheEnd) {
  ASSERT_TRUE(BoardWorld::Open());
  for (const char* rules :
       {R"({"PerformanceImproveV1": 1, "BattleOverhaulV1": 1, "NewArtifactsPlay": 1, "NewArtifactsPlayV2": 1})",
        R"({"PerformanceImproveV1": 1})", R"({"BattleOverhaulV1": 1, "NewArtifactsPlay": 1})", "{}"}) {
    SCOPED_TRACE(rules);
    const Flags flags(rules);
    BoardWorld world;
    const std::size_t cards = DataModule::DataManager::GlobalInfo->heroCardInfos.size();
    for (std::size_t first = 0, battles = 0; first < cards; first += kDrawn, ++battles) {
      BattleRecord battle;
      battle.dice = {1, 2, 3, battles};
      battle.arena = 15;
      battle.player = SideOf(CardsFrom(first), std::to_string(3001 + battles), 10);
      battle.enemy = SideOf(CardsFrom(first + cards / 2), std::to_string(3012 - battles), 10);
      battle.tower = TowerOf(battle.player);
      std::string errors;
      const auto log = engine::Log::SetHandler([&](engine::LogLevel level, std::string_view text, auto...) {
        if (level >= engine::LogLevel::Error) errors += std::string(text) + "\n";
      });
      BattleWatch watch;
      EXPECT_TRUE(FightWatched(battle, watch, 1 / 60., battles % 2 * 60.));
      // The handler writes into errors, which ends with this round, so it has to be taken off
      // before.
      engine::Log::SetHandler(log);
      EXPECT_EQ(errors, "") << "first card " << first;
      EXPECT_EQ(watch.Told(), "") << "first card " << first;
    }
  }
}

}  // namespace

// `./bench Watch` fights a thousand battles with cards, arenas, artifacts and rules by chance, looks at each of them
// every half second, and tells what it saw that must never be: the battle's number after it fights that one again with
// BF_SEED and BF_FIGHTS=1.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "game/battle/flow/BattleModes.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "tests/game/board/WatchedBattle.h"

namespace {

using namespace GameModule;
using engine::Dice;

// Battles are shared out by their number modulo kWorkers, one process for each remainder.
constexpr int kWorkers = 3, kArenas = 15;

// Text that does not begin with a number gives 0, not the other value.
int Setting(const char* name, int otherwise) {
  const char* given = std::getenv(name);
  return given ? std::atoi(given) : otherwise;
}

// The flags reach the game as a file of JSON, the three switches through BattleModes.
struct Rules {
  const char* flags;
  bool collision = false, mines = false, mirrored = false;
};
constexpr const char* kNewest =
    R"({"UnitsCountLimit":1,"NewCardsV2":1,"BattleOverhaulV1":1,"PerformanceImproveV1":1,"LegendaryImproveV1":1,)"
    R"("NewArtifactsPlay":1,"NewArtifactsPlayV2":1,"ArenaBalanceV1":1,"ArtifactsUnlockV1":1})";
// A battle finds its row by its number, so adding, removing or moving rows gives old battle
// numbers other rules. The first and the last row are the same: two battles in six are fought by
// the newest rules alone.
constexpr Rules kRules[] = {{kNewest},
                            {"{}"},
                            {kNewest, false, true, true},
                            {R"({"PerformanceImproveV1":1,"NewArtifactsPlay":1})"},
                            {R"({"BattleOverhaulV1":1,"NewArtifactsPlay":1,"NewArtifactsPlayV2":1})", true},
                            {kNewest}};

template <class List>
std::string Draw(Dice& dice, const List& rows) {
  // Range leaves out its upper end, so the index stays inside; the list must not be empty.
  return rows[static_cast<std::size_t>(dice.Range(0, static_cast<int>(rows.size())))].id;
}

// Two cards of each rarity and a hero.
std::vector<std::string> DrawCards(Dice& dice) {
  std::vector<std::string> cards;
  for (const char* rarity : {"R", "R", "SR", "SR", "SSR", "SSR", "SSSR"}) {
    const auto& all = DataModule::DataManager::GlobalInfo->heroCardInfos;
    std::string card;
    // Draws again until the rarity fits and the card is neither the gold mine nor taken already.
    // The table needs enough cards of each rarity, or this never ends.
    do {
      card = Draw(dice, all);
    } while (card == BattleDeck::GoldMineId || all.Find(card)->rareLevel != rarity ||
             std::ranges::find(cards, card) != cards.end());
    cards.push_back(card);
  }
  return cards;
}

std::string Fight(int number) {
  Dice dice(static_cast<std::uint64_t>(number));
  BattleRecord battle;
  // Taken before the first draw, so the battle's own dice start from the same state as the draws
  // below. Everything hangs on the number alone, which is why it is enough to fight a battle
  // again; one more draw in between would change all that come after it.
  const Dice::State state = dice.GetState();
  battle.dice.assign(state.begin(), state.end());
  battle.arena = dice.RangeInclusive(1, kArenas);
  const auto& artifacts = DataModule::DataManager::GlobalInfo->propInfoList;
  for (auto* side : {&battle.player, &battle.enemy})
    *side = kit::SideOf(DrawCards(dice), Draw(dice, artifacts), battle.arena);
  battle.artifactLevel = dice.RangeInclusive(1, 10);
  battle.artifactStars = dice.Range(0, 10);
  battle.tower = kit::TowerOf(battle.player);
  kit::BattleWatch watch;
  // The first factor is 0 or 1, so about half of the battles pass 0 and the others 30 to 169.
  const bool ended = kit::FightWatched(battle, watch, 1 / 30., dice.Range(0, 2) * dice.Range(30, 170));
  // A battle without an end becomes one more line and is counted like any other fault.
  return watch.Told() + (ended ? "" : "The battle never ends\n");
}

// A file for each worker: the battle's number and what was seen, in lines.
std::string FileOf(int worker) {
  return BF_BUILD_DIR "/watch" + std::to_string(worker);
}

// Goes through the rules outside and the battles inside, so that flags, modes and board are set up
// once for each row. Each worker writes to files of its own name, as the processes run side by
// side.
void Work(int worker, int first, int last) {
  std::ofstream out(FileOf(worker));
  for (std::size_t at = 0; at < std::size(kRules); ++at) {
    const Rules& rules = kRules[at];
    const std::string flags = FileOf(worker) + ".json";
    // The nameless stream is closed at the end of this statement, so the file is complete before
    // UseFile is given its name.
    std::ofstream(flags) << rules.flags;
    SDKModule::ABTestManager::UseFile(flags);
    BattleModes::UnitCollision = rules.collision;
    BattleModes::GoldMineRevamp = rules.mines;
    BattleModes::MirroredHalves = rules.mirrored;
    if (!kit::BoardWorld::Open()) return;
    for (int number = first; number < last; ++number) {
      // Battle 10 goes to worker 1, as 10 % 3 is 1, and to row 3, as 10 / 3 is 3. Battles 18 apart
      // share both worker and rules.
      if (number % kWorkers != worker || static_cast<std::size_t>(number / kWorkers) % std::size(kRules) != at)
        continue;
      // Each in a world of its own, so that it can be fought alone again.
      kit::BoardWorld world;
      std::istringstream seen(Fight(number));
      // std::endl flushes each line, so that what was seen is kept even if a later battle brings
      // the process down.
      for (std::string line; std::getline(seen, line);) out << number << ' ' << line << std::endl;
    }
  }
}

}  // namespace

BENCH(Watch) {
  const int first = Setting("BF_SEED", 1), battles = Setting("BF_FIGHTS", bench::Asked() ? 1000 : 60);
  const auto handler = engine::Log::SetHandler([](auto...) {});
  std::vector<pid_t> workers;
  for (int worker = 0; worker < kWorkers; ++worker) {
    // The parent gets the child's id and goes on with the loop; the child gets 0 and falls through
    // to its work.
    if (const pid_t child = fork()) {
      workers.push_back(child);
      continue;
    }
    Work(worker, first, first + battles);
    // Leaves at once: the child must not run the rest of the bench, nor flush output buffers or
    // run exit handlers that it has copied from the parent.
    std::_Exit(0);
  }
  int broken = 0;
  for (const pid_t worker : workers) {
    int status = 0;
    waitpid(worker, &status, 0);
    // A worker that crashed has a status other than 0 and adds one to the figure, whatever its
    // file says.
    broken += status != 0;
  }
  engine::Log::SetHandler(handler);
  // How often, and in which battle first.
  std::map<std::string, std::pair<int, std::string>> faults;
  for (int worker = 0; worker < kWorkers; ++worker) {
    std::ifstream in(FileOf(worker));
    // The number ends at the space, which stays at the front of the fault; the print below
    // therefore sets none.
    for (std::string number, fault; in >> number && std::getline(in, fault);) {
      auto& [times, battle] = faults[fault];
      // This is the first battle read, by worker and then by rules, and need not have the lowest
      // number.
      if (!times++) battle = number;
    }
  }
  if (bench::Asked()) {
    for (const auto& [fault, seen] : faults)
      std::printf("%4d times, first in %s:%s\n", seen.first, seen.second.c_str(), fault.c_str());
  }
  return {{"kinds of faults seen in battles", double(faults.size() + static_cast<std::size_t>(broken)), "", 0}};
}

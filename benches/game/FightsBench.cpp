// Who wins, and why. `./bench Fights`: two sides with cards of the same levels
// and rarities play by the same rules, over all arenas and under both sets of
// rules, and it tells how often a side wins that alone has a card, a talent, a
// faction or an artifact. `./bench Opponents`: a sensible player, and one who
// does nothing, meet whom the arenas send. `./bench Choices`: what to open first,
// and how a beginner does. `./bench Newcomers`: the first two battles after the
// lessons. Change a row, and see here what it does. BF_FIGHTS
// sets the number of battles, BF_SEED begins others, BF_ARENA keeps to one arena, BF_WORKERS shares
// the work among more processes than three, BF_AHEAD gives the sensible player's cards so many levels more.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "benches/Bench.h"
#include "engine/base/Formula.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/platform/Program.h"
#include "game/battle/ai/EnemyConfigController.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/devtools/StandInPlayer.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/LegacyEnemyTalents.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/game/board/BoardWorld.h"

namespace {

using namespace GameModule;
using DataModule::DataManager;
using DataModule::EnemyBattleDataCofig;
using engine::Dice;

// As slow devices play it; all that counts goes by time.
constexpr double kStep = 1 / 30.;
constexpr int kArenas = 15;

int Setting(const char* name, int otherwise) {
  const char* given = std::getenv(name);
  return given ? std::atoi(given) : otherwise;
}

const int kWorkers = std::clamp(Setting("BF_WORKERS", 3), 1, 10);

// --- Sides

// Two cards of each rarity and a hero beside the mine, of one people or of all.
std::vector<std::string> DrawDeck(Dice& dice, std::optional<int> people) {
  std::vector<std::string> deck{std::string(BattleDeck::GoldMineId)};
  for (const auto& [rarity, count] : {std::pair{"R", 2}, {"SR", 2}, {"SSR", 2}, {"SSSR", 1}}) {
    std::vector<std::string> cards;
    for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
      if (card.rareLevel != rarity || card.id == BattleDeck::GoldMineId) continue;
      if (!people || card.cardFetters == std::to_string(*people)) cards.push_back(card.id);
    }
    for (int i = 0; i < count; ++i) {
      const auto drawn = cards.begin() + dice.Range(0, static_cast<int>(cards.size()));
      deck.push_back(*drawn);
      cards.erase(drawn);
    }
  }
  return deck;
}

EnemyBattleDataCofig DrawSide(Dice& dice, int arena, std::optional<int> people, const std::string& artifact) {
  EnemyBattleDataCofig side;
  side.difficultLevel = 3 * arena - 2;
  side.attackLevel = side.hpLevel = 2 * side.difficultLevel;
  side.cdLevel = 15 + side.difficultLevel / 4;
  side.enemyPropId = artifact;
  side.battleCardIDList = DrawDeck(dice, people);
  for (const std::string& card : side.battleCardIDList) side.cardLevelDic.Set(card, arena);
  if (TalentSystemRouter::Decided().IsBattleOverhaulV1()) {
    side.cardTalentProfileV3 = CardTalentV3Manager::Instance().EnemyService()->BuildEnemyTalentProfile(
        side.battleCardIDList, side.cardLevelDic, side.difficultLevel, "PVP", {});
    // A player's card always knows its first one.
    for (auto& [card, profile] : side.cardTalentProfileV3) {
      if (!profile.unlockedEntryIds.empty()) continue;
      const auto& first = *CardTalentV3Manager::Config().GetCardUnlockEntries(card)[0];
      profile.unlockedEntryIds.push_back(first.entryId);
      profile.unlockedTalentIdsCache.push_back(first.talentId);
    }
  } else {
    LegacyEnemyTalents::Fill(side, [&] { return dice.Range(-1, 3); });
  }
  return side;
}

// --- Battles, each one line of a file: kind, arena, rules, seed, won, seconds, whether the last building decided it,
// buildings that fell in the last minute, tiles, army, and both sides

enum class Kind { Mixed, Peoples, Arena, Idle, Choice, Beginner, Newcomer };

void Tell(std::ostream& out, const EnemyBattleDataCofig& side, std::string_view plan) {
  out << ' ' << plan << ' ' << side.enemyPropId << ' ' << engine::Join(side.battleCardIDList, ",") << ' ';
  std::string talents;
  for (const auto& [card, profile] : side.cardTalentProfileV3) {
    for (const std::string& id : profile.unlockedTalentIdsCache) talents += id + ",";
  }
  for (const auto& [card, ids] : side.cardTalentUnLockDic2) {
    for (const int id : ids) talents += std::to_string(id) + ",";
  }
  out << (talents.empty() ? "-" : talents);
}

// The player's tower as the opponent's of the same levels, and an artifact
// drawn like his, with the traits that its levels have brought.
void BringTower(BattleRecord& battle, Dice& dice) {
  const auto& rows = DataManager::GlobalInfo->talentFormulasInfoDic;
  for (const auto& [id, level] : {std::pair{"1001", battle.player.attackLevel}, {"1002", battle.player.hpLevel}}) {
    const auto worth = engine::EvaluateFormula(rows.Get(id).numFormulas, {std::to_string(level)});
    battle.tower.push_back(worth ? static_cast<int>(*worth) : 1);
  }
  battle.tower.push_back(battle.player.cdLevel);
  const auto artifact = PropManager::Instance().GetPropData(battle.player.enemyPropId);
  battle.artifactLevel = dice.RangeInclusive(1, artifact->MaxLevel());
  battle.artifactStars = dice.RangeInclusive(0, artifact->MaxLevel());
  for (const int level : PropManager::TraitUnlockLevels) {
    if (level > battle.artifactLevel || artifact->MaxLevel() <= 10) break;
    battle.artifactTraits.push_back(PropManager::Instance().GetRandomArtifactTrait(level, {})->id);
  }
}

// What a new player has.
void BringFirstCards(EnemyBattleDataCofig& side) {
  side.battleCardIDList.clear();
  side.cardLevelDic = {};
  side.cardTalentProfileV3 = {};
  side.cardTalentUnLockDic2 = {};
  for (const int card : DataModule::PlayerCardData::CreateDefaultDeckCardList()) {
    side.battleCardIDList.push_back(std::to_string(card));
    side.cardLevelDic.Set(side.battleCardIDList.back(), 1);
  }
}

// He has the first title, and no trophies yet.
void BeginAnew(BattleRecord& battle) {
  BringFirstCards(battle.player);
  const auto& title = DataManager::GlobalInfo->mainCityTitleInfos.at(0);
  battle.tower = {title.attack, title.hp, title.gold};
  UserResourcesManager::Instance().SetResourceCount(StrConstants::ResourcesId::Trophy, 0);
  DataManager::newUserData->playerArenaData->DanNum = 1;
}

// Two battles after each other are one newcomer's; every other one thinks twice as long.
float NewcomersPause(std::uint32_t seed) {
  return seed % 4 < 2 ? 3 : 6;
}

constexpr std::pair<DataModule::HexType, const char*> kChoices[] = {{DataModule::HexType::resources, "mines"},
                                                                    {DataModule::HexType::barracks, "barracks"},
                                                                    {DataModule::HexType::UnCharted, "uncharted"}};

// When buildings fall.
struct Ruins {
  std::vector<double> times;
  void Fell() { times.push_back(engine::Clock::GameTime()); }
};

void Fight(Kind kind, int arena, std::uint32_t seed, bool newerRules, std::ostream& out) {
  Dice dice(seed);
  Dice::Shared().Seed(seed);
  Dice::Seen().Seed(seed);
  std::vector<std::string> artifacts;
  for (const auto& row : DataManager::GlobalInfo->propInfoList) artifacts.push_back(row.id);
  const auto drawArtifact = [&] {
    return artifacts[static_cast<std::size_t>(dice.Range(0, static_cast<int>(artifacts.size())))];
  };
  BattleRecord battle;
  const Dice::State state = Dice(seed).GetState();
  battle.dice.assign(state.begin(), state.end());
  battle.arena = arena;
  const bool peoples = kind == Kind::Peoples;
  const int first = dice.Range(0, 4), second = (first + dice.Range(1, 4)) % 4;
  battle.player = DrawSide(dice, arena, peoples ? std::optional(first) : std::nullopt, drawArtifact());
  battle.enemy = DrawSide(dice, arena, peoples ? std::optional(second) : std::nullopt, drawArtifact());
  BringTower(battle, dice);
  // An opponent's artifact has no traits.
  if (kind == Kind::Mixed || peoples) battle.artifactTraits.clear();
  if (kind == Kind::Beginner) BringFirstCards(battle.player);
  if (kind == Kind::Newcomer) {
    BeginAnew(battle);
    CoreGameManager::NowPlayEdArenaID = "1001";
    battle.enemy = EnemyConfigController::DrawOpponent();
  }
  if (kind == Kind::Arena) {
    for (const std::string& card : battle.player.battleCardIDList) {
      battle.player.cardLevelDic.Set(card, std::max(1, arena + Setting("BF_AHEAD", 0)));
    }
  }
  if (kind == Kind::Arena || kind == Kind::Idle || kind == Kind::Beginner) {
    CoreGameManager::NowPlayEdArenaID = std::to_string(1000 + arena);
    // By the newer rules whoever has won as many trophies, from the arena's first to its last; else whom the arena
    // sends.
    const int level = battle.player.difficultLevel + dice.Range(0, 3);
    battle.enemy = newerRules ? EnemyConfigController::GetEnemyBattleDataCofig(level, GameType::PVP)
                              : EnemyConfigController::DrawOpponent();
  }
  if (!battle.Fight(kStep)) return;
  engine::SceneObject* hand = engine::SceneObject::Create("StandIn");
  auto* player = kind == Kind::Idle ? nullptr : hand->Add<StandInPlayer>();
  if (player) {
    player->minesFirst = kind == Kind::Arena;
    player->cheapest = kind == Kind::Beginner || kind == Kind::Newcomer;
    player->pause = kind == Kind::Newcomer ? NewcomersPause(seed)
                    : kind == Kind::Arena || kind == Kind::Beginner
                        ? 3
                        : EnemyConfigController::OpenHexTimeOffset(battle.enemy, GameType::PVP);
  }
  const auto& [choice, choiceName] = kChoices[seed % std::size(kChoices)];
  if (kind == Kind::Choice) player->firstHexes = choice;
  Ruins ruins;
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(StrConstants::Events::HasHexDestroy, &ruins, &Ruins::Fell);
  const double begun = engine::Clock::GameTime();
  const auto passed = [&] { return engine::Clock::GameTime() - begun; };
  // What a player has opened after a minute, and the units on the board in the second one.
  int tiles = 0, frames = 0, units = 0;
  while (CoreGameManager::Gaming && passed() < 400) {
    engine::MainLoop::SteppedFrame(kStep);
    if (passed() < 60) {
      tiles = BattleGameManager::Instance().openHexCount;
    } else if (passed() < 120) {
      ++frames;
      for (const bool isEnemy : {false, true}) units += BattleRegistry::Instance().Roles(isEnemy).Count();
    }
  }
  events.StopListening(StrConstants::Events::HasHexDestroy, &ruins, &Ruins::Fell);
  const auto standing = [](bool isEnemy) { return BattleRegistry::Instance().Architectures(isEnemy).Count(); };
  const double lastMinute = engine::Clock::GameTime() - 60;
  out << static_cast<int>(kind) << ' ' << arena << ' ' << newerRules << ' ' << seed << ' '
      << BattleGameManager::Instance().isVictory << ' ' << int(passed()) << ' ' << (!standing(false) || !standing(true))
      << ' ' << std::ranges::count_if(ruins.times, [&](double time) { return time > lastMinute; }) << ' ' << tiles
      << ' ' << units / std::max(1, 2 * frames);
  Tell(out, battle.player, kind == Kind::Choice ? choiceName : engine::EnumName(player ? player->Type() : AIType()));
  Tell(out, battle.enemy, engine::EnumName(AIBehaviourManager::Instance().Type()));
  out << std::endl;
  engine::Destroy(hand);
  events.TriggerEvent(StrConstants::Events::OnGameOver, BattleResult{});
  for (int i = 0; i < 30; ++i) engine::MainLoop::SteppedFrame(kStep);
}

using Plan = Kind (*)(int round);

// Two workers in three play by the newer rules, as all newcomers do.
void Work(int worker, int battles, Plan plan, const std::string& file) {
  const bool newerRules = worker % 3 < 2 || plan(0) == Kind::Newcomer;
  SDKModule::ABTestManager::UseFile(engine::Program::ShippedFolder() +
                                    (newerRules ? "/flags/newest.json" : "/flags/first.json"));
  if (!kit::BoardWorld::Open()) return;
  kit::BoardWorld world;
  std::ofstream out(file);
  std::uint32_t seed = Setting("BF_SEED", 1) * 1'000'000 + worker * 100'000 - 1;
  for (int i = 0; i < battles; ++i) {
    const Kind kind = plan(i / kArenas);
    Fight(kind, kind == Kind::Beginner || kind == Kind::Newcomer ? 1 : Setting("BF_ARENA", i % kArenas + 1), ++seed,
          newerRules, out);
  }
}

// --- What came of it

struct Tally {
  int battles = 0, wins = 0;
  void Add(bool won) { ++battles, wins += won; }
  double Percent() const { return battles ? 100. * wins / battles : 50; }
  // Between these it lies almost surely: of a hundred shares hardly one strays farther by mere chance.
  double Least() const { return Percent() - Margin(); }
  double Most() const { return Percent() + Margin(); }
  double Margin() const { return 2.5 * 50 / std::sqrt(std::max(1, battles)); }
};

// By kind of thing, then by the thing.
using Tallies = std::map<std::string, std::map<std::string, Tally>>;

struct Side {
  std::string plan, artifact, cards, talents;
};

// Whatever one side alone has counts for or against it.
void Compare(std::map<std::string, Tally>& tallies, std::string_view player, std::string_view enemy, bool playerWon) {
  const auto things = [](std::string_view list) {
    std::set<std::string> all;
    for (const std::string_view each : engine::Split(list, ',')) all.emplace(each);
    return all;
  };
  const std::set<std::string> own = things(player), other = things(enemy);
  for (const std::string& each : own) {
    if (!other.contains(each)) tallies[each].Add(playerWon);
  }
  for (const std::string& each : other) {
    if (!own.contains(each)) tallies[each].Add(!playerWon);
  }
}

constexpr const char* kBeginner = "a beginner, in the first arena";
constexpr const char* kFirstTwo = "newcomers who lose both of their first battles";
constexpr const char* kSensible = "a sensible player";
constexpr const char* kNewcomer = "a sensible player in the first two arenas";
constexpr const char* kRazed = "decided by the last building";
constexpr const char* kMoves = "the front moves in the last minute";

// How the battles of an arena went, in sums.
struct Course {
  double battles = 0, seconds = 0, tiles = 0, army = 0;
};

void Read(const std::string& file, Tallies& tallies, std::map<int, Course>& courses) {
  std::ifstream in(file);
  int kind = 0, arena = 0, newer = 0, won = 0, seconds = 0, razed = 0, late = 0, tiles = 0, army = 0;
  bool wonBefore = false;
  std::uint64_t seed = 0;
  Side player, enemy;
  while (in >> kind >> arena >> newer >> seed >> won >> seconds >> razed >> late >> tiles >> army >> player.plan >>
         player.artifact >> player.cards >> player.talents >> enemy.plan >> enemy.artifact >> enemy.cards >>
         enemy.talents) {
    const std::string rules = newer ? "newer rules" : "older rules";
    const auto place = "arena " + std::string(arena < 10 ? " " : "") + std::to_string(arena);
    if (Kind(kind) == Kind::Idle) {
      tallies["an idle player"][place].Add(won);
      continue;
    }
    if (Kind(kind) == Kind::Newcomer) {
      tallies["a newcomer"][seed % 2 ? "second battle" : "first battle"].Add(won);
      if (seed % 2) tallies[kFirstTwo][NewcomersPause(seed) > 3 ? "slow" : "quick"].Add(!won && !wonBefore);
      wonBefore = won;
      continue;
    }
    if (Kind(kind) == Kind::Beginner) {
      tallies[kBeginner][rules].Add(won);
      continue;
    }
    Course& course = courses[arena];
    ++course.battles, course.seconds += seconds, course.tiles += tiles, course.army += army;
    if (arena == 1) {
      tallies["first arena"]["two to three minutes"].Add(seconds >= 120 && seconds <= 180);
      tallies["first arena"]["longer"].Add(seconds > 180);
    }
    if (Kind(kind) == Kind::Arena) {
      // The first two arenas are to be won.
      tallies[arena > 2 ? kSensible : kNewcomer][place + ", " + rules].Add(won);
      continue;
    }
    if (Kind(kind) == Kind::Choice) {
      tallies["begins with"][player.plan].Add(won);
      continue;
    }
    // In the first two arenas the opponent earns less.
    if (arena > 2) tallies["the player's side"][rules].Add(won);
    tallies[kRazed][place].Add(razed);
    // A building more or less is not the front.
    tallies[kMoves][rules].Add(razed || late > 1);
    Compare(tallies["prefers"], player.plan, enemy.plan, won);
    // The first arenas have no artifacts.
    if (arena >= 5) Compare(tallies["artifact"], player.artifact, enemy.artifact, won);
    if (Kind(kind) == Kind::Peoples) {
      const auto peopleOf = [](const Side& side) {
        return DataManager::GlobalInfo->heroCardInfos.Get(side.cards.substr(side.cards.rfind(',') + 1)).cardFetters;
      };
      Compare(tallies["faction"], peopleOf(player), peopleOf(enemy), won);
      continue;
    }
    Compare(tallies["card"], player.cards, enemy.cards, won);
    Compare(tallies[newer ? "talent" : "older talent"], player.talents, enemy.talents, won);
  }
}

std::string NameOf(const std::string& kind, const std::string& thing) {
  const auto& tables = *DataManager::GlobalInfo;
  if (const auto* card = kind == "card" ? tables.heroCardInfos.Find(thing) : nullptr)
    return thing + " " + card->rareLevel + " " + card->enName;
  if (const auto* artifact = kind == "artifact" ? tables.propInfoList.Find(thing) : nullptr)
    return thing + " " + artifact->rareLevel + " " + artifact->enName;
  constexpr const char* kPeoples[] = {"orcs", "undead", "humans", "machines"};
  return kind == "faction" ? kPeoples[std::atoi(thing.c_str())] : thing;
}

void Print(const std::map<int, Course>& courses) {
  std::printf("\narena  seconds  tiles in the first minute  units of a side in the second\n");
  for (const auto& [arena, course] : courses) {
    std::printf("%5d %8.0f %26.1f %29.0f\n", arena, course.seconds / course.battles, course.tiles / course.battles,
                course.army / course.battles);
  }
}

void Print(const Tallies& tallies) {
  for (const auto& [kind, things] : tallies) {
    std::printf("\n%s\n", kind.c_str());
    std::vector<std::pair<std::string, Tally>> sorted(things.begin(), things.end());
    if (!kind.starts_with("a ") && kind.find("arena") == std::string::npos && kind != kRazed) {
      std::ranges::stable_sort(sorted, std::greater(), [](const auto& each) { return each.second.Percent(); });
    }
    for (const auto& [thing, tally] : sorted)
      std::printf("  %-32s %5.1f %%  of %d\n", NameOf(kind, thing).c_str(), tally.Percent(), tally.battles);
  }
  std::printf("\n");
}

// How far one of them surely is from one half, in points of a hundred.
double Farthest(const std::map<std::string, Tally>& things) {
  double farthest = 0;
  for (const auto& [thing, tally] : things) farthest = std::max({farthest, tally.Least() - 50, 50 - tally.Most()});
  return farthest;
}

// What the best of them surely reaches, and what the worst surely doesn't exceed.
double Best(const std::map<std::string, Tally>& things) {
  double best = 0;
  for (const auto& [thing, tally] : things) best = std::max(best, tally.Least());
  return best;
}
double Worst(const std::map<std::string, Tally>& things) {
  double worst = 100;
  for (const auto& [thing, tally] : things) worst = std::min(worst, tally.Most());
  return worst;
}

Tally Together(const std::map<std::string, Tally>& things) {
  Tally all;
  for (const auto& [thing, tally] : things) all.battles += tally.battles, all.wins += tally.wins;
  return all;
}

// The seed keeps runs apart that go on at the same time.
std::string FileOf(int worker) {
  return BF_BUILD_DIR "/fights" + std::to_string(Setting("BF_SEED", 1)) + "-" + std::to_string(worker) + ".txt";
}

struct Outcome {
  Tallies tallies;
  std::map<int, Course> courses;
  int battles = 0;
  // Of one core, for an hour of battles.
  double seconds = 0;
};

// Seconds, however busy the machine is with other things.
double ComputedByWorkers() {
  rusage usage{};
  getrusage(RUSAGE_CHILDREN, &usage);
  return double(usage.ru_utime.tv_sec + usage.ru_stime.tv_sec) +
         double(usage.ru_utime.tv_usec + usage.ru_stime.tv_usec) / 1e6;
}

// In processes of their own, as many as leave some of the machine to others.
Outcome FightAll(int battles, Plan plan) {
  battles = Setting("BF_FIGHTS", battles);
  const auto handler = engine::Log::SetHandler([](auto...) {});
  const double before = ComputedByWorkers();
  std::vector<pid_t> workers;
  for (int worker = 0; worker < kWorkers; ++worker) {
    if (const pid_t child = fork()) {
      workers.push_back(child);
      continue;
    }
    Work(worker, battles / kWorkers, plan, FileOf(worker));
    std::_Exit(0);
  }
  for (const pid_t worker : workers) waitpid(worker, nullptr, 0);
  Outcome outcome{.battles = battles, .seconds = (ComputedByWorkers() - before) / battles * 20};
  SDKModule::ABTestManager::UseFile(engine::Program::ShippedFolder() + "/flags/newest.json");
  if (kit::BoardWorld::Open()) {
    kit::BoardWorld world;
    for (int worker = 0; worker < kWorkers; ++worker) Read(FileOf(worker), outcome.tallies, outcome.courses);
    if (bench::Asked()) Print(outcome.tallies), Print(outcome.courses);
  }
  engine::Log::SetHandler(handler);
  return outcome;
}

}  // namespace

BENCH(Fights) {
  Outcome outcome =
      FightAll(bench::Asked() ? 30'000 : 900, [](int round) { return round % 10 < 7 ? Kind::Mixed : Kind::Peoples; });
  auto& tallies = outcome.tallies;
  return {{"cards: surely off winning half", Farthest(tallies["card"]), "points", 5},
          {"artifacts: surely off winning half", Farthest(tallies["artifact"]), "points", 5},
          {"battles that the strongest faction surely wins", Best(tallies["faction"]), "%", 53},
          {"battles that the last building decides", Together(tallies[kRazed]).Most(), "%", 50, 0, true},
          {"battles whose front moves in the last minute", Together(tallies[kMoves]).Most(), "%", 90, 0, true},
          {"an hour of battles, on one core", outcome.seconds, "s", 60}};
}

BENCH(Opponents) {
  Outcome outcome =
      FightAll(bench::Asked() ? 6000 : 450, [](int round) { return round % 10 < 9 ? Kind::Arena : Kind::Idle; });
  auto& tallies = outcome.tallies;
  return {{"sensible players: surely off winning half", Farthest(tallies[kSensible]), "points", 10},
          {"battles that a sensible newcomer wins", Worst(tallies[kNewcomer]), "%", 60, 0, true},
          {"battles that an idle player surely wins", Best(tallies["an idle player"]), "%", 5}};
}

// Whether a player can choose, and whether a beginner stands a chance.
BENCH(Choices) {
  Outcome outcome =
      FightAll(bench::Asked() ? 6000 : 450, [](int round) { return round % 4 < 3 ? Kind::Choice : Kind::Beginner; });
  const auto& first = outcome.tallies["begins with"];
  return {{"surely between the best and the worst first tiles", std::max(0., Best(first) - Worst(first)), "points", 16},
          {"battles that a beginner wins", Worst(outcome.tallies[kBeginner]), "%", 60, 0, true}};
}

// The lessons can't be lost. Who then loses twice doesn't come back.
BENCH(Newcomers) {
  Outcome outcome = FightAll(bench::Asked() ? 2400 : 600, [](int) { return Kind::Newcomer; });
  return {{kFirstTwo, Together(outcome.tallies[kFirstTwo]).Percent(), "%", 8}};
}

// One battle after the other in one program, as on a long evening.
BENCH(Evening) {
  const auto handler = engine::Log::SetHandler([](auto...) {});
  SDKModule::ABTestManager::UseFile(engine::Program::ShippedFolder() + "/flags/newest.json");
  if (!kit::BoardWorld::Open()) return {};
  double growth = 0;
  {
    kit::BoardWorld world;
    std::ostringstream ignored;
    std::uint32_t seed = 0;
    const auto fight = [&](int battles) {
      for (int i = 0; i < battles; ++i) Fight(Kind::Mixed, i % kArenas + 1, ++seed, true, ignored);
      return bench::Megabytes();
    };
    // Everybody has been seen once by then; what comes later is the memory's own disorder, not a thing for each battle.
    const double before = fight(100);
    growth = fight(200) - before;
  }
  engine::Log::SetHandler(handler);
  return {{"growth over 200 battles", growth, "MB", 2}};
}

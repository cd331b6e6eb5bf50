/*
 * Decides when the opponent's artifact is fired and at which spot. Consider gathers frame time and
 * runs a step at intervals; the step asks FindMoment, and fires and reports only if it gets a
 * moment. FindMoment looks up the artifact's row and its formula in kFormulas, builds a fresh
 * board, and compares the formula's score with the row's threshold. The formulas mostly add up
 * unit weights, and those for areas try each candidate unit as the centre. When the next use is
 * near, the threshold drops and a fallback place can stand in for a judged one.
 */
#include "game/battle/ai/ArtifactAIReleaseManager.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "engine/base/Number.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/ai/ArtifactAIFormulaContext.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/SpawnLimits.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArtifactAIReleaseInfo.h"
#include "game/data/tables/GlobalPropInfo.h"

namespace GameModule {

using Board = ArtifactAIFormulaContext;
using Building = Board::BuildingSnapshot;
using Row = DataModule::GlobalArtifactAIReleaseInfo;
using Unit = Board::UnitSnapshot;
using Units = std::vector<Unit>;

namespace {

// What an artifact would be worth now, and where it would be best.
struct Verdict {
  // Formulas for the whole board fill in the score alone. For an aimed artifact a missing place
  // counts as a failed verdict, however high the score.
  float score = 0;
  std::optional<engine::Vec3> place = {};
};

// Adds up weights, not heads: two R units and one SSR that pass give 1 + 1 + 10 = 12.
template <class Test>
float Worth(const Units& units, Test test) {
  float worth = 0;
  for (const Unit& unit : units) {
    if (test(unit)) worth += unit.ValueWeight;
  }
  return worth;
}

// The centre and the distance are captured by value, so the test may outlive the arguments it was
// made from. It takes units and buildings alike, as both have a HexCoord.
auto Within(HexCoord centre, int tiles) {
  return [=](const auto& each) { return HexDistance(each.HexCoord, centre) <= tiles; };
}
// The exact opposite of Within: a unit that stands right at the given distance is within, not
// beyond.
auto Beyond(HexCoord centre, int tiles) {
  return [=](const auto& each) { return HexDistance(each.HexCoord, centre) > tiles; };
}

// The place of the highest score above 0, of equal ones the first.
template <class Centres, class Score>
Verdict Best(const Centres& centres, Score scoreOf) {
  // Starting from 0 means that centres worth nothing never supply a place, so an aimed artifact
  // fails even with a threshold of 0.
  Verdict best;
  for (const auto& centre : centres) {
    const float score = scoreOf(centre);
    if (score > best.score) best = {score, centre.Position};
  }
  return best;
}

// The row's own radius goes first, then the artifact's range without its fraction, so 2.5 becomes
// 2. A missing artifact or a range below 1 gives the usual 3.
int RadiusOf(const Row& row) {
  constexpr int kUsual = 3;
  if (row.radiusParam > 0) return row.radiusParam;
  const auto* artifact = DataModule::DataManager::GlobalInfo->propInfoList.Find(row.id);
  return artifact && artifact->releaseRange >= 1 ? static_cast<int>(artifact->releaseRange) : kUsual;
}

// How many units it calls or takes.
int CountOf(const Board& board, const Row& row) {
  // At least 1, so that SacrDagger always has a victim to look for and NecroBook needs at least
  // one free slot.
  return std::max(1, PropManager::Instance().CountOf(row.id, board.isEnemy));
}

// --- Artifacts that reach the whole board

Verdict ChargeHorn(const Board& board, const Row&) {
  return {Worth(board.AllyUnits, [](const Unit& unit) { return unit.IsInCombat(); })};
}
Verdict WarHorn(const Board& board, const Row& row) {
  // Counts allies that still have a long way to the tower they attack.
  return {Worth(board.AllyUnits, Beyond(board.PlayerMainTowerHex, row.distanceParam))};
}
Verdict BlessHorn(const Board& board, const Row&) {
  return {Worth(board.AllyUnits, [](const Unit& unit) { return unit.IsTakingDamage(); })};
}
// Against an army that is too large, or too near.
Verdict FrostStaff(const Board& board, const Row& row) {
  const auto all = [](const Unit&) { return true; };
  const float tooLarge = row.ratioParam > 0 ? row.ratioParam : 1.5f;
  const float ratio = Worth(board.EnemyUnits, all) / (Worth(board.AllyUnits, all) + 1);
  // The ratio is scaled so that an army exactly too large scores the base threshold. With worths
  // of 30 against 9 the ratio is 30 / (9 + 1) = 3; at a limit of 1.5 and a threshold of 10 that
  // scores 20. The added 1 prevents a division by zero when there are no allies. Enemies near the
  // defended tower can reach the threshold on their own, since the larger of the two values
  // counts.
  return {std::max(ratio / tooLarge * std::max(row.baseThreshold, 0.0001f),
                   Worth(board.EnemyUnits, Within(board.EnemyMainTowerHex, row.distanceParam)))};
}
Verdict DeathBell(const Board& board, const Row& row) {
  // Weak units of both sides add to the score, the asking side's own included.
  const auto weak = [&](const Unit& unit) { return unit.HpPct <= row.hpParam; };
  return {Worth(board.AllyUnits, weak) + Worth(board.EnemyUnits, weak)};
}
// For shooters whose nearest target stands just out of reach.
Verdict Telescope(const Board& board, const Row& row) {
  return {Worth(board.AllyUnits, [&](const Unit& unit) {
    // Without enemies this stays at the largest integer, which equals no real reach, so no shooter
    // counts.
    int nearest = std::numeric_limits<int>::max();
    for (const Unit& enemy : board.EnemyUnits) nearest = std::min(nearest, HexDistance(unit.HexCoord, enemy.HexCoord));
    // The distance must match exactly. With a distanceParam of 1 and a range of 2.5 the sum is 1 +
    // 3, so a nearest enemy 4 tiles away counts, but one at 3 or 5 does not.
    return unit.IsRanged() &&
           nearest == std::max(1, row.distanceParam) + engine::CeilToInt(unit.Role->PropertyTemp->atkRange);
  })};
}
Verdict PhantomGem(const Board& board, const Row& row) {
  return {Worth(board.AllyUnits, [&](const Unit& unit) { return unit.HpPct >= row.hpParam; })};
}
// From the fifth arena on a hero among them counts.
Verdict SiegeHammer(const Board& board, const Row& row) {
  // The factor is 1.875, so a worth of 8 near the tower becomes 15.
  constexpr float kWithHero = 1.5f / 0.8f;
  constexpr int kLastWithout = 1004;
  const bool hasHero = std::ranges::any_of(
      board.AllyUnits, [](const Unit& unit) { return unit.Role->rareLevel == DataModule::RareLevel::SSSR; });
  const float near = Worth(board.AllyUnits, Within(board.PlayerMainTowerHex, row.distanceParam));
  return {hasHero && ToolModule::StringTool::ToInt(CoreGameManager::ArenaId()) > kLastWithout ? near * kWithHero
                                                                                              : near};
}

// --- At a building

Verdict ThornsGem(const Board& board, const Row& row) {
  Verdict verdict;
  for (const Building& building : board.AllyBuildings) {
    if (!building.IsAttacked || building.HpPct < row.hpParam) continue;
    // The score is the number of buildings under attack with enough health, while the place stays
    // that of the first one: three such buildings give 3 at the first.
    if (++verdict.score == 1) verdict.place = building.Position;
  }
  return verdict;
}
Verdict ShockStaff(const Board& board, const Row& row) {
  // The lambda adds to this sum as Best calls it once for each building. With 4 near one building
  // and 6 near another, the place is the second but the score is 10. An enemy near both is counted
  // twice.
  float sum = 0;
  Verdict verdict = Best(board.AllyBuildings, [&](const Building& building) {
    const float near = Worth(board.EnemyUnits, Within(building.HexCoord, row.distanceParam));
    sum += near;
    return near;
  });
  verdict.score = sum;
  return verdict;
}

// --- In an area

Verdict HealTotem(const Board& board, const Row& row) {
  // A copy, because the idle units are taken out of it. Those who fight are both the possible
  // centres and the ones to be healed.
  Units fighting = board.AllyUnits;
  std::erase_if(fighting, [](const Unit& unit) { return !unit.IsInCombat(); });
  return Best(fighting, [&](const Unit& centre) {
    float lost = 0;
    for (const Unit& unit : fighting) {
      // Weighs lost health by rarity: an SSR unit at 0.4 adds 10 * 0.6 = 6. If nobody has lost
      // any, the score is 0 and there is no place.
      if (Within(centre.HexCoord, RadiusOf(row))(unit)) lost += unit.ValueWeight * (1 - unit.HpPct);
    }
    return lost;
  });
}
Verdict YggdSeed(const Board& board, const Row& row) {
  // An idle ally may be the centre, but only allies in combat add to its score.
  return Best(board.AllyUnits, [&](const Unit& centre) {
    const auto near = Within(centre.HexCoord, RadiusOf(row));
    return Worth(board.AllyUnits, [&](const Unit& unit) { return unit.IsInCombat() && near(unit); });
  });
}
// It jumps from each to the nearest that it has not met.
Verdict LightWand(const Board& board, const Row&) {
  // Counts the units met, the start included, so there are two jumps after it.
  constexpr int kJumps = 3;
  return Best(board.EnemyUnits, [&](const Unit& start) {
    // Holds pointers into the board's list, which is constant and does not move while this runs.
    // They also tell two units with equal values apart.
    std::vector<const Unit*> met = {&start};
    float worth = start.ValueWeight;
    while (met.size() < kJumps) {
      const Unit* next = nullptr;
      // Measured from the unit met last and not from the start, so the chain can wander off. Of
      // equally near units the first in the list is taken.
      const auto distance = [&](const Unit& unit) { return HexDistance(unit.HexCoord, met.back()->HexCoord); };
      for (const Unit& unit : board.EnemyUnits) {
        if (std::ranges::find(met, &unit) == met.end() && (!next || distance(unit) < distance(*next))) next = &unit;
      }
      // With fewer than three enemies the chain ends early and keeps what it has gathered.
      if (!next) break;
      worth += next->ValueWeight;
      met.push_back(next);
    }
    return worth;
  });
}
Verdict TeleportStaff(const Board& board, const Row& row) {
  return Best(board.AllyUnits, [&](const Unit& centre) {
    const auto near = Within(centre.HexCoord, RadiusOf(row));
    const auto farFromGoal = Beyond(board.PlayerMainTowerHex, row.distanceParam);
    // Each unit must be healthy enough, near the centre and still far from the tower it attacks;
    // the centre itself gets no exception.
    return Worth(board.AllyUnits,
                 [&](const Unit& unit) { return unit.HpPct >= row.hpParam && near(unit) && farFromGoal(unit); });
  });
}
// Its own cheapest units for the player's, as long as it has the larger army and purse.
Verdict SacrDagger(const Board& board, const Row& row) {
  // The armies are compared by heads, not by worth, and a tie passes. The empty verdict has no
  // place, so a forced release falls back to the worst ally.
  if (board.AllyUnits.size() < board.EnemyUnits.size() || board.AllyCoins < board.EnemyCoins) return {};
  const auto victims = static_cast<std::size_t>(CountOf(board, row));
  // At least 70 percent of the victims must be at hand, rounded up: for 5 victims that is 4.
  const auto least = static_cast<std::size_t>(std::max(1, engine::CeilToInt(0.7f * static_cast<float>(victims))));
  return Best(board.AllyUnits, [&](const Unit& centre) {
    const auto near = Within(centre.HexCoord, RadiusOf(row));
    Units allies;
    std::ranges::copy_if(board.AllyUnits, std::back_inserter(allies), near);
    const float gain = Worth(board.EnemyUnits, near);
    // As the least number is 1 or more, this also makes sure that allies.front() exists further
    // down.
    if (allies.size() < least || gain == 0) return 0.f;
    // Cheapest first, and among equals the one with the least health, so the cut that follows
    // leaves the units that are missed least.
    std::ranges::stable_sort(allies, {}, [](const Unit& unit) { return std::pair(unit.ValueWeight, unit.HpPct); });
    // The size never grows here, so the second argument is only a formal fill value.
    allies.resize(std::min(victims, allies.size()), allies.front());
    // What is gained for each point given up: an SSR enemy for two R allies scores 10 / 2.1, about
    // 4.8.
    return gain / (Worth(allies, [](const Unit&) { return true; }) + 0.1f);
  });
}
// Turns those who stand among others.
Verdict CharmGem(const Board& board, const Row& row) {
  const int neighbours = std::max(1, ToolModule::StringTool::ToInt(row.specialParam));
  return Best(board.EnemyUnits, [&](const Unit& centre) {
    const auto near = Within(centre.HexCoord, RadiusOf(row));
    return Worth(board.EnemyUnits, [&](const Unit& unit) {
      const int reach = std::max(1, engine::CeilToInt(unit.Role->PropertyTemp->atkRange));
      // The count includes the unit itself, hence the strict comparison: with 2 neighbours asked
      // for, three units must stand within its reach.
      return near(unit) && std::ranges::count_if(board.EnemyUnits, Within(unit.HexCoord, reach)) > neighbours;
    });
  });
}

// --- At a sign only: these are never forced

// There is room for all that it raises.
Verdict NecroBook(const Board& board, const Row& row) {
  // Only acting allies take up room. With a limit of 20, 17 allies and 4 to raise, the room is 3
  // and the answer is no.
  const int room = std::max(0, SpawnLimits::MaxRoleCount() - static_cast<int>(board.AllyUnits.size()));
  // The no is -1 and not 0, so that it stays below a threshold of 0 too.
  return {room >= CountOf(board, row) ? 1.f : -1.f};
}
// A hero of the player stands within somebody's reach.
Verdict GodSlayer(const Board& board, const Row&) {
  const auto hero = std::ranges::find_if(
      board.EnemyUnits, [](const Unit& unit) { return unit.Role->rareLevel == DataModule::RareLevel::SSSR; });
  // The test for a hero comes first, because the iterator must not be followed when none was
  // found.
  const bool reached = hero != board.EnemyUnits.end() && std::ranges::any_of(board.AllyUnits, [&](const Unit& unit) {
                         return unit.Role->PropertyTemp->atkRange >= Distance(unit.Position, hero->Position);
                       });
  return {reached ? 1.f : -1.f};
}

// --- All of them

// Whom it meets when nothing is worth it and it goes all the same.
enum class Otherwise { Nobody, BestAlly, BestEnemy, WorstAlly };

// Ties an artifact to its rule. The last field has an effect only for area artifacts, as
// FindMoment asks for a substitute place for no others.
struct Formula {
  // Of the artifact; of special ones what their row calls the rule.
  std::string_view id;
  Verdict (*judge)(const Board& board, const Row& row);
  Otherwise otherwise = Otherwise::Nobody;
};
// An artifact without an entry here is never fired by FindMoment, not even when the next use is
// near.
constexpr Formula kFormulas[] = {
    {"3001", ChargeHorn},
    {"3002", WarHorn},
    {"3003", BlessHorn},
    {"necrobook", NecroBook},
    {"3005", ShockStaff},
    {"3006", HealTotem, Otherwise::BestAlly},
    {"3007", FrostStaff},
    {"3008", DeathBell},
    {"3009", SacrDagger, Otherwise::WorstAlly},
    {"3010", LightWand, Otherwise::BestEnemy},
    {"3011", CharmGem, Otherwise::BestEnemy},
    {"3012", YggdSeed, Otherwise::BestAlly},
    {"godslayer", GodSlayer},
    {"3014", Telescope},
    {"3015", PhantomGem},
    {"3016", SiegeHammer},
    {"3017", ThornsGem},
    {"3018", TeleportStaff, Otherwise::BestAlly},
};

std::optional<engine::Vec3> PlaceOtherwise(const Board& board, Otherwise otherwise) {
  const Units& units = otherwise == Otherwise::BestEnemy ? board.EnemyUnits : board.AllyUnits;
  // This must come before the searches below, whose result can't be followed for an empty list.
  if (otherwise == Otherwise::Nobody || units.empty()) return std::nullopt;
  const auto worth = [](const Unit& unit) { return std::pair(unit.ValueWeight, unit.HpPct); };
  // The lowest weight, then the lowest health among equals. The best unit below is chosen by
  // weight alone, the first of equal ones.
  if (otherwise == Otherwise::WorstAlly) return std::ranges::min_element(units, {}, worth)->Position;
  return std::ranges::max_element(units, {}, &Unit::ValueWeight)->Position;
}

// Tiles until the next use comes; 0 when there is none to come.
int TilesToNextCharge(int openHexCount) {
  // The first threshold above the count is taken, so the list has to ascend. With thresholds of 10
  // and 20, 17 open tiles leave 3 to go.
  for (const int tiles : PropManager::flipChargeThresholds) {
    if (tiles > openHexCount) return tiles - openHexCount;
  }
  return 0;
}

}  // namespace

void ArtifactAIReleaseManager::Consider(float deltaTime) {
  constexpr float kInterval = 0.5f;
  sinceStep_ += deltaTime;
  if (sinceStep_ < kInterval) return;
  // Set to 0 without keeping the rest, so a long frame leads to one step and not to several in a
  // row.
  sinceStep_ = 0;
  Step();
}

void ArtifactAIReleaseManager::Step() {
  AIBehaviourManager& opponent = AIBehaviourManager::Instance();
  const std::string& id = opponent.enemy.enemyPropId;
  const auto moment = FindMoment(id, opponent.openHexCount);
  // Without a moment nothing is fired or reported, and the next step judges the board afresh.
  if (!moment) return;
  PropManager::Instance().EnemyTriggerProp(id, moment->place);
  opponent.OnArtifactAIReleased();
}

std::optional<ArtifactAIReleaseManager::Moment> ArtifactAIReleaseManager::FindMoment(std::string_view id,
                                                                                     int openHexCount, bool isEnemy) {
  constexpr int kSoon = 5;
  const Row* row = DataModule::DataManager::GlobalInfo->artifactAIReleaseInfoList.Find(id);
  if (!row) return std::nullopt;
  const bool isSpecial = row->artifactType == "special", isArea = row->artifactType == "area";
  // Special artifacts are found by the rule named in their row, so several ids can share one rule;
  // the others are found by their id.
  const auto formula = std::ranges::find(kFormulas, isSpecial ? row->specialParam : id, &Formula::id);
  if (formula == std::end(kFormulas)) return std::nullopt;
  const bool isAimed = isArea || row->artifactType == "building";

  const Board board = Board::Build(isEnemy);
  Verdict verdict = formula->judge(board, *row);
  const int tiles = TilesToNextCharge(openHexCount);
  // Within five tiles of the next use half the worth is enough: a base of 8 becomes 4. When no use
  // is to come, the count is 0 and the full threshold stays.
  const float threshold = tiles > 0 && tiles <= kSoon ? row->baseThreshold / 2 : row->baseThreshold;
  if (verdict.score < threshold || (isAimed && !verdict.place)) {
    // Special artifacts wait for their sign however near the next use is. The others wait only
    // while more than five tiles are left; a count of 0 passes on from here as well.
    if (isSpecial || tiles > kSoon) return std::nullopt;
    // A place that the formula found is kept even if its score was too low; the substitute is only
    // for when there is none.
    if (!verdict.place && isArea) verdict.place = PlaceOtherwise(board, formula->otherwise);
    // An area artifact needs a spot, so without any unit to aim at it is held back even now.
    if (!verdict.place && isArea) return std::nullopt;
    if (!isArea && isAimed && !board.AllyBuildings.empty()) verdict.place = board.AllyBuildings.front().Position;
  }
  return Moment{isAimed ? verdict.place : std::nullopt};
}

}  // namespace GameModule

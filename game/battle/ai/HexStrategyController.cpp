/*
 * Picks the next tile for one side of a battle. ForBattle rolls a style of play, and Choose
 * gathers the openable tiles, turns the style into a Wish of preferred and fallback tiles, and
 * lets TryOpenHex settle on one that can be paid for. A null result means that nothing is opened
 * this time. The same object has to serve the whole battle, since it remembers whether the first
 * tile is still due and how many gambles it has taken.
 */
#include "game/battle/ai/HexStrategyController.h"

#include <algorithm>
#include <limits>

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/tools/DebugExtend.h"

namespace GameModule {

using DataModule::HexType;
using engine::Dice;
using Hexes = std::vector<HexBehaviour*>;

// A side's tiles that can be opened now, by what their signs promise.
struct OpenableHexes {
  // Each openable tile is in all and in exactly one of the other three lists; defense tiles count
  // as resources.
  Hexes all, resources, uncharted, barracks;
};

// What it would like to open, and what it takes else. Uncharted tiles are a gamble: where they are avoided, it takes
// one only now and then, as long as it can pay for others.
struct HexStrategyController::Wish {
  // The order of the fields matters, as the styles fill them by position: {tiles, false, true}
  // avoids gambles among the fallback tiles alone. Choose fills in fallback afterwards.
  Hexes preferred;
  bool avoidsUncharted = false, fallbackAvoidsUncharted = false;
  Hexes fallback = {};
};

namespace {

// So many of 101.
bool Chance(int outcomes) {
  return Dice::Shared().RangeInclusive(0, 100) < outcomes;
}

// The list must not be empty, as there would be no valid index to return; callers check first.
std::size_t AnyPlace(const Hexes& hexes) {
  return static_cast<std::size_t>(Dice::Shared().Range(0, static_cast<int>(hexes.size())));
}

const Hexes& FirstWithAny(const Hexes& first, const Hexes& second, const Hexes& third) {
  return !first.empty() ? first : !second.empty() ? second : third;
}

OpenableHexes FindOpenable(bool isEnemy) {
  OpenableHexes hexes;
  for (const auto& each : BattleGameSceneManager::Instance().StayHexes(isEnemy)) {
    HexBehaviour* hex = each.Get();
    if (!hex || !hex->canOpen || hex->isBridge) continue;
    hexes.all.push_back(hex);
    const HexType type = hex->hexUIType;
    (type == HexType::UnCharted                               ? hexes.uncharted
     : type == HexType::resources || type == HexType::defense ? hexes.resources
                                                              : hexes.barracks)
        .push_back(hex);
  }
  return hexes;
}

int CountBuildings(std::string_view type, bool isEnemy) {
  auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
  int count = 0;
  for (int i = 0; i < buildings.Count(); ++i) {
    const ArchitectureBehaviour* building = buildings[i];
    count += building && building->PropertyTemp && building->PropertyTemp->type == type;
  }
  return count;
}

// Takes the list by value, so dropping the expensive tiles leaves the caller's list whole. Null if
// none can be paid.
HexBehaviour* AnyAffordable(Hexes hexes, int coins) {
  std::erase_if(hexes, [&](const HexBehaviour* hex) { return hex->price > coins; });
  return hexes.empty() ? nullptr : hexes[AnyPlace(hexes)];
}

// By what it costs, whatever lies there.
bool IsGamble(const HexBehaviour& hex) {
  constexpr int kPrice = 25;
  return hex.price == kPrice;
}

bool Accepts(const HexBehaviour& hex, int coins, bool avoidsUncharted) {
  if (coins < hex.price) return false;
  // The price is already covered here, so coins <= price means an exact match. With 25 coins a
  // gamble is accepted because nothing dearer is in reach; with 60 it passes in 11 of 101 cases.
  return !avoidsUncharted || !IsGamble(hex) || coins <= hex.price || Chance(11);
}

// Removes the tile it returns, so that a loop over the list looks at each tile at most once and
// ends.
HexBehaviour* TakeAny(Hexes& hexes) {
  const std::size_t place = AnyPlace(hexes);
  HexBehaviour* hex = hexes[place];
  hexes.erase(hexes.begin() + static_cast<std::ptrdiff_t>(place));
  return hex;
}

HexBehaviour* TryOpenHexCore(Hexes preferred, bool avoids, Hexes fallback, bool fallbackAvoids, int coins) {
  // Goes through all preferred tiles in random order before it turns to the others.
  while (!preferred.empty()) {
    HexBehaviour* hex = TakeAny(preferred);
    if (Accepts(*hex, coins, avoids)) return hex;
  }
  // It doesn't look at all of the others.
  if (fallback.empty()) return nullptr;
  // For five tiles the roll is 0 to 4, which makes one to four looks. So the result can be null
  // although an unseen tile was affordable.
  const int looks = std::max(1, Dice::Shared().Range(0, static_cast<int>(fallback.size())));
  for (int look = 0; look < looks && !fallback.empty(); ++look) {
    HexBehaviour* hex = TakeAny(fallback);
    if (Accepts(*hex, coins, fallbackAvoids)) return hex;
  }
  return nullptr;
}

// --- Legendary tiles

// How many tiles the sides have opened, as 32-bit numbers: thirteen are no more than 1.3 times ten.
struct Race {
  explicit Race(bool isEnemy)
      : own(static_cast<float>(BattleGameSceneManager::Instance().HasHexes(isEnemy).size())),
        other(static_cast<float>(BattleGameSceneManager::Instance().HasHexes(!isEnemy).size())) {}
  float own, other;

  // Against a side with no tiles, a single one is already far ahead; at 0 to 0 neither this nor
  // IsBehind holds.
  bool IsFarAhead() const { return own > 1.3f * other; }
  bool IsBehind() const { return own < 0.7f * other; }
};

// Worth a detour: one near to what it would open anyway, or any while it is behind.
HexBehaviour* ApplyLegendaryTileV1AiPreference(HexBehaviour* chosen, const Hexes& hexes, int coins, const Race& race) {
  constexpr int kLeastCoins = 300, kReach = 2, kReachBehind = 4, kNowhere = std::numeric_limits<int>::max();
  if (coins < kLeastCoins || race.IsFarAhead()) return chosen;
  HexBehaviour* best = nullptr;
  int bestDistance = kNowhere;
  for (HexBehaviour* legendary : hexes) {
    if (!legendary->LegendaryTileGuaranteed || legendary->price > coins) continue;
    // Stays at kNowhere when each tile in the list is legendary; then there is nothing to be near
    // to, and the tile counts only for a side that is behind.
    int distance = kNowhere;
    for (const HexBehaviour* other : hexes) {
      if (!other->LegendaryTileGuaranteed)
        distance = std::min(distance, HexDistance(legendary->HexCoord, other->HexCoord));
    }
    const bool near = distance == kNowhere ? race.IsBehind() : distance <= (race.IsBehind() ? kReachBehind : kReach);
    if (!near) continue;
    // The test for best is needed because a distance of kNowhere is not less than the starting
    // value. Among equals a later tile replaces the earlier one half of the time, so of three the
    // last wins in half of the cases and the others in a quarter each.
    if (!best || distance < bestDistance || (distance == bestDistance && Dice::Shared().Range(0, 2) == 0)) {
      best = legendary;
      bestDistance = distance;
    }
  }
  return best ? best : chosen;
}

}  // namespace

HexStrategyController HexStrategyController::ForBattle(bool isEnemy) {
  constexpr std::string_view kWithoutSpecialHexes[] = {"1001", "1002", "1003"};
  HexStrategyController strategy;
  strategy.isEnemy_ = isEnemy;
  const int rolled = Dice::Shared().Range(0, 10);
  // Two rolls in ten gamble, four develop and four attack.
  strategy.aiType = rolled < 2 ? AIType::Gambling : rolled < 6 ? AIType::Development : AIType::Offense;
  if (std::ranges::find(kWithoutSpecialHexes, CoreGameManager::ArenaId()) == std::end(kWithoutSpecialHexes)) {
    strategy.prefersSpecialHexes_ = Chance(50);
  }
  ToolModule::DebugExtend::Log(engine::Format("The {0} plays for {1}; special tiles first: {2}",
                                              isEnemy ? "opponent" : "player", strategy.aiType,
                                              strategy.prefersSpecialHexes_));
  return strategy;
}

HexBehaviour* HexStrategyController::Choose(const Situation& situation) {
  const OpenableHexes hexes = FindOpenable(isEnemy_);
  if (hexes.all.empty()) return nullptr;
  // Half of the time a developing side that isn't under attack follows the mines' own advice. This
  // comes before the first-tile rule and doesn't use it up, so that rule still applies to a later
  // call.
  if (const auto* mines = BattleGameSceneManager::Instance().GoldMineRevamp();
      mines && aiType == AIType::Development && !situation.isAttacked && Dice::Shared().Range(0, 100) <= 49) {
    if (HexBehaviour* hex = mines->GetBestTargetHex(isEnemy_, hexes.all, situation.hasCoin)) return hex;
  }
  // The flag is cleared even if nothing affordable is found, so the rule gets one try.
  if (std::exchange(isFirstOpen_, false)) {
    const Hexes& wanted = aiType == AIType::Development ? hexes.resources
                          : aiType == AIType::Gambling  ? hexes.uncharted
                                                        : hexes.barracks;
    // All tiles are considered only if the wanted kind is absent. If it is there but too
    // expensive, the result is null.
    return AnyAffordable(wanted.empty() ? hexes.all : wanted, situation.hasCoin);
  }
  Wish wish = aiType == AIType::Development ? Develop(situation, hexes)
              : aiType == AIType::Gambling  ? Gamble(hexes)
                                            : Attack(hexes);
  // Everything not preferred becomes fallback, so the two lists never share a tile and together
  // cover all openable ones.
  std::ranges::copy_if(hexes.all, std::back_inserter(wish.fallback), [&](const HexBehaviour* hex) {
    return std::ranges::find(wish.preferred, hex) == wish.preferred.end();
  });
  HexBehaviour* chosen = TryOpenHex(wish, situation);
  if (aiType == AIType::Gambling && chosen && IsGamble(*chosen))
    openUnchartedHexCount_ = openUnchartedHexCount_ % 3 + 1;
  return chosen;
}

HexStrategyController::Wish HexStrategyController::Develop(const Situation& situation,
                                                           const OpenableHexes& hexes) const {
  constexpr float kBeginning = 30;
  // After half a minute the kind no longer matters: all tiles are preferred, which leaves the
  // fallback empty.
  if (situation.seconds >= kBeginning) return {hexes.all, true};
  if (situation.isAttacked) return {FirstWithAny(hexes.barracks, hexes.uncharted, hexes.resources), false, true};
  if (!hexes.resources.empty()) return {hexes.resources, false, true};
  return {Chance(10) ? hexes.uncharted : hexes.barracks, false, true};
}

HexStrategyController::Wish HexStrategyController::Gamble(const OpenableHexes& hexes) const {
  // Uncharted tiles are wanted in 50 of 101 cases, or in 20 after the third gamble. Neither list
  // avoids gambles in this style.
  if (Chance(openUnchartedHexCount_ >= 3 ? 20 : 50) && !hexes.uncharted.empty()) return {hexes.uncharted};
  const Hexes& wanted = Chance(50) ? hexes.resources : hexes.barracks;
  return {!wanted.empty() ? wanted : FirstWithAny(hexes.resources, hexes.barracks, hexes.uncharted)};
}

// Barracks, and as many mines as it takes to pay for them.
HexStrategyController::Wish HexStrategyController::Attack(const OpenableHexes& hexes) const {
  const auto& [all, resources, uncharted, barracks] = hexes;
  const int mines = CountBuildings("resources", isEnemy_), camps = CountBuildings("barracks", isEnemy_);
  const auto wish = [](const Hexes& preferred) { return Wish{preferred, false, true}; };
  if (mines == 0 && !resources.empty()) return wish(resources);
  if (camps == 0 && !barracks.empty()) return wish(barracks);
  if (mines >= camps) {
    return wish(Chance(10) && !uncharted.empty() ? uncharted : FirstWithAny(barracks, resources, uncharted));
  }
  constexpr int kMost = 80;
  // The more barracks outnumber mines, the likelier a mine: 3 camps and 1 mine give 75, while 9
  // and 1 give 90, cut to 80. With no mines this point is reached only if no resource tile is
  // open, so the share is 0.
  const int share = mines == 0 ? 0 : std::min(kMost, 100 * camps / (camps + mines));
  const Hexes& wanted = Chance(share) ? resources : Chance(10) ? uncharted : barracks;
  return wish(!wanted.empty() ? wanted : FirstWithAny(barracks, uncharted, resources));
}

HexBehaviour* HexStrategyController::TryOpenHex(const Wish& wish, const Situation& situation) const {
  const int coins = situation.hasCoin;
  if (prefersSpecialHexes_) {
    // Takes the first affordable special tile, ahead of both the wish and any saving for a
    // legendary one.
    for (HexBehaviour* hex : BattleSearch::GetSpecialNearHex(isEnemy_)) {
      if (hex->price <= coins && !hex->isBridge) return hex;
    }
  }
  const Race race(isEnemy_);
  Hexes hexes = wish.preferred;
  hexes.insert(hexes.end(), wish.fallback.begin(), wish.fallback.end());
  // It saves for a legendary tile unless it is far ahead.
  if (situation.seeksLegendary && !race.IsFarAhead() && std::ranges::any_of(hexes, [&](const HexBehaviour* hex) {
        return hex->LegendaryTileGuaranteed && hex->price > coins;
      })) {
    return nullptr;
  }
  HexBehaviour* chosen =
      TryOpenHexCore(wish.preferred, wish.avoidsUncharted, wish.fallback, wish.fallbackAvoidsUncharted, coins);
  // Also runs when chosen is null, so a legendary tile can still be opened where the ordinary
  // choice failed.
  return situation.seeksLegendary ? ApplyLegendaryTileV1AiPreference(chosen, hexes, coins, race) : chosen;
}

}  // namespace GameModule

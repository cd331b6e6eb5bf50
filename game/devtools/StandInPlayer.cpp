/*
 * Plays the player's side of a battle without a hand on the screen. Every frame of a running
 * battle adds to three clocks: one for the whole battle, one that opens a tile after each pause,
 * and one that considers the artifact every half second. Tiles are chosen by the opponent's
 * strategy or by a simple habit, and what is decided goes out as an order through BattleOrders.
 * The first frame picks the strategy, and nothing sets the clock back, so one component serves one
 * battle.
 */
#include "game/devtools/StandInPlayer.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "game/battle/ai/ArtifactAIReleaseManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/meta/progression/ArenaProgressManager.h"

namespace GameModule {

void StandInPlayer::OnTick() {
  if (!CoreGameManager::Gaming || !BattleGameManager::Instance().isCountDowning || BattleGameManager::IsGamePaused)
    return;
  const float step = engine::Clock::DeltaTime();
  // Zero marks the first frame. The tile clock starts 0.8 to 1.5 seconds short of a full pause, so
  // the first tile is due that soon, however long the pause is.
  if (seconds_ == 0) {
    strategy_ = HexStrategyController::ForBattle(false);
    if (minesFirst) strategy_.aiType = AIType::Development;
    // The opponent looks at the board first, too.
    sinceTile_ = pause - engine::Dice::Shared().Range(0.8f, 1.5f);
    // As late as the opponent's by the older rules.
    artifactFrom_ = static_cast<float>(engine::Dice::Shared().Range(40, 90));
  }
  seconds_ += step;
  // The clock starts again even if no tile was opened, so an unaffordable choice costs a whole
  // pause.
  if ((sinceTile_ += step) >= pause) {
    sinceTile_ = 0;
    OpenTile();
  }
  if ((sinceLook_ += step) >= 0.5f) {
    sinceLook_ = 0;
    FireArtifact();
  }
}

void StandInPlayer::OpenTile() {
  const int coins = BattleGameManager::Instance().hasCoin;
  const HexBehaviour* hex =
      firstHexes || cheapest
          ? ChooseByHabit(coins)
          : strategy_.Choose(
                {.hasCoin = coins, .isAttacked = IsAttacked(), .seconds = seconds_, .seeksLegendary = true});
  // The strategy may name a tile that costs more than there is; then nothing is opened and the
  // coins are kept.
  if (hex && hex->price <= coins) BattleOrders::Give({.what = "OpenHex", .place = hex->Center()});
}

// Considers the player's tiles that can be opened and paid for now, bridges left out, and returns
// null if there are none.
HexBehaviour* StandInPlayer::ChooseByHabit(int coins) const {
  constexpr float kFirstSeconds = 30;
  std::vector<HexBehaviour*> hexes;
  for (const auto& each : BattleGameSceneManager::Instance().StayHexes(false)) {
    HexBehaviour* hex = each.Get();
    if (hex && hex->canOpen && !hex->isBridge && hex->price <= coins) hexes.push_back(hex);
  }
  if (hexes.empty()) return nullptr;
  if (cheapest) return *std::ranges::min_element(hexes, {}, [](const HexBehaviour* hex) { return hex->price; });
  // The partition moves the wanted kind to the front and returns the rest: of 7 tiles with 3
  // wanted, others holds 4 and the draw is among the first 3. After 30 seconds, or with none
  // wanted, it is among the whole list.
  const auto others = std::ranges::stable_partition(
      hexes, [&](const HexBehaviour* hex) { return seconds_ < kFirstSeconds && hex->hexUIType == firstHexes; });
  const auto wanted = hexes.size() - others.size();
  return hexes[static_cast<std::size_t>(
      engine::Dice::Shared().Range(0, static_cast<int>(wanted ? wanted : hexes.size())))];
}

void StandInPlayer::FireArtifact() {
  if (!ArenaProgressManager::Instance().ArtifactsIsUnLock()) return;
  const std::string& id = DataModule::DataManager::newUserData->playerArtifactData->userEquipPropID;
  const int tiles = BattleGameManager::Instance().openHexCount;
  engine::Vec3 place;
  if (SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest()) {
    // Every threshold that the open tiles have reached is worth one use: with thresholds of 5, 10
    // and 20, say, 12 tiles allow two. Without a good moment nothing is used up, and the next look
    // tries again.
    if (uses_ >= std::ranges::count_if(PropManager::flipChargeThresholds, [&](int each) { return each <= tiles; }))
      return;
    const auto moment = ArtifactAIReleaseManager::FindMoment(id, tiles, false);
    if (!moment) return;
    place = moment->place.value_or(place);
  } else if (uses_ > 0 || seconds_ < artifactFrom_) {
    return;
  }
  ++uses_;
  BattleOrders::Give({.what = "UseProp " + id, .place = place});
}

// True if a building of the player's side was hit within the last second of game time. A wound
// time of 0 counts as not hit, and empty places in the list are passed over.
bool StandInPlayer::IsAttacked() const {
  auto& buildings = BattleRegistry::Instance().Architectures(false);
  for (int i = 0; i < buildings.Count(); ++i) {
    const double hit = buildings[i] ? buildings[i]->frontWoundTime : 0;
    if (hit > 0 && engine::Clock::GameTime() - hit < 1) return true;
  }
  return false;
}

}  // namespace GameModule

/*
 * Spends the player's coins during a running battle: each time the pause is over, it gathers the
 * cheapest closed tiles the coins can pay for, opens one of them at random and takes its price.
 */
#include "game/devtools/IdlePlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"

namespace GameModule {

void IdlePlayer::OnTick() {
  waited_ += engine::Clock::DeltaTime();
  if (!CoreGameManager::Gaming || waited_ < pause) return;
  // Starts over even when nothing can be paid for, so the next look comes a full pause later.
  waited_ = 0;
  auto& battle = BattleGameManager::Instance();
  std::vector<HexBehaviour*> cheapest;
  for (const auto& hex : BattleGameSceneManager::Instance().StayHexes(false)) {
    if (!hex || !hex->canOpen || hex->isOpened || hex->price > battle.hasCoin) continue;
    if (!cheapest.empty() && hex->price > cheapest.front()->price) continue;
    // Prices 30, 20, 20 leave both twenties in the draw.
    if (!cheapest.empty() && hex->price < cheapest.front()->price) cheapest.clear();
    cheapest.push_back(hex.Get());
  }
  if (cheapest.empty()) return;
  HexBehaviour* hex = cheapest[std::size_t(engine::Dice::Shared().Range(0, static_cast<int>(cheapest.size())))];
  const int price = hex->price;
  hex->OpenHex(false);
  battle.ChangeCoin(-price);
}

}  // namespace GameModule

/*
 * Works out the reward of a battle once its outcome is known and hands it out afterwards.
 */
#include "game/battle/flow/BattleContext.h"

#include "engine/base/Log.h"

namespace GameModule {

void BattleContext::SetReward(bool isWin) {
  rewardConfig = rewardConfigCallBack ? rewardConfigCallBack(isWin) : std::nullopt;
  isHadCalc = true;
}

RewardConfig* BattleContext::GetRewardConfig() {
  if (!isHadCalc) {
    engine::Log::Error("奖励未计算，调用过早");
    return nullptr;
  }
  // When the callback is missing or gives nothing, a reward is made here, so the result is never
  // null after SetReward.
  if (!rewardConfig) rewardConfig.emplace(CurrencyTransactionSceneType::game_finish);
  return &*rewardConfig;
}

}  // namespace GameModule

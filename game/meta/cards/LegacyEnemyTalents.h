#pragma once

#include <functional>

namespace DataModule {
struct EnemyBattleDataCofig;
}

namespace GameModule::LegacyEnemyTalents {

// What the cards of an opponent have of the older talents: as many as their levels allow. The draw tells for each epic
// and gold one how far it has risen above its first level; below 0 the card doesn't have it. Cards that have talents
// already keep them.
void Fill(DataModule::EnemyBattleDataCofig& enemy, const std::function<int()>& draw);

}  // namespace GameModule::LegacyEnemyTalents

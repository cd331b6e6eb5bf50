#pragma once

#include <memory>

#include "engine/base/Vec.h"
#include "engine/task/Task.h"
#include "game/meta/progression/CurrencyTransactionSceneType.h"

namespace DataModule {
struct UserBoxData;
}

namespace GameModule {

// Coins, gems and what is in a chest, given and saved together before it waits for anything. Then they fly from these
// places to their counters, and the chest opens; over when it is closed. Whoever calls has marked it as claimed.
engine::Task<> ClaimTogether(int coins, int gems, std::shared_ptr<DataModule::UserBoxData> chest,
                             CurrencyTransactionSceneType scene, engine::Vec3 coinPlace, engine::Vec3 gemPlace);

}  // namespace GameModule

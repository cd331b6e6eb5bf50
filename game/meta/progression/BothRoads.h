#pragma once

namespace DataModule {
struct TrophyProgressRewardData;
struct UserArenaData;
}  // namespace DataModule

// What a new arena brings stands on the trophy road and, by the older rules, on the arenas' own. What was claimed on
// the one is marked on the other, or it would be paid again once the rules change. Nothing here saves.
namespace GameModule::BothRoads {

void MarkOnArenaRoad(const DataModule::TrophyProgressRewardData& step);
void MarkOnTrophyRoad(const DataModule::UserArenaData& arena);

}  // namespace GameModule::BothRoads

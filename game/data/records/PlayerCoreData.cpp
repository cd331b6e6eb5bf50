/*
 * Gives a new player's core record its starting values, draws the rewards of the experience bar
 * and maps a rank number to its flag. InitFromDefaults calls the draw itself, and
 * RollExpProgressRewards can be called again for a new set.
 */
#include "game/data/records/PlayerCoreData.h"

#include "engine/base/Dice.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/records/KeepKnown.h"

namespace DataModule {

RECORD_TABLES(UserWeekDailyTaskData, UserWeeklyProgressData, UserLeftWeekData, UserWeeklyActivityData,
              CardBattleStatisticsData, PlayerCoreData);

void PlayerCoreData::ReadOver(const Read& read) {
  const KeepKnown seasons(seasonData.allSeasonData);
  const KeepKnown clashes(seasonData.allWeeklyClashData);
  read();
}

bool& PlayerCoreData::ReachedDan(int dan) {
  using Core = PlayerCoreData;
  // The position in this table is the rank, lowest first. The fields are declared in another
  // order, so the table must not be sorted after them.
  constexpr bool Core::*kFlags[] = {&Core::getWoodDan,
                                    &Core::getBronzeDan,
                                    &Core::getSliverDan,
                                    &Core::getGoldenDan,
                                    &Core::getPlatinumDan,
                                    &Core::getDiamondDan,
                                    &Core::getDiamondTwoStarDan,
                                    &Core::getDiamondThereStarDan,
                                    &Core::getMasterDan,
                                    &Core::getMasterTwoStarDan,
                                    &Core::getMasterThereStarDan,
                                    &Core::getGrandMasterDan,
                                    &Core::getGrandMasterTwoStarDan,
                                    &Core::getGrandMasterThereStarDan,
                                    &Core::getChallengerDan};
  // Rank 3 reads entry 2, getSliverDan. Numbers outside the range are clamped: 0 gives the wood
  // flag, 16 the challenger flag.
  return this->*kFlags[std::clamp(dan, 1, static_cast<int>(std::size(kFlags))) - 1];
}

void PlayerCoreData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  isPopPacks = true;
  moraleNum = 20;
  RollExpProgressRewards();
}

void PlayerCoreData::RollExpProgressRewards() {
  // Without this a second draw would append to the first four.
  nowExpProgressRewardConfig.clear();
  for (int mark = 0; mark < 4; ++mark) {
    // A draw of 79 gives 1, a draw of 80 gives 2.
    nowExpProgressRewardConfig.push_back(engine::Dice::Shared().Range(0, 100) < 80 ? 1 : 2);
  }
}

void PlayerCoreData::Init() {
  ToolModule::TimeLine("主数据初始化完成_");
}

}  // namespace DataModule

/*
 * Draws one level of the pass: its number, its reached or locked state, its part of the progress
 * bar and up to two reward cells. Show hands each cell its reward together with the fund, level
 * and track key. The fill is worked out apart, from the needs in FundManager, because it depends
 * on the neighbouring levels too.
 */
#include "game/ui/events/SeasonPassRewardItem_Line.h"

#include <algorithm>

#include "game/ui/events/SeasonPassRewardItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SeasonPassRewardItem_Line);

namespace UIModule {

using DataModule::FundData;
using GameModule::FundManager;

engine::Task<> SeasonPassRewardItem_Line::Show(PanelArgs args) {
  co_await SeasonPassRewardItem_LineComponents::Show(args);
  const auto* level = args.Get<const FundManager::FundLevelData*>(0);
  const auto fund = args.Get<std::shared_ptr<FundData>>(1);
  if (!level || !fund) co_return;
  const bool reached = fund->currentLevel >= level->Level;
  LabelLevelText()->SetText(std::to_string(level->Level));
  ObjectLevel_Unlock()->SetActive(reached);
  ObjectLevel_Lock()->SetActive(!reached);
  ObjectCurrentLevelLine()->SetActive(level->Level == fund->currentLevel);
  ObjectProgressBar()->SetActive(IsNewArt());
  ImageProgressBar()->SetFill(GetLineProgressValue(level->Level, *fund));
  SeasonPassRewardItem* cells[] = {SeasonPassRewardItemNewSeasonPassRewardItem1(),
                                   SeasonPassRewardItemNewSeasonPassRewardItem2()};
  std::size_t next = 0;
  for (const auto& [track, reward] : level->allReward) {
    // Cells are filled in the order of allReward; tracks beyond the second are not shown.
    if (next < std::size(cells)) cells[next++]->Show({level->GetReward(track), fund, level->Level, track}).Forget();
  }
}

float SeasonPassRewardItem_Line::GetLineProgressValue(int level, const FundData& fund) {
  const auto need = [&](int of) {
    const auto* data = FundManager::Instance().GetLevelData(fund.fundType, of);
    // A level without data needs 0 points, so the way to the first level starts at 0.
    return data ? data->Need : 0;
  };
  const auto share = [](int done, float all) { return std::clamp(static_cast<float>(done) / all, 0.f, 1.f) * 0.5f; };
  const int here = need(level), activity = fund.currentActivity;
  if (activity < here) {
    // With needs of 100, 200 and 300 for three levels, 150 points on the middle line give 50 / 100
    // * 0.5 = 0.25.
    const int way = here - need(level - 1);
    return way < 1 ? 0 : share(activity - need(level - 1), static_cast<float>(way));
  }
  // The last level has no way onward, so reaching it fills the line.
  if (!FundManager::Instance().GetLevelData(fund.fundType, level + 1)) return 1;
  const int way = need(level + 1) - here;
  // A next level that needs no more points would mean a division by zero.
  if (way < 1) return 0.5f;
  // The upper half is full midway to the next level. With the same needs, 225 points give 0.5 + 25
  // / 50 * 0.5 = 0.75, and from 250 on the line is full.
  return activity < here + way / 2 ? 0.5f + share(activity - here, static_cast<float>(way) * 0.5f) : 1;
}

}  // namespace UIModule

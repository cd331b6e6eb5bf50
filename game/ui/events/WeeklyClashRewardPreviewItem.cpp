/*
 * Fills one cell of the reward list from a config row: its places as a badge or as text, and
 * either its season or its weekly rewards. Without a row, the cell keeps what it showed before.
 */
#include "game/ui/events/WeeklyClashRewardPreviewItem.h"

#include "engine/base/Format.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"

PANEL_CLASS(UIModule, WeeklyClashRewardPreviewItem);

namespace UIModule {

using DataModule::SeasonRankingRewardConfig;

engine::Task<> WeeklyClashRewardPreviewItem::Show(PanelArgs args) {
  co_await WeeklyClashRewardPreviewItemComponents::Show(args);
  const auto* row = args.Get<const SeasonRankingRewardConfig*>(0);
  if (!row) co_return;
  UpdateRank(*row);
  RewardItemUIScrollViewNewRewardItemUIScrollView()
      ->Show({args.Get<bool>(1) ? row->seasonRewards : row->weeklyClashRewards})
      .Forget();
}

void WeeklyClashRewardPreviewItem::UpdateRank(const SeasonRankingRewardConfig& row) {
  // The badge picture exists for a single podium place in the old art; the new art writes 1 to 3
  // as text instead.
  const bool podium = row.rankLow >= 1 && row.rankLow <= 3, badge = podium && !IsNewArt();
  ObjectRankImg()->SetActive(badge);
  ObjectRankText()->SetActive(!badge);
  if (badge) {
    ShowPicture(ImageRankImg(), engine::Format("SpritesBundle/Dynamic/WeeklyClashPanel/Rank{0}.png", row.rankLow))
        .Forget();
  }
  // A range from 4 to 10 reads "4 ~ 10"; a rankLow of -1 means no lower end, so the text stops
  // after the tilde.
  LabelRankText()->SetText(podium ? std::to_string(row.rankLow)
                                  : engine::Format("{0} ~ {1}", row.rankHigh,
                                                   row.rankLow == -1 ? std::string() : std::to_string(row.rankLow)));
}

}  // namespace UIModule

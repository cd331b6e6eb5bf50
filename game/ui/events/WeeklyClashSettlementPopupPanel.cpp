/*
 * Presents the result of a clash or a season and claims its reward on a button press. Show picks
 * the place and id that fit the kind of result, fills the labels, switches the matching parts on
 * and starts the entrance animation. Claim later uses the stored id_ and playerRank, not the
 * manager's current clash.
 */
#include "game/ui/events/WeeklyClashSettlementPopupPanel.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/records/SeasonData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"

PANEL_CLASS(UIModule, WeeklyClashSettlementPopupPanel);

namespace UIModule {

engine::Task<> WeeklyClashSettlementPopupPanel::Show(PanelArgs args) {
  co_await WeeklyClashSettlementPopupPanelComponents::Show(args);
  isWeeklyClash = args.Get<bool>(7);
  // Both places are passed in; argument 2 is the clash's, 3 the season's.
  playerRank = args.Get<int>(isWeeklyClash ? 2 : 3);
  const auto clash = GameModule::SeasonManager::Instance().GetCurrentWeeklyClashData();
  const auto season = clash ? clash->GetSeason() : nullptr;
  // season is set only if clash is, so clash->id can be read here without another null test.
  id_ = !season ? "" : isWeeklyClash ? clash->id : season->seasonId;
  LabelTitle2()->SetText(GetLocalization(isWeeklyClash ? "Season_WeekRank" : "Season_SeasonRank"));
  LabelTitle3()->SetText(args.Text(0) + " " + (isWeeklyClash ? args.Text(1) : ""));
  LabelRank()->SetText((IsNewArt() ? "" : "#") + std::to_string(playerRank));
  LabelWeek_ScoreNumber()->SetText(std::to_string(args.Get<int>(4)));
  LabelSeason_ScoreNumber()->SetText(std::to_string(args.Get<int>(5)));
  RewardItemUIScrollViewNewRewardItemUIScrollView()->Show({args.Text(6)}).Forget();

  const float height = IsNewArt() ? -392.f : -313.f;
  ObjectWeekTitle()->SetRectPosition({-331, height});
  // For a clash the season title stands to the right of the week title; for a season the week
  // title is hidden and this one moves left.
  ObjectSeasonTitle()->SetRectPosition({isWeeklyClash ? 72.f : -166.2f, height});
  for (engine::SceneObject* part : {ObjectWeekTitle(), ObjectBGCenter_Week(), ObjectWeekIconLight()}) {
    part->SetActive(isWeeklyClash);
  }
  for (engine::SceneObject* part : {ObjectBGCenter_Season(), ObjectSeasonIconLight()}) part->SetActive(!isWeeklyClash);
  ShowAnimation();
}

void WeeklyClashSettlementPopupPanel::ShowAnimation() {
  constexpr float kSeconds = 0.3f;
  // Pairs of part and delay in seconds. The button starts at 1.3 and takes 0.3, so the whole
  // entrance lasts 1.6 seconds.
  const std::pair<engine::SceneObject*, float> steps[] = {
      {ObjectEmblem(), 0.1f},        {ObjectSeasonIconLight(), 0.2f},
      {ObjectWeekIconLight(), 0.2f}, {ObjectIcon(), 0.3f},
      {ObjectTitle(), 0.4f},         {ObjectTitle3(), 0.4f},
      {ObjectBGCenter_Week(), 0.5f}, {ObjectBGCenter_Season(), 0.5f},
      {ObjectTitle2(), 0.7f},        {ObjectRank(), 0.7f},
      {ObjectWeekTitle(), 0.7f},     {ObjectSeasonTitle(), 0.7f},
      {ObjectRewardTitle(), 0.8f},   {ObjectNewRewardItemUIScrollView(), 0.9f},
      {ObjectClaimBtn(), 1.3f},      {ObjectClaimBtnBG(), 1.3f}};
  for (const auto& [part, delay] : steps) {
    // Tweens left from an earlier opening would otherwise fight with the new ones over the scale.
    engine::Tween::KillTarget(part);
    part->SetLocalScale(0);
    // The emblem rests at 0.7 in the new art; the other parts end at full size.
    engine::ScaleTo(part, part == ObjectEmblem() && IsNewArt() ? 0.7f : 1.f, kSeconds)
        .SetEase(engine::Ease::OutBack)
        .SetDelay(delay);
  }
}

void WeeklyClashSettlementPopupPanel::OnButtonExtendClaimBtnClicked() {
  WeeklyClashSettlementPopupPanelComponents::OnButtonExtendClaimBtnClicked();
  Once([this] { Claim(); });
}

void WeeklyClashSettlementPopupPanel::Claim() {
  Hide();
  auto& seasons = GameModule::SeasonManager::Instance();
  isWeeklyClash ? seasons.ClaimWeeklyClashReward(id_, playerRank) : seasons.ClaimSeasonReward(id_, playerRank);
}

}  // namespace UIModule

/*
 * Shows a list of reward rows and, apart from it, the player's own place and reward, for either
 * the week or the season. Both toggles set showSeason and then go through UpdateAllItem, which
 * redraws the own place and refreshes the list. The own place comes from places_, one slot per
 * board, filled by AskForPlace when it is first needed. Answers arrive later, so they are checked
 * against opening_ and showSeason before they are stored or drawn.
 */
#include "game/ui/events/WeeklyClashRewardPreviewPanel.h"

#include "engine/task/Completion.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/events/WeeklyClashRewardPreviewItem.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"

PANEL_CLASS(UIModule, WeeklyClashRewardPreviewPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::BFLeaderboardManager;
using GameModule::SeasonManager;

void WeeklyClashRewardPreviewPanel::OnCreated() {
  SetTweenRoot(ObjectPage());
  for (engine::Toggle* toggle : {ToggleWeeklyToggle(), ToggleSeasonToggle()}) toggle->SetGroup(ObjectSwitchBtns());
}

engine::Task<> WeeklyClashRewardPreviewPanel::Show(PanelArgs args) {
  co_await WeeklyClashRewardPreviewPanelComponents::Show(args);
  ++opening_;
  showSeason = false;
  ToggleSeasonToggle()->SetOnSilently(false);
  ToggleWeeklyToggle()->SetOnSilently(true);
  // Clearing the slots also drops their loading marks, so this opening can ask again even if an
  // answer to the previous one is still on its way.
  for (Place& place : places_) place = {};
  engine::LoopList* list = LoopListRewardItemScrollView();
  const auto& rows = DataManager::GlobalInfo->seasonRewardConfigs;
  // The list is set up once and lives on with the panel; later openings just scroll back to the
  // top and rely on the refresh in UpdateAllItem.
  if (list->IsInit()) {
    list->JumpTo(0);
  } else {
    list->Init(static_cast<int>(rows.size()), [this](int index) {
      engine::SceneObject* cell =
          LoopListRewardItemScrollView()->New(Here("WeeklyClashRewardPreviewItem", "NewWeeklyClashRewardPreviewItem"));
      const auto* row = &DataManager::GlobalInfo->seasonRewardConfigs[static_cast<std::size_t>(index)];
      // showSeason is read when the cell is filled, not when the callback is made, so a refresh
      // after a toggle gives the other rewards.
      cell->Get<WeeklyClashRewardPreviewItem>()->Show({row, showSeason}).Forget();
      return cell;
    });
  }
  UpdateAllItem();
}

void WeeklyClashRewardPreviewPanel::OnToggleWeeklyToggleValueChanged(bool on) {
  WeeklyClashRewardPreviewPanelComponents::OnToggleWeeklyToggleValueChanged(on);
  if (!on) return;
  showSeason = false;
  UpdateAllItem();
}

void WeeklyClashRewardPreviewPanel::OnToggleSeasonToggleValueChanged(bool on) {
  WeeklyClashRewardPreviewPanelComponents::OnToggleSeasonToggleValueChanged(on);
  if (!on) return;
  showSeason = true;
  UpdateAllItem();
}

void WeeklyClashRewardPreviewPanel::UpdateAllItem() {
  UpdateSelfRewardPreviewItem();
  LoopListRewardItemScrollView()->Refresh();
}

// --- The player's own place

void WeeklyClashRewardPreviewPanel::UpdateSelfRewardPreviewItem() {
  const auto& player = *DataManager::newUserData->playerCustomizationData;
  AvatarItemNewAvatarItem()->InitAvatarItem(player.HeadShotID, false);
  LabelNameText()->SetText(player.playerName);
  // The bool serves as the index: 0 is the week's slot, 1 the season's.
  const Place& place = places_[showSeason];
  if (place.record) return ApplyRankDisplayData(place.record->PlayerData->PositionInRanking);
  // Not that of the other board.
  ApplyRankDisplayData(-1);
  // The loading mark keeps quick switching between the toggles from sending a second request for
  // the same board.
  if (!place.loading) AskForPlace(showSeason).Forget();
}

engine::Task<> WeeklyClashRewardPreviewPanel::AskForPlace(bool ofSeason) {
  constexpr int kPlaces = 100;
  // Kept in the coroutine so that it can be compared with opening_ after the waits.
  const int opening = opening_;
  SeasonManager& seasons = SeasonManager::Instance();
  const std::string board =
      ofSeason ? seasons.GetSeasonLeaderboardIdByWeeklyClash() : seasons.GetCurrentWeeklyClashLeaderboardId();
  // Leaves before loading is set, so the next update tries again.
  if (board.empty()) co_return;
  // As a local it lasts through both waits and ends on each way out of the coroutine.
  const GameModule::MaskManager::Hold mask(StrConstants::MaskPanelKeys::SeasonLeaderboard, true);
  places_[ofSeason].loading = true;
  // Scores are shared before the place is asked for, so the order of these two waits matters.
  co_await seasons.ShareScores();
  // Turns the two callbacks into one value to wait for: a record on success, nullopt on failure.
  engine::Completion<std::optional<Record>> answer;
  BFLeaderboardManager::Instance().GetPlayerRank(
      board, kPlaces, [answer](const Record& own) mutable { answer.Set(std::optional(own)); },
      [answer]() mutable { answer.Set(std::nullopt); });
  std::optional<Record> record = co_await answer;
  // Must come before the slot is touched: after a reopening, the slot and its loading mark belong
  // to a newer request.
  if (opening != opening_) co_return;
  places_[ofSeason].loading = false;
  // After a failure the slot stays empty with loading off, so the next toggle asks again.
  if (!record) co_return;
  // PlayerData is dereferenced below and in UpdateSelfRewardPreviewItem, so a record without it is
  // replaced before it is stored.
  if (!record->PlayerData) record = BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(0);
  places_[ofSeason].record = record;
  // The player may have switched boards meanwhile; then the answer is just kept for the next
  // switch.
  if (ofSeason == showSeason) ApplyRankDisplayData(record->PlayerData->PositionInRanking);
}

void WeeklyClashRewardPreviewPanel::ApplyRankDisplayData(int place) {
  // Places count from 1. Anything lower, such as the -1 used while waiting, shows "-" and hides
  // the reward.
  const std::string number = place < 1 ? "-" : std::to_string(place);
  LabelRankText()->SetText(IsNewArt() ? number : "#" + number);
  ObjectSelf_NewRewardItemUIScrollView()->SetActive(place > 0);
  if (place < 1) return;
  RewardItemUIScrollViewSelf_NewRewardItemUIScrollView()
      ->Show({SeasonManager::GetRewardStringByRank(place, !showSeason)})
      .Forget();
}

}  // namespace UIModule

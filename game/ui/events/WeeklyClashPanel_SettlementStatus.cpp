#include "game/ui/events/WeeklyClashPanel_SettlementStatus.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/events/EventArt.h"
#include "game/ui/events/WeeklyClashGuidePanel.h"
#include "game/ui/events/WeeklyClashRoleRankingItem.h"
#include "game/ui/events/WeeklyClashSwitchPanelRect.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"

PANEL_CLASS(UIModule, WeeklyClashPanel_SettlementStatus);

namespace UIModule {

using GameModule::SeasonManager;

engine::Task<> WeeklyClashPanel_SettlementStatus::Show(PanelArgs args) {
  co_await WeeklyClashPanel_SettlementStatusComponents::Show(args);
  UpdateClaimBtn(PlayerSettlementStatus::Null);
  playerRank = -1;
  ShowNoBoard();
  WeeklyClashSwitchPanelRectNewWeeklyClashSwitchPanelRect()->Show({[this](int index) { Load(index); }}).Forget();
}

void WeeklyClashPanel_SettlementStatus::Hide() {
  request_.Drop();
  WeeklyClashPanel_SettlementStatusComponents::Hide();
}

// --- The boards

void WeeklyClashPanel_SettlementStatus::Load(int index) {
  constexpr int kPodium = 3;
  const SeasonManager& seasons = SeasonManager::Instance();
  isSeason = index == 1;
  playerRank = -1;
  clash_ = seasons.GetCurrentWeeklyClashData();
  season_ = clash_ ? clash_->GetSeason() : nullptr;
  seasonSettles_ = season_ && season_->GetStatus() == DataModule::SeasonStatus::Settlement;
  LabelRankName()->SetText(GetLocalization(isSeason ? "Season_SeasonRank" : "Season_WeeklyRank"));
  UpdateClaimBtn(PlayerSettlementStatus::Null);
  const bool isFinal = isSeason ? seasonSettles_ : !!clash_;
  const int rank = !isFinal ? 0 : isSeason ? season_->rank : clash_->rank;
  const Ranking& ranking = isFinal && isSeason ? season_->rankData : clash_ ? clash_->rankData : Ranking();
  if (isFinal && rank != 0 && !ranking.empty()) {
    request_.Drop();
    playerRank = rank;
    ShowPlaces(ranking);
    return UpdatePlayerInfoUI();
  }
  request_.Ask(
      isSeason ? seasons.GetSeasonLeaderboardIdByWeeklyClash() : seasons.GetCurrentWeeklyClashLeaderboardId(), kPodium,
      [this](const BoardRequest::Board& board) { Take(board); }, [this] { ShowNoBoard(); });
}

// Neither the places of another board nor that nobody has fought.
void WeeklyClashPanel_SettlementStatus::ShowNoBoard() {
  ShowPlaces({});
  ObjectNobody()->SetActive(false);
  ShowPlace();
}

void WeeklyClashPanel_SettlementStatus::Take(const BoardRequest::Board& board) {
  Ranking ranking;
  for (const auto& record : board.top) {
    if (!record.PlayerData) continue;
    ranking.push_back(
        {record.PlayerData->DisplayName, record.PlayerData->Points, record.PlayerData->PositionInRanking});
  }
  playerRank = board.place;
  // Whoever has fought has a place: if the board doesn't know it yet, it is asked again next time.
  const auto keep = [&](auto& record) {
    if (!ranking.empty()) record.rankData = ranking;
    if (playerRank > 0 || record.battlesNumber == 0) record.rank = playerRank > 0 ? playerRank : -1;
    SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  };
  if (isSeason && seasonSettles_) keep(*season_);
  if (!isSeason && clash_) keep(*clash_);
  ShowPlaces(ranking);
  UpdatePlayerInfoUI();
}

void WeeklyClashPanel_SettlementStatus::ShowPlaces(const Ranking& ranking) {
  WeeklyClashRoleRankingItem* podium[] = {WeeklyClashRoleRankingItemNewWeeklyClashRoleRankingItem(),
                                          WeeklyClashRoleRankingItemNewWeeklyClashRoleRankingItem2(),
                                          WeeklyClashRoleRankingItemNewWeeklyClashRoleRankingItem3()};
  for (std::size_t i = 0; i < std::size(podium); ++i) {
    podium[i]->Object().SetActive(i < ranking.size());
    if (i < ranking.size()) podium[i]->Show({ranking[i], playerRank == static_cast<int>(i) + 1}).Forget();
  }
  ObjectNobody()->SetActive(ranking.empty());
}

// --- The player's place

void WeeklyClashPanel_SettlementStatus::ShowPlace() {
  const bool placed = playerRank > 0;
  const std::string place = placed ? std::to_string(playerRank) : "-";
  LabelRankingText()->SetText(IsNewArt() ? place : "#" + place);
  ObjectNewRewardItemUIScrollView()->SetActive(placed);
  if (placed) {
    RewardItemUIScrollViewNewRewardItemUIScrollView()
        ->Show({SeasonManager::GetRewardStringByRank(playerRank, !isSeason)})
        .Forget();
  }
}

void WeeklyClashPanel_SettlementStatus::UpdatePlayerInfoUI() {
  using State = PlayerSettlementStatus;
  ShowPlace();
  const SeasonManager& seasons = SeasonManager::Instance();
  const bool claimed =
      isSeason ? seasons.IsCurrentWeeklyClashSeasonRewardClaimed() : seasons.IsCurrentWeeklyClashRewardClaimed();
  const bool hasFought = isSeason ? season_ && season_->battlesNumber > 0 : clash_ && clash_->battlesNumber > 0;
  UpdateClaimBtn(isSeason && !seasonSettles_ ? State::NotInSettlementPeriod
                 : claimed                   ? State::AlreadyClaimed
                 : playerRank > 0            ? State::CanClaim
                 : hasFought                 ? State::Null
                                             : State::NotQualified);
}

std::string WeeklyClashPanel_SettlementStatus::TimeHint() const {
  constexpr int kStyle = 5;
  return GetLocalization("Season_ClaimTimeHint",
                         ToolModule::TimeSpanExtend::GetFormattedString(
                             SeasonManager::Instance().GetCurrentSeasonRemainingTime(), kStyle));
}

void WeeklyClashPanel_SettlementStatus::UpdateClaimBtn(PlayerSettlementStatus state) {
  using State = PlayerSettlementStatus;
  updateHintText = state == State::NotInSettlementPeriod;
  const bool canClaim = state == State::CanClaim;
  ObjectClaimBtn()->SetActive(canClaim);
  ObjectHadClaimText()->SetActive(!canClaim && state != State::Null && state != State::Expired);
  if (state == State::NotQualified) LabelHadClaimText()->SetText(GetLocalization("Season_WeeklyNotParticipated_Title"));
  if (state == State::AlreadyClaimed) LabelHadClaimText()->SetText(GetLocalization("MonthlyCardPanel_Claimed"));
  if (updateHintText) LabelHadClaimText()->SetText(TimeHint());
  // What can be taken breathes.
  constexpr float kSeconds = 0.7f, kBreath = 1.06f;
  breath_.Kill();
  ObjectClaimBtn()->SetLocalScale(1);
  if (canClaim) {
    breath_ = engine::ScaleTo(ObjectClaimBtn(), kBreath, kSeconds);
    breath_.SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
  }
}

void WeeklyClashPanel_SettlementStatus::OnTick() {
  if (updateHintText) LabelHadClaimText()->SetText(TimeHint());
}

void WeeklyClashPanel_SettlementStatus::OnButtonExtendHintBtnClicked() {
  WeeklyClashPanel_SettlementStatusComponents::OnButtonExtendHintBtnClicked();
  WeeklyClashGuidePanel::ShowSchedule();
}

void WeeklyClashPanel_SettlementStatus::OnButtonExtendClaimBtnClicked() {
  WeeklyClashPanel_SettlementStatusComponents::OnButtonExtendClaimBtnClicked();
  Once([this] { Claim(); });
}

// Shows what has become of it, whether or not there was something to give.
void WeeklyClashPanel_SettlementStatus::Claim() {
  SeasonManager& seasons = SeasonManager::Instance();
  isSeason ? seasons.ClaimCurrentWeeklyClashSeasonReward(playerRank)
           : seasons.ClaimCurrentWeeklyClashReward(playerRank);
  UpdatePlayerInfoUI();
}

}  // namespace UIModule

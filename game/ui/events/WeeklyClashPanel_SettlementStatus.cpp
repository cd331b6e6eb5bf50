/*
 * Shows the podium, the player's place with its reward, and the claim button, for either the clash
 * or its season. Load first looks for a settled result in the saved records and asks the
 * leaderboard only if there is none. The answer's two parts, TakeTop and TakeOwn, may come in
 * either order; each draws what it knows and keeps settled results through Keep.
 * UpdatePlayerInfoUI then derives the claim state, and UpdateClaimBtn turns it into button, text
 * and animation. The fields set at the start of Load hold for the chosen board until the next
 * Load.
 */
#include "game/ui/events/WeeklyClashPanel_SettlementStatus.h"

#include "engine/tween/SceneTweens.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/progression/SeasonManager.h"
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
  // Null shows neither button nor text, which is right until a board has told the player's place.
  UpdateClaimBtn(PlayerSettlementStatus::Null);
  playerRank = -1;
  ShowNoPlaces();
  ShowPlace();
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
  // A rank from the save is sure, as TakeOwn stores no positive rank that isn't. An answer from
  // the board sets this anew.
  isRankSure_ = true;
  // Otherwise TakeOwn could redraw the podium with the places of the board chosen before.
  getLeaderboardTopOver = false;
  clash_ = seasons.GetCurrentWeeklyClashData();
  season_ = clash_ ? clash_->GetSeason() : nullptr;
  seasonSettles_ = season_ && season_->GetStatus() == DataModule::SeasonStatus::Settlement;
  LabelRankName()->SetText(GetLocalization(isSeason ? "Season_SeasonRank" : "Season_WeeklyRank"));
  UpdateClaimBtn(PlayerSettlementStatus::Null);
  // The season's board is final only once the season itself settles; the clash's counts as final
  // as soon as there is a clash.
  const bool isFinal = isSeason ? seasonSettles_ : !!clash_;
  const int rank = !isFinal ? 0 : isSeason ? season_->rank : clash_->rank;
  // For a season that isn't settled this gives the clash's places, but isFinal keeps them from
  // being used.
  const Ranking& ranking = isFinal && isSeason ? season_->rankData : clash_ ? clash_->rankData : Ranking();
  // A rank of 0 means that none has been stored yet, and -1 that the player hasn't fought. So -1
  // with saved places is a full result and needs no request, while 0 leads to one.
  if (isFinal && rank != 0 && !ranking.empty()) {
    // A request for the other board may still be running, and its answer would overwrite what is
    // shown here.
    request_.Drop();
    playerRank = rank;
    ShowPlaces(ranking);
    return UpdatePlayerInfoUI();
  }
  request_.Ask(
      isSeason ? seasons.GetSeasonLeaderboardIdByWeeklyClash() : seasons.GetCurrentWeeklyClashLeaderboardId(), kPodium,
      // What can't be had is neither that of the other board nor that nobody has fought.
      [this](const BoardRequest::RecordList* top) { top ? TakeTop(*top) : ShowNoPlaces(); },
      [this](const BoardRequest::Record* own) { own && own->PlayerData ? TakeOwn(*own) : ShowPlace(); });
}

template <class Change>
void WeeklyClashPanel_SettlementStatus::Keep(Change change) {
  // Places in a running season can still change, so they are not saved. Past this line the record
  // that is about to be changed exists.
  if (isSeason ? !seasonSettles_ : !clash_) return;
  isSeason ? change(*season_) : change(*clash_);
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

void WeeklyClashPanel_SettlementStatus::TakeTop(const BoardRequest::RecordList& top) {
  Ranking ranking;
  for (const auto& record : top.Records) {
    if (!record.PlayerData) continue;
    ranking.push_back(
        {record.PlayerData->DisplayName, record.PlayerData->Points, record.PlayerData->PositionInRanking});
  }
  // An empty board isn't kept, so the next Load asks for it again.
  if (!ranking.empty()) Keep([&](auto& record) { record.rankData = ranking; });
  getLeaderboardTopOver = true;
  ShowPlaces(std::move(ranking));
}

void WeeklyClashPanel_SettlementStatus::TakeOwn(const BoardRequest::Record& own) {
  playerRank = own.PlayerData->PositionInRanking;
  // A rank that isn't sure is shown, but neither saved nor open to a claim.
  isRankSure_ = request_.HasSharedScores();
  // Whoever has fought has a place: if the board doesn't know it yet, or not all of his battles, it is asked again next
  // time.
  Keep([this](auto& record) {
    // With 0 battles the rank becomes -1. With 3 battles and no place on the board yet it stays 0,
    // so Load asks again. A sure place of 7 is stored as 7 in either case.
    if (record.battlesNumber == 0) record.rank = -1;
    if (playerRank > 0 && isRankSure_) record.rank = playerRank;
  });
  // If the top came first, the podium was drawn without the player's rank, so it is drawn again to
  // mark him.
  if (getLeaderboardTopOver) ShowPlaces(rankData);
  UpdatePlayerInfoUI();
}

void WeeklyClashPanel_SettlementStatus::ShowPlaces(Ranking ranking) {
  rankData = std::move(ranking);
  WeeklyClashRoleRankingItem* podium[] = {WeeklyClashRoleRankingItemNewWeeklyClashRoleRankingItem(),
                                          WeeklyClashRoleRankingItemNewWeeklyClashRoleRankingItem2(),
                                          WeeklyClashRoleRankingItemNewWeeklyClashRoleRankingItem3()};
  // Slots beyond the places are switched off: with two places the third is hidden. The slot at
  // index 0 stands for rank 1, hence the + 1.
  for (std::size_t i = 0; i < std::size(podium); ++i) {
    podium[i]->Object().SetActive(i < rankData.size());
    if (i < rankData.size()) podium[i]->Show({rankData[i], playerRank == static_cast<int>(i) + 1}).Forget();
  }
  ObjectNobody()->SetActive(rankData.empty());
}

void WeeklyClashPanel_SettlementStatus::ShowNoPlaces() {
  // An empty ranking turns on the notice that nobody is there, which isn't known here, so it is
  // turned off right after.
  ShowPlaces({});
  ObjectNobody()->SetActive(false);
}

// --- The player's place

void WeeklyClashPanel_SettlementStatus::ShowPlace() {
  const bool placed = playerRank > 0;
  const std::string place = placed ? std::to_string(playerRank) : "-";
  // Rank 4 reads "4" in the new art and "#4" in the old; without a place it is "-" or "#-".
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
  // The order matters. A running season comes first, so a rank of 5 there gives no claim yet; a
  // reward already claimed comes before the rank, or it could be claimed twice. Whoever has fought
  // but has no sure rank gets Null, so he isn't told that he didn't take part.
  UpdateClaimBtn(isSeason && !seasonSettles_     ? State::NotInSettlementPeriod
                 : claimed                       ? State::AlreadyClaimed
                 : playerRank > 0 && isRankSure_ ? State::CanClaim
                 : hasFought                     ? State::Null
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
  // Lets OnTick rewrite the countdown; in any other state it must be off, or the tick would
  // replace that state's text.
  updateHintText = state == State::NotInSettlementPeriod;
  const bool canClaim = state == State::CanClaim;
  ObjectClaimBtn()->SetActive(canClaim);
  ObjectHadClaimText()->SetActive(!canClaim && state != State::Null && state != State::Expired);
  if (state == State::NotQualified) LabelHadClaimText()->SetText(GetLocalization("Season_WeeklyNotParticipated_Title"));
  if (state == State::AlreadyClaimed) LabelHadClaimText()->SetText(GetLocalization("MonthlyCardPanel_Claimed"));
  if (updateHintText) LabelHadClaimText()->SetText(TimeHint());
  // What can be taken breathes.
  constexpr float kSeconds = 0.7f, kBreath = 1.06f;
  // Each call ends the earlier animation and restores the size, so repeated updates don't pile up
  // tweens or leave the button enlarged.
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
  // The button is there only in CanClaim, which asks for a sure rank above 0, so that is what is
  // passed on.
  isSeason ? seasons.ClaimCurrentWeeklyClashSeasonReward(playerRank)
           : seasons.ClaimCurrentWeeklyClashReward(playerRank);
  // The state is set directly, not worked out again: the new art says that it is claimed, the old
  // one shows neither button nor text.
  UpdateClaimBtn(IsNewArt() ? PlayerSettlementStatus::AlreadyClaimed : PlayerSettlementStatus::Null);
}

}  // namespace UIModule

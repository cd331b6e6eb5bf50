#pragma once

#include <memory>

#include "game/data/records/SeasonData.h"
#include "game/ui/bindings/WeeklyClashPanel_SettlementStatusComponents.h"
#include "game/ui/events/BoardRequest.h"

namespace UIModule {

// How the clash ended, and what the player's place brings. Final places are kept, so each board is asked for them once.
class WeeklyClashPanel_SettlementStatus : public WeeklyClashPanel_SettlementStatusComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;
  void OnButtonExtendHintBtnClicked() override;
  void OnButtonExtendClaimBtnClicked() override;

 private:
  enum class PlayerSettlementStatus { Null, NotQualified, NotInSettlementPeriod, CanClaim, AlreadyClaimed, Expired };
  using Ranking = std::vector<DataModule::SeasonRankData>;

  void Load(int index);
  void TakeTop(const BoardRequest::RecordList& top);
  void TakeOwn(const BoardRequest::Record& own);
  // Final places are kept: those of the clash, and those of a season that pays.
  template <class Change>
  void Keep(Change change);
  void ShowPlaces(Ranking ranking);
  void ShowNoPlaces();
  void ShowPlace();
  void UpdatePlayerInfoUI();
  void UpdateClaimBtn(PlayerSettlementStatus state);
  void Claim();
  std::string TimeHint() const;

  BoardRequest request_;
  // Those of the board that is shown, or was asked for.
  bool isSeason = false, seasonSettles_ = false;
  std::shared_ptr<DataModule::SingleWeeklyClashData> clash_;
  std::shared_ptr<DataModule::SingleSeasonData> season_;
  int playerRank = -1;
  // The board knows all of his battles. Until then his place can't be claimed: it pays once only.
  bool isRankSure_ = true;
  Ranking rankData;
  bool getLeaderboardTopOver = false;
  bool updateHintText = false;
  engine::Tween breath_;
};

}  // namespace UIModule

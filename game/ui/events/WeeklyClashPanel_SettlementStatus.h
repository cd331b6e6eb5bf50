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
  void Take(const BoardRequest::Board& board);
  void ShowPlaces(const Ranking& ranking);
  void ShowNoBoard();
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
  bool updateHintText = false;
  engine::Tween breath_;
};

}  // namespace UIModule

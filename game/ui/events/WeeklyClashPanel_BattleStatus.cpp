/*
 * Shows the battles that are left and two leaderboards, the clash's and the season's, between
 * which a switch chooses. The switch calls Load, whose request answers in two parts: the top rows
 * go to ShowTop and the player's own record to ShowOwn. Rows are drawn from top_ and marked by
 * playerRank, so both parts have to be in place before a row looks right, and ShowOwn refreshes
 * the list for that reason.
 */
#include "game/ui/events/WeeklyClashPanel_BattleStatus.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/flow/WeeklyClashBattle.h"
#include "game/data/records/SeasonData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/events/BattleStatusLeaderboardItem.h"
#include "game/ui/events/BtnShowCardDeck.h"
#include "game/ui/events/BtnShowProp.h"
#include "game/ui/events/WeeklyClashSwitchPanelRect.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, WeeklyClashPanel_BattleStatus);

namespace UIModule {

using GameModule::SeasonManager;

// ShowOwn reads PlayerData without asking, so the default record has to carry it.
static BoardRequest::Record NoPlace() {
  return GameModule::BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(0);
}

engine::Task<> WeeklyClashPanel_BattleStatus::Show(PanelArgs args) {
  co_await WeeklyClashPanel_BattleStatusComponents::Show(args);
  UpdateRemainingBattleText();
  BtnShowCardDeckNewBtnShowCardDeck()->Show({}).Forget();
  BtnShowPropNewBtnShowProp()->Show({}).Forget();
  // Until the first board has come.
  if (!LoopListLeaderboardScrollView()->IsInit()) ShowOwn(NoPlace());
  WeeklyClashSwitchPanelRectNewWeeklyClashSwitchPanelRect()->Show({[this](int index) { Load(index); }}).Forget();
}

void WeeklyClashPanel_BattleStatus::Hide() {
  // The callbacks of a running request write to this view's widgets, so it is dropped before the
  // view closes.
  request_.Drop();
  WeeklyClashPanel_BattleStatusComponents::Hide();
}

// --- The boards

void WeeklyClashPanel_BattleStatus::Load(int index) {
  constexpr int kRows = 100;
  const SeasonManager& seasons = SeasonManager::Instance();
  // The rank of the board seen before must not mark a row on the new one.
  playerRank = -1;
  // What can't be had leaves the board's earlier places there, but not those of the other one.
  request_.Ask(
      index == 0 ? seasons.GetCurrentWeeklyClashLeaderboardId() : seasons.GetSeasonLeaderboardIdByWeeklyClash(), kRows,
      [this, index](const BoardRequest::RecordList* top) {
        // Going from board 0 to board 1 without an answer gives isOther, and an empty list
        // replaces the old rows. If board 1 is asked again and fails, its rows stay.
        const bool isOther = std::exchange(topOf_, index) != index;
        if (top || isOther) ShowTop(top ? top->Records : std::vector<BoardRequest::Record>());
        // A failed request doesn't mean that nobody has fought, so the notice that ShowTop may
        // have turned on goes off again.
        if (!top) ObjectNobody()->SetActive(false);
      },
      [this, index](const BoardRequest::Record* own) {
        // Tracked apart from topOf_, since one part of the answer may be there and the other not.
        const bool isOther = std::exchange(ownOf_, index) != index;
        const bool isKnown = own && own->PlayerData;
        if (isKnown || isOther) ShowOwn(isKnown ? *own : NoPlace());
      });
}

void WeeklyClashPanel_BattleStatus::ShowTop(const std::vector<BoardRequest::Record>& top) {
  top_ = top;
  const int count = static_cast<int>(top_.size());
  engine::LoopList* list = LoopListLeaderboardScrollView();
  if (list->IsInit()) {
    list->SetCount(count, list->Count() == count);
  } else {
    // Set up once. The callback reads top_ and playerRank when a row is drawn, so later data needs
    // no new callback.
    list->Init(count, [this](int index) {
      const auto& record = top_[static_cast<std::size_t>(index)];
      engine::SceneObject* row =
          LoopListLeaderboardScrollView()->New(Here("BattleStatusLeaderboardItem", "NewBattleStatusLeaderboardItem"));
      const bool own = record.PlayerData && record.PlayerData->PositionInRanking == playerRank;
      row->Get<engine::Image>()->SetColour(engine::Colour::Rgb(own ? 0xffc53d : 0xe9d3ad));
      row->Get<BattleStatusLeaderboardItem>()->Show({record, own}).Forget();
      return row;
    });
  }
  ObjectNobody()->SetActive(count == 0);
}

void WeeklyClashPanel_BattleStatus::ShowOwn(const BoardRequest::Record& own) {
  // Has to be set before the refresh, which compares each row's position with it.
  playerRank = own.PlayerData->PositionInRanking;
  BattleStatusLeaderboardItemNewPlayerLeaderboardItem()->Show({own, true}).Forget();
  // His row there is marked.
  if (LoopListLeaderboardScrollView()->IsInit()) LoopListLeaderboardScrollView()->Refresh();
}

// --- The battles

void WeeklyClashPanel_BattleStatus::UpdateRemainingBattleText() {
  if (!LabelRemainingBattleText() || !ButtonExtendPVPBtn()) {
    return engine::Log::Warning(IsNewArt() ? "NewWeeklyClashPanel_BattleStatus missing remaining battle UI references."
                                           : "WeeklyClashPanel_BattleStatus 缺少剩余挑战次数相关UI组件");
  }
  const auto clash = SeasonManager::Instance().GetCurrentWeeklyClashData();
  // No clash counts as no battles left: the button is then grey and can't be pressed. From 1
  // upwards it is open.
  const int left = clash ? clash->remainingBattleNumber : 0;
  LabelRemainingBattleText()->SetText(engine::Format("{0}/{1}", left, SeasonManager::WeeklyClashMaxBattleNumber()));
  ButtonExtendPVPBtn()->SetInteractable(left > 0);
  ButtonExtendPVPBtn()->SetGrayState(left < 1);
}

void WeeklyClashPanel_BattleStatus::OnButtonExtendPVPBtnClicked() {
  WeeklyClashPanel_BattleStatusComponents::OnButtonExtendPVPBtnClicked();
  GameModule::WeeklyClashBattle::StartWeeklyClashBattle();
  // Starting a battle may have used one up, so the number is read again.
  UpdateRemainingBattleText();
}

}  // namespace UIModule

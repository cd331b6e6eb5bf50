#include "game/ui/events/WeeklyClashPanel_BattleStatus.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/flow/WeeklyClashBattle.h"
#include "game/data/records/SeasonData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/events/BattleStatusLeaderboardItem.h"
#include "game/ui/events/BtnShowCardDeck.h"
#include "game/ui/events/BtnShowProp.h"
#include "game/ui/events/EventArt.h"
#include "game/ui/events/WeeklyClashSwitchPanelRect.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, WeeklyClashPanel_BattleStatus);

namespace UIModule {

using GameModule::SeasonManager;

engine::Task<> WeeklyClashPanel_BattleStatus::Show(PanelArgs args) {
  co_await WeeklyClashPanel_BattleStatusComponents::Show(args);
  shownAt_ = engine::Clock::GameTime();
  hasBoard_ = false;
  UpdateRemainingBattleText();
  BtnShowCardDeckNewBtnShowCardDeck()->Show({}).Forget();
  BtnShowPropNewBtnShowProp()->Show({}).Forget();
  if (!LoopListLeaderboardScrollView()->IsInit()) {
    // Until the first board has come.
    const auto own = GameModule::BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(0);
    BattleStatusLeaderboardItemNewPlayerLeaderboardItem()->Show({own, true}).Forget();
  }
  WeeklyClashSwitchPanelRectNewWeeklyClashSwitchPanelRect()->Show({[this](int index) { Load(index); }}).Forget();
}

void WeeklyClashPanel_BattleStatus::Hide() {
  request_.Drop();
  WeeklyClashPanel_BattleStatusComponents::Hide();
}

// --- The boards

void WeeklyClashPanel_BattleStatus::Load(int index) {
  constexpr int kRows = 100;
  const SeasonManager& seasons = SeasonManager::Instance();
  request_.Ask(
      index == 0 ? seasons.GetCurrentWeeklyClashLeaderboardId() : seasons.GetSeasonLeaderboardIdByWeeklyClash(), kRows,
      [this, index](const BoardRequest::Board& board) {
        shownBoard_ = index;
        ShowBoard(board);
      },
      [this, index] {
        // Its own places may stay, those of the other board may not.
        if (std::exchange(shownBoard_, index) == index) return;
        ShowBoard({{}, GameModule::BFLeaderboardManager::Instance().GetDefaultPlayerLeaderboardData(0)});
        ObjectNobody()->SetActive(false);
      });
}

void WeeklyClashPanel_BattleStatus::ShowBoard(const BoardRequest::Board& board) {
  board_ = board;
  if (!std::exchange(hasBoard_, true)) shownAt_ = engine::Clock::GameTime();
  const int count = static_cast<int>(board_.top.size());
  engine::LoopList* list = LoopListLeaderboardScrollView();
  if (list->IsInit()) {
    list->SetCount(count, list->Count() == count);
  } else {
    list->Init(count, [this](int index) {
      const auto& record = board_.top[static_cast<std::size_t>(index)];
      engine::SceneObject* row =
          LoopListLeaderboardScrollView()->New(Here("BattleStatusLeaderboardItem", "NewBattleStatusLeaderboardItem"));
      const bool own = record.PlayerData && record.PlayerData->PositionInRanking == board_.place;
      row->Get<engine::Image>()->SetColour(engine::Colour::Rgb(own ? 0xffc53d : 0xe9d3ad));
      row->Get<BattleStatusLeaderboardItem>()->Show({record, own}).Forget();
      return row;
    });
  }
  ObjectNobody()->SetActive(count == 0);
  BattleStatusLeaderboardItemNewPlayerLeaderboardItem()->Show({board_.own, true}).Forget();
}

// --- The battles

void WeeklyClashPanel_BattleStatus::UpdateRemainingBattleText() {
  if (!LabelRemainingBattleText() || !ButtonExtendPVPBtn()) {
    return engine::Log::Warning(IsNewArt() ? "NewWeeklyClashPanel_BattleStatus missing remaining battle UI references."
                                           : "WeeklyClashPanel_BattleStatus 缺少剩余挑战次数相关UI组件");
  }
  const auto clash = SeasonManager::Instance().GetCurrentWeeklyClashData();
  const int left = clash ? clash->remainingBattleNumber : 0;
  LabelRemainingBattleText()->SetText(engine::Format("{0}/{1}", left, SeasonManager::WeeklyClashMaxBattleNumber()));
  ButtonExtendPVPBtn()->SetInteractable(left > 0);
  ButtonExtendPVPBtn()->SetGrayState(left < 1);
}

void WeeklyClashPanel_BattleStatus::OnButtonExtendPVPBtnClicked() {
  // Where START is, a battle's result was tapped away just before: a second tap there must not cost a battle.
  constexpr double kUntilSeen = 0.7;
  if (engine::Clock::GameTime() - shownAt_ < kUntilSeen) return;
  WeeklyClashPanel_BattleStatusComponents::OnButtonExtendPVPBtnClicked();
  GameModule::WeeklyClashBattle::StartWeeklyClashBattle();
  UpdateRemainingBattleText();
}

}  // namespace UIModule

#include "game/ui/events/BoardRequest.h"

#include "engine/task/Completion.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/TipManager.h"

namespace UIModule {

using GameModule::BFLeaderboardManager;

void BoardRequest::Ask(std::string board, int count, Shown show, std::function<void()> fail) {
  Drop();
  if (standIn) return show(standIn());
  Wait(std::move(board), count, std::move(show), std::move(fail)).Forget();
}

engine::Task<> BoardRequest::Wait(std::string board, int count, Shown show, std::function<void()> fail) {
  constexpr int kPlaces = 100;
  const GameModule::MaskManager::Hold mask(StrConstants::MaskPanelKeys::SeasonLeaderboard, true);
  const auto tell = [&fail] {
    TipManager::ShowTip(ToolModule::StringTool::GetLocalization("Season_RetrieveLeaderboardDataFail"));
    if (fail) fail();
  };
  if (!co_await GameModule::SeasonManager::Instance().ShareScores()) co_return tell();
  engine::Completion<std::optional<BFLeaderboardManager::RecordList>> top;
  engine::Completion<std::optional<Record>> own;
  BFLeaderboardManager& boards = BFLeaderboardManager::Instance();
  boards.GetLeaderboardTop(
      board, count, [top](const auto& list) mutable { top.Set(std::optional(list)); },
      [top]() mutable { top.Set(std::nullopt); });
  boards.GetPlayerRank(
      board, kPlaces, [own](const Record& record) mutable { own.Set(std::optional(record)); },
      [own]() mutable { own.Set(std::nullopt); });
  const auto list = co_await top;
  const auto record = co_await own;
  if (!list || !record) co_return tell();
  Board answer{list->Records, *record};
  if (!answer.own.PlayerData) answer.own = boards.GetDefaultPlayerLeaderboardData(0);
  answer.place = answer.own.PlayerData->PositionInRanking;
  show(answer);
}

}  // namespace UIModule

/*
 * Turns the leaderboard's callbacks into two answers that are told apart from each other. Ask
 * drops what was asked before and starts Wait, which sends both requests; a Tell for each passes
 * its answer on. Wait holds the mask and ends at the first answer, while the other Tell runs on
 * without it.
 */
#include "game/ui/events/BoardRequest.h"

#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/TipManager.h"

namespace UIModule {

using GameModule::BFLeaderboardManager;

void BoardRequest::Ask(std::string board, int count, Hear<RecordList> top, Hear<Record> own) {
  Drop();
  if (!standIn) return Wait(std::move(board), count, std::move(top), std::move(own)).Forget();
  const Board answer = standIn();
  // The hearers get pointers to a local board, so they must copy what they want to keep.
  top(&answer.top);
  own(&answer.own);
}

engine::Task<> BoardRequest::Wait(std::string board, int count, Hear<RecordList> top, Hear<Record> own) {
  constexpr int kPlaces = 100;
  const GameModule::MaskManager::Hold mask(StrConstants::MaskPanelKeys::SeasonLeaderboard, true);
  // Awaited before the boards are asked, so that HasSharedScores is settled when the answers come.
  hasSharedScores_ = co_await GameModule::SeasonManager::Instance().ShareScores();
  engine::Completion<std::optional<RecordList>> list;
  engine::Completion<std::optional<Record>> place;
  BFLeaderboardManager& boards = BFLeaderboardManager::Instance();
  // An empty optional marks a failed request, so both outcomes wake the waiting Tell.
  boards.GetLeaderboardTop(
      board, count, [list](const RecordList& answer) mutable { list.Set(std::optional(answer)); },
      [list]() mutable { list.Set(std::nullopt); });
  boards.GetPlayerRank(
      board, kPlaces, [place](const Record& answer) mutable { place.Set(std::optional(answer)); },
      [place]() mutable { place.Set(std::nullopt); });
  const engine::Completion<> answered;
  Tell(list, std::move(top), answered).Forget();
  Tell(place, std::move(own), answered).Forget();
  co_await answered;
}

// The first Tell to set answered ends Wait and with it the mask. After a failure the player reads
// the tip and the hearer gets null. The pointer is good only during the call.
template <class Answer>
engine::Task<> BoardRequest::Tell(engine::Completion<std::optional<Answer>> answer, Hear<Answer> hear,
                                  engine::Completion<> answered) {
  const std::optional<Answer> known = co_await answer;
  answered.Set();
  if (!known) TipManager::ShowTip(ToolModule::StringTool::GetLocalization("Season_RetrieveLeaderboardDataFail"));
  hear(known ? &*known : nullptr);
}

}  // namespace UIModule

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/task/Completion.h"
#include "game/backend/services/game/BFLeaderboardManager.h"

namespace UIModule {

// Asks a leaderboard for its first places and for the player's own, under one mask that goes with the first answer.
// Whoever shows boards keeps one of these: what comes for a board after another one has been asked for is dropped.
class BoardRequest : public engine::Tracked {
 public:
  using Record = GameModule::BFLeaderboardManager::Record;
  using RecordList = GameModule::BFLeaderboardManager::RecordList;
  // Null when it can't be had; the player has read so then.
  template <class Answer>
  using Hear = std::function<void(const Answer*)>;

  // Each answer is told as it comes, in any order, maybe at once.
  void Ask(std::string board, int count, Hear<RecordList> top, Hear<Record> own);
  // The boards know all of the player's battles: his place is the right one.
  bool HasSharedScores() const { return hasSharedScores_; }
  // Nothing that was asked for is wanted any more.
  void Drop() { BeginNextLife(); }

  // Answers in place of the server, for those who look at screens without one.
  struct Board {
    RecordList top;
    Record own;
  };
  static inline std::function<Board()> standIn;

 private:
  engine::Task<> Wait(std::string board, int count, Hear<RecordList> top, Hear<Record> own);
  template <class Answer>
  engine::Task<> Tell(engine::Completion<std::optional<Answer>> answer, Hear<Answer> hear,
                      engine::Completion<> answered);

  bool hasSharedScores_ = true;
};

}  // namespace UIModule

#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/task/Task.h"
#include "game/backend/services/game/BFLeaderboardManager.h"

namespace UIModule {

// Asks a leaderboard for its first places and for the player's own, under one mask. Whoever shows boards keeps one of
// these: what comes for a board after another one has been asked for is dropped.
class BoardRequest : public engine::Tracked {
 public:
  using Record = GameModule::BFLeaderboardManager::Record;
  struct Board {
    std::vector<Record> top;
    Record own;
    // The player's; below 1 without one.
    int place = -1;
  };
  using Shown = std::function<void(const Board& board)>;

  // Tells the player when the board can't be reached; `fail` is called then, and `show` is not. Either may be called at
  // once.
  void Ask(std::string board, int count, Shown show, std::function<void()> fail = {});
  // Answers in place of the server, for those who look at screens without one.
  static inline std::function<Board()> standIn;
  // Nothing that was asked for is wanted any more.
  void Drop() { BeginNextLife(); }

 private:
  engine::Task<> Wait(std::string board, int count, Shown show, std::function<void()> fail);
};

}  // namespace UIModule

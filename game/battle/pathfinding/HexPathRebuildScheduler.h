#pragma once

#include <cstdint>
#include <vector>

#include "game/battle/board/HexCoord.h"

namespace GameModule {

class RoleHexMover;

// Spreads the path rebuilds of all movers over the frames: the most urgent first, so many a frame for those that stand
// without a path and so many for the others. A mover has one request and one rebuild a frame at the most.
class HexPathRebuildScheduler {
 public:
  // What each mover carries for the scheduler.
  struct Ticket {
    int place = -1;
    std::int64_t rebuiltInFrame = -1, grantedInFrame = -1;
  };

  int PendingCount() const { return static_cast<int>(queue_.size()); }

  // A mover that is waiting already keeps its turn; the rest of its request is replaced.
  void Submit(RoleHexMover& mover, HexCoord start, HexCoord end, int priority);
  void Withdraw(RoleHexMover& mover);
  // Whether the mover may have a rebuild in this frame, beside those that wait: for who runs it himself. Asked again,
  // it takes no more of the budget.
  bool TryAcquire(RoleHexMover& mover);
  // The budget of a new frame; all that is asked here begins it too.
  void BeginFrame();
  // Runs what the frame's budget allows; a rebuild that fails is logged.
  void ProcessPending();
  void Clear();

 private:
  struct Request {
    RoleHexMover* mover;
    HexCoord start, end;
    int priority;
    std::uint32_t sequence;
    std::int64_t frame;
  };
  struct Turn {
    std::int64_t priority;
    std::uint32_t sequence;
    RoleHexMover* mover;
    bool operator<(const Turn& other) const {
      return priority != other.priority ? priority < other.priority : sequence > other.sequence;
    }
  };

  Request Take(int place);
  bool Grant(RoleHexMover& mover, bool isFirstPath);

  std::vector<Request> queue_;
  std::vector<Turn> turns_;
  std::uint32_t nextSequence_ = 0;
  std::int64_t frame_ = -1;
  int firstPaths_ = 0, otherPaths_ = 0;
  // Somebody acquired a rebuild in this frame.
  bool acquired_ = false;
  bool processing_ = false;
};

}  // namespace GameModule

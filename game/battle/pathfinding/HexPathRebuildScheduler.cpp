/*
 * Decides which movers get to rebuild their paths in a frame. Submitted requests lie unordered in
 * a queue, and each waiting mover's ticket holds its place there, so replacing a request needs no
 * search. With the frame's budget begun, a heap of turns picks the most urgent request, takes it
 * out of the queue and has the mover rebuild; whatever finds no budget stays queued for a later
 * frame.
 */
#include "game/battle/pathfinding/HexPathRebuildScheduler.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/pathfinding/RoleHexMover.h"

namespace GameModule {
namespace {

constexpr int kFirstPathsPerFrame = 48;
constexpr int kOtherPathsPerFrame = 12;
constexpr int kNoPathBonus = 100;
constexpr int kWaitedFrameBonus = 5;

}  // namespace

void HexPathRebuildScheduler::Submit(RoleHexMover& mover, HexCoord start, HexCoord end, int priority) {
  int& place = mover.ticket.place;
  if (place < 0) {
    place = PendingCount();
    queue_.push_back({&mover, start, end, priority, nextSequence_++, engine::Clock::Frame()});
  } else {
    Request& request = queue_[place];
    request.start = start;
    request.end = end;
    request.priority = priority;
  }
}

void HexPathRebuildScheduler::Withdraw(RoleHexMover& mover) {
  if (mover.ticket.place >= 0) Take(mover.ticket.place);
  // A rebuild that is running may withdraw another mover, whose turn must go too, or
  // ProcessPending would take place -1. Erasing breaks the heap order, so the heap is made again.
  if (std::erase_if(turns_, [&](const Turn& turn) { return turn.mover == &mover; })) {
    std::make_heap(turns_.begin(), turns_.end());
  }
}

HexPathRebuildScheduler::Request HexPathRebuildScheduler::Take(int place) {
  const Request request = queue_[place];
  request.mover->ticket.place = -1;
  // The last request fills the gap and its mover learns the new place: taking place 1 of 4 moves
  // place 3 there.
  if (place + 1 < PendingCount()) {
    queue_[place] = queue_.back();
    queue_[place].mover->ticket.place = place;
  }
  queue_.pop_back();
  return request;
}

void HexPathRebuildScheduler::BeginFrame() {
  const std::int64_t frame = engine::Clock::Frame();
  if (frame == frame_) return;
  frame_ = frame;
  firstPaths_ = otherPaths_ = 0;
  acquired_ = false;
}

bool HexPathRebuildScheduler::Grant(RoleHexMover& mover, bool isFirstPath) {
  Ticket& ticket = mover.ticket;
  if (ticket.rebuiltInFrame == frame_) return false;
  if (ticket.grantedInFrame == frame_) return true;
  int& used = isFirstPath ? firstPaths_ : otherPaths_;
  if (used >= (isFirstPath ? kFirstPathsPerFrame : kOtherPathsPerFrame)) return false;
  ++used;
  ticket.grantedInFrame = frame_;
  return true;
}

bool HexPathRebuildScheduler::TryAcquire(RoleHexMover& mover) {
  BeginFrame();
  const bool granted = Grant(mover, false);
  acquired_ |= granted;
  return granted;
}

void HexPathRebuildScheduler::ProcessPending() {
  BeginFrame();
  if (processing_ || queue_.empty()) return;
  processing_ = true;

  turns_.clear();
  for (const Request& request : queue_) {
    if (request.mover->ticket.rebuiltInFrame == frame_) continue;
    // A mover without a path gets 100 more, as much as one with a path gains by waiting 20 frames.
    const std::int64_t bonus =
        (request.mover->HasPath() ? 0 : kNoPathBonus) + kWaitedFrameBonus * (frame_ - request.frame);
    turns_.push_back({request.priority + bonus, request.sequence, request.mover});
  }
  std::make_heap(turns_.begin(), turns_.end());
  // With both budgets spent, a waiting mover may still hold a grant from TryAcquire, which costs
  // nothing more.
  while (!turns_.empty() && (firstPaths_ < kFirstPathsPerFrame || otherPaths_ < kOtherPathsPerFrame || acquired_)) {
    std::pop_heap(turns_.begin(), turns_.end());
    RoleHexMover& mover = *turns_.back().mover;
    turns_.pop_back();
    const bool active = mover.ActiveAndEnabled();
    if (active && !Grant(mover, !mover.HasPath())) continue;
    const Request request = Take(mover.ticket.place);
    if (!active) continue;
    // Marked before the call, so that a request the mover submits during its rebuild waits for a
    // later frame.
    mover.ticket.rebuiltInFrame = frame_;
    try {
      mover.ExecuteScheduledRebuildPath(request.start, request.end);
    } catch (...) {
      engine::Log::Exception(engine::Log::CurrentException(), mover.Object().Name());
    }
  }
  turns_.clear();
  processing_ = false;
}

void HexPathRebuildScheduler::Clear() {
  for (const Request& request : queue_) request.mover->ticket = {};
  queue_.clear();
  nextSequence_ = 0;
  frame_ = -1;
  firstPaths_ = otherPaths_ = 0;
}

}  // namespace GameModule

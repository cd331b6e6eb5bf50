/*
 * Watches one unit on its way to a building and writes an error to the log when it has no
 * building, or stands too long without a path. Check is the entry for each step: it asks
 * StandsWithoutPath only if there is a building, and hands the reason to Log, which holds back
 * repeats. The times and the anchor carry over from step to step, so BeginLife has to clear them
 * before the unit is used again.
 */
#include "game/battle/units/TargetDiagnostics.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/pathfinding/grid/PathFollower.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

using engine::Clock;
using engine::Format;
using engine::Vec3;

namespace {

constexpr double kFirst = 1, kStands = 0.6, kBetweenLines = 0.5;
constexpr float kMoved = 0.2f;

std::string Text(Vec3 place) {
  return Format("({0:F2}, {1:F2}, {2:F2})", place.x, place.y, place.z);
}

}  // namespace

void TargetDiagnostics::BeginLife() {
  begin_ = Clock::GameTime();
  // The anchor needs no reset: it is read only while this is 0 or more, and is set together with
  // it.
  standsSince_ = -1;
  nextLine_ = 0;
  lastLine_.clear();
}

void TargetDiagnostics::Check() {
  if (!unit_.architectureTarget) return Log("ArchitectureTargetNull");
  if (StandsWithoutPath()) Log("ArchitectureTargetUnreachable");
}

bool TargetDiagnostics::StandsWithoutPath() {
  const double now = Clock::GameTime();
  // A unit that is after another unit does not count as lost, nor does one in the first moments of
  // its life, when it may have no path yet.
  const bool lost = unit_.TargetType == TargetType::Architecture && !unit_.roleTarget && now >= begin_ + kFirst &&
                    !follower_.HasPath();
  // Moving further than kMoved from the anchor starts the wait over; the next lost step sets a new
  // anchor.
  if (!lost || (standsSince_ >= 0 && Distance(unit_.Place(), anchor_) > kMoved)) {
    standsSince_ = -1;
    return false;
  }
  if (standsSince_ < 0) {
    standsSince_ = now;
    anchor_ = unit_.Place();
  }
  // A unit that began at 10 and never gets a path is watched from 11, and reported from 11.6 on.
  return now >= standsSince_ + kStands;
}

void TargetDiagnostics::Log(const char* reason) {
  const EntityBase* building = unit_.architectureTarget.Get();
  const std::string id = !building ? "null" : building->UnitId().empty() ? "main" : std::string(building->UnitId());
  const std::string target = unit_._targetTrans ? unit_._targetTrans->Name() : "null";
  // Only what is in this line decides whether a report is a repeat; positions and distances change
  // too often for that.
  const std::string line = Format("{0}|{1}|{2}|{3}", reason, id, unit_.TargetType, target);
  const double now = Clock::GameTime();
  // The same line written at 12 is dropped at 12.3 and written again at 12.5. A different one goes
  // out at once.
  if (line == lastLine_ && now < nextLine_) return;
  lastLine_ = line;
  nextLine_ = now + kBetweenLines;

  std::vector<Vec3> points;
  const bool hasWay = follower_.GetRemainingPath(points);
  const float left = follower_.RemainingDistance();
  // Without a goal the unit's own place is given as the destination.
  const auto* goal = destination_.target.Get();
  const std::string way =
      Format(
          "astarHasPath={0}, pathPending={1}, remainingPathPoints={2}, hasRemainingPath={3}, remainingDistance={4}, ",
          follower_.HasPath(), false, points.size(), hasWay, std::isinf(left) ? "Infinity" : Format("{0:F2}", left)) +
      Format("reachedDestination={0}, reachedEndOfPath={0}, simulateMovement={1}, canSearch={2}, isStopped={3}, ",
             follower_.ReachedDestination(), follower_.simulateMovement, follower_.canSearch, follower_.isStopped) +
      "destination=" + Text(goal ? goal->Position() : unit_.Place());
  // Named in full, because Log alone means the method here.
  engine::Log::Error(
      Format("[ArchitectureTargetDiag] role={0}, instance={1}, roleId={2}, isEnemy={3}, reason={4}, targetType={5}, ",
             unit_.Object().Name(), unit_._instanceID, unit_.UnitId(), unit_.isEnemy, reason, unit_.TargetType) +
          Format("archTarget={0}, aiCanMove={1}, targetTrans={2}, architectureFieldNull={3}, targetListCount={4}, ", id,
                 unit_.GetAiCanMove(), target, building == nullptr,
                 BattleRegistry::Instance().Architectures(!unit_.isEnemy).Count()) +
          Format("selectedArchitecture={0}, selectedArchitecturePos={1}, {2}",
                 building ? building->Object().Name() : "null", building ? Text(building->Place()) : "null", way),
      unit_.Object().Name());
}

}  // namespace GameModule

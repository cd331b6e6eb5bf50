/*
 * Raises one figure of an owner for a while and later takes back what it added. Begin lends a
 * unit's speeds through a SpeedLoan; any other figure is raised on the owner, and by_ keeps the
 * measured difference. Undo must get the same owner, and since it clears both memories, a second
 * call changes nothing.
 */
#include "game/battle/talents/StatRaise.h"

#include <algorithm>

namespace GameModule {
namespace {

// Points are added to these; all others grow by a share of what they are.
bool CountsInPoints(Stat stat) {
  return stat == Stat::DamageReduce || stat == Stat::CritRate;
}

// A building divides its interval by whatever is set.
bool Divides(EntityBase& owner, Stat stat) {
  return stat == Stat::AttackSpeed && owner.AsArchitecture();
}

}  // namespace

bool StatRaise::Begin(EntityBase& owner, Stat stat, float percent) {
  RoleBehaviour* unit = owner.AsRole();
  if (unit && (stat == Stat::MoveSpeed || stat == Stat::AttackSpeed)) {
    if (unit->IsActing()) speed_.emplace(*unit, stat, 1 + percent);
    return speed_.has_value();
  }
  const auto before = owner.GetStat(stat);
  if (!before || !owner.RaiseStat(stat, percent, false)) return false;
  stat_ = stat;
  by_ = Divides(owner, stat) ? percent : *owner.GetStat(stat) - *before;
  return true;
}

void StatRaise::Undo(EntityBase& owner) {
  speed_.reset();
  const float by = std::exchange(by_, 0);
  const auto now = owner.GetStat(stat_);
  if (by == 0 || !now) return;
  if (Divides(owner, stat_)) {
    // Setting the inverse cancels the first division: 0.25 gives 1 / 1.25 - 1 = -0.2, and 0.8
    // times 1.25 is 1.
    owner.SetStat(stat_, 1 / (1 + by) - 1);
  } else if (CountsInPoints(stat_)) {
    // Takes no more than is left, so the points do not fall below zero if others lowered them
    // meanwhile.
    owner.RaiseStat(stat_, -std::min(by, *now), false);
  } else {
    Add(owner, stat_, -by);
  }
}

bool StatRaise::Add(EntityBase& owner, Stat stat, float amount) {
  const auto now = owner.GetStat(stat);
  // RaiseStat wants a share, so 10 on top of 40 is passed as 0.25; a figure of 0 has no such
  // share.
  return now && *now > 0 && owner.RaiseStat(stat, amount / *now, false);
}

}  // namespace GameModule

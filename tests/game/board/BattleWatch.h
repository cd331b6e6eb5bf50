// Looks at a running battle every half second, and notes what must never be.
#pragma once

#include <cmath>
#include <map>
#include <set>

#include "engine/base/EnumNames.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "tests/game/board/BoardWorld.h"

namespace kit {

// A test calls Look after its frames and reads the faults at the end; nothing here fails a test by
// itself. The watch keeps its next time and its known units, so it belongs to one battle.
class BattleWatch {
 public:
  // What was seen, and of which units or buildings.
  std::map<std::string, std::set<std::string>> faults;
  // One line for each pair, such as "1004 of the opponent is off the board"; empty when nothing
  // was noted.
  std::string Told() const {
    std::string told;
    for (const auto& [fault, entities] : faults) {
      for (const std::string& entity : entities) told += entity + " " + fault + "\n";
    }
    return told;
  }

  void Look() {
    const double now = engine::Clock::GameTime();
    if (now < next_ || !CoreGameManager::Gaming) return;
    // Counted in game time, so calling Look on every frame costs little.
    next_ = now + 0.5;
    for (const bool isEnemy : {false, true}) {
      auto& units = BattleRegistry::Instance().Roles(isEnemy);
      for (int i = 0; i < units.Count(); ++i) {
        if (units[i]) Look(*units[i], isEnemy, now);
      }
      auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
      for (int i = 0; i < buildings.Count(); ++i) {
        if (buildings[i]) Look(*buildings[i], isEnemy);
      }
    }
  }

  // In the middle of a battle, which can't go on afterwards: whoever lent something takes it back, and the figures are
  // again the units' own.
  void MakePeace() {
    BattleGameManager::Instance().SetGamePaused(true);
    // Copied before time passes, since the lists may change during the twelve seconds. Units that
    // have gone by then are told by hadRecycle and isDead.
    std::vector<RoleBehaviour*> all;
    for (const bool isEnemy : {false, true}) {
      auto& units = BattleRegistry::Instance().Roles(isEnemy);
      for (int i = 0; i < units.Count(); ++i) all.push_back(units[i]);
    }
    for (RoleBehaviour* unit : all) {
      // The wounded rage.
      unit->PropertyTemp->hp = unit->MaxHp();
      unit->OnHealthChangeTalentTrigger();
    }
    // A loop of its own, so that every unit is healed and has answered to it before the first
    // talent goes.
    for (RoleBehaviour* unit : all) unit->talents.reset();
    // Skills and what they have left on the ground.
    BoardWorld::Seconds(12);
    // The artifacts'.
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::GameEnd);
    for (RoleBehaviour* unit : all) {
      // A siege vehicle waits for the battle to go on.
      if (unit->hadRecycle || unit->isDead || unit->Skilling) continue;
      // Healed once more, as the seconds in between may have cost health or changed the maximum.
      unit->PropertyTemp->hp = unit->MaxHp();
      unit->OnHealthChangeTalentTrigger();
      const auto& figures = *unit->PropertyTemp;
      Expect(unit->loans.empty() && unit->buffedInterval == 1, "keeps a lent speed", *unit);
      Expect(figures.moveSpeed == unit->bornSpeed, "walks at another speed than its own", *unit);
      // Haste is the unit's own and divides the offset: at a haste of 2, an offset of 1.2 has to
      // be 0.6.
      Expect(figures.atkOffset == unit->bornAtkOffset / unit->attackHaste, "strikes at another pace than its own", *unit);
      Expect(figures.attack == unit->bornAttack, "keeps a lent attack", *unit);
      Expect(figures.missObb == unit->bornMissObb, "keeps a lent chance to dodge", *unit);
      // Health that was gained for good is not a loan and stays in the sum.
      Expect(figures.maxHp == unit->bornMaxHp + unit->gainedMaxHp, "keeps lent health", *unit);
      Expect(unit->tempRangePercent == 0 && unit->tempBuildingDamagePercent == 0, "keeps a lent reach", *unit);
      Expect(!unit->isInvincible, "stays out of reach", *unit);
    }
  }

 private:
  void Look(RoleBehaviour& unit, bool isEnemy, double now) {
    // Leaves at once, because everything below reads the figures.
    if (!unit.PropertyTemp) return Expect(false, "has no figures", unit);
    const auto& figures = *unit.PropertyTemp;
    const engine::Vec3 place = unit.Place();
    Expect(!unit.isDead && !unit.hadRecycle, "is dead and counts among the living", unit);
    Expect(unit.isEnemy == isEnemy, "stands in the list of the other side", unit);
    Expect(figures.hp > 0 && figures.hp <= figures.maxHp, "has no health, or more than it can have", unit);
    Expect(unit.bornSpeed <= 6 * unit.RoleInfo->moveSpeed, "is by itself six times as fast as its row", unit);
    // One infinite or undefined summand spoils the whole sum, so a single check covers all five
    // numbers.
    Expect(std::isfinite(place.x + place.y + place.z + figures.moveSpeed + figures.atkOffset), "has no numbers", unit);
    const bool isThrown = unit.Skilling || unit.isShocking;
    Expect(isThrown || std::abs(place.y) < 0.05f, "is off the ground", unit);
    // With true, hidden tiles count as board too.
    Expect(isThrown || HexManager::TryGetOccupancyHexAt(place, true), "is off the board", unit);

    Known& known = known_[unit._instanceID];
    const EntityBase* target = unit.roleTarget.Get();
    const bool aimsAtFriend = target && target->isEnemy == isEnemy;
    // exchange hands back what the last look saw and stores what this one sees. Only two looks in
    // a row count, so a target that has just changed sides is forgiven once.
    Expect(!std::exchange(known.aimsAtFriend, aimsAtFriend) || !aimsAtFriend, "goes for its own side", unit);
    // The slowest blow comes after six seconds, in a puddle after twenty.
    constexpr double kPatience = 25;
    const bool isHeld = unit.isFreeze || unit.isDizzy || isThrown || BattleGameManager::IsGamePaused;
    // Measured from the remembered place and not from the last look, so slow steps add up: at 0.1
    // for each look, the fourth is beyond 0.3.
    const bool goesOn = Distance(place, known.place) > 0.3f || unit.FrontAtkTime != known.lastBlow;
    // Who stands and strikes there holds others up.
    const bool mayWait = BattleModes::UnitCollision || BattleRegistry::Instance().Architectures(!isEnemy).Count() == 0;
    // Starts the patience anew. A since of 0 marks a unit seen for the first time, whose place and
    // blow aren't known yet.
    if (known.since == 0 || goesOn || isHeld || mayWait) {
      known.place = place;
      known.lastBlow = unit.FrontAtkTime;
      known.since = now;
    }
    Expect(now < known.since + kPatience, "stands idle", unit);
  }

  void Look(ArchitectureBehaviour& building, bool isEnemy) {
    Expect(!building.isDead, "has fallen and counts among the standing", building);
    Expect(building.isEnemy == isEnemy, "stands in the list of the other side", building);
    Expect(building.Hp() <= building.MaxHp(), "has more health than it can have", building);
    const HexBehaviour* hex = HexManager::TryGetHexAt(building.Place());
    // A building without any tile below it is noted as well.
    Expect(hex && hex->isEnemyHex == isEnemy, "stands on the other side's land", building);
  }

  void Expect(bool holds, const char* fault, const EntityBase& entity) {
    // Units are noted by id and side, so ten soldiers of one kind with the same fault leave one
    // entry.
    if (!holds) faults[fault].insert(std::string(entity.UnitId()) + (entity.isEnemy ? " of the opponent" : ""));
  }

  // What a unit did when it was last seen to get on; since is the game time of that look.
  struct Known {
    engine::Vec3 place;
    double since = 0, lastBlow = 0;
    bool aimsAtFriend = false;
  };
  // By instance, as many units share one id.
  std::map<int, Known> known_;
  double next_ = 0;
};

}  // namespace kit

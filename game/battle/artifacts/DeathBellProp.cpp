// Tolls once a second, and each time hurts whoever is on the board. By the newer rules the dead may rise for whoever
// rang it.
#include <set>

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"

namespace GameModule {

using engine::Dice;
using StrConstants::Units;

namespace {

// Keeps a list of everyone who hears the bell and wounds them once a second for num2 seconds. The
// list is a UnitSpell without effects, filled from Targets and then by newcomers of both sides.
// Act drives Toll through EverySecond, while Raise runs whenever a death is announced. The two
// share DeathBellRevivedSkeletonIds: Raise enters a skeleton, and Toll passes it over by the
// second newer rules.
constexpr float kRises = 40;
// Of a hundred.
constexpr int kFalls = 11;

// The numbers of those who rose: no bell hurts them.
PerBattle<std::set<int>> DeathBellRevivedSkeletonIds;

class DeathBellProp final : public PropBase {
  engine::Task<> Act() override {
    const bool newRules = HasNewRules();
    // Loaded before the first toll, since Raise spawns on the spot and can't wait.
    if (newRules) co_await UnitSpawner::Load(std::string(Units::Skeleton.id), isEnemy);
    PlaySound("Sangzhong");
    Put(co_await Load("DeathBellEffect"), {});
    const auto heard = std::make_shared<UnitSpell>();
    AtEnd([heard] { heard->LiftAll(); });
    heard->Cast(Targets());
    for (const bool ofEnemy : {false, true}) heard->CastOnNewcomers(ofEnemy);
    if (newRules) {
      auto& events = EventModule::EventManager::Instance();
      events.StartListening(StrConstants::Events::HasRoleDead, this, &DeathBellProp::Raise);
      // Undone before the units are released, so no skeleton rises for a bell that is over.
      AtEnd([this] {
        EventModule::EventManager::Instance().StopListening(StrConstants::Events::HasRoleDead, this,
                                                            &DeathBellProp::Raise);
      });
    }
    co_await EverySecond(num2, [this, heard] {
      // A copy, as a toll can kill and Raise may add a skeleton to the list meanwhile.
      const auto units = heard->Units();
      for (auto unit = units.rbegin(); unit != units.rend(); ++unit) Toll(**unit);
    });
  }

  void Toll(RoleBehaviour& unit) const {
    if (unit.isDead) return;
    if (HasSecondNewRules()) {
      if (DeathBellRevivedSkeletonIds->contains(unit._instanceID)) return;
      // Goes by the side of the unit, not of the bell: with num1 at 30, an enemy unit loses 30 and
      // one of the player's 15.
      const int damage = engine::RoundToInt(unit.isEnemy ? num1 : num1 / 2);
      if (damage > 0) unit.Wound({.damage = damage});
      return;
    }
    unit.Wound({.damage = static_cast<int>(num1)});
    if (HasNewRules() || unit.isDead || unit.fetterType != DataModule::CardFettersType::Undead) return;
    // Rolls of 0 to 10 kill, 11 in 100. This concerns only undead who outlived the wound, and only
    // by the old rules.
    if (Dice::Shared().Range(0, 100) < kFalls) unit.ImmediateDead();
  }

  void Raise(engine::SceneObject* dead) {
    if (!dead || Dice::Shared().Range(0.f, 100.f) >= kRises) return;
    int cardLevel = 1;
    if (!isEnemy) {
      // The player's skeletons take the level of the card if it is owned; the enemy's stay at 1.
      const auto* card = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic.Find(
          StrConstants::Cards::Skeleton.id);
      if (card) cardLevel = (*card)->level;
    }
    const engine::Vec3 place{dead->Position().x, 0, dead->Position().z};
    const RoleBehaviour* risen =
        UnitSpawner::Spawn(Undead(Units::Skeleton, DataModule::RareLevel::R, cardLevel, place));
    if (!risen) return;
    DeathBellRevivedSkeletonIds->insert(risen->_instanceID);
    ShowCircle("Green", place, 1);
  }
};

const PropTypes::Entry deathBell("3008", MakeProp<DeathBellProp>);

}  // namespace
}  // namespace GameModule

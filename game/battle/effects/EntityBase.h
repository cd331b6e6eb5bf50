#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Colour.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/effects/Stats.h"
#include "game/core/constants/UnitsAndCards.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

class ArchitectureBehaviour;
class EntityBase;
class EntityTalents;
class RoleBehaviour;

// One blow, arrow or stone that meets an entity.
struct Hit {
  int damage = 0;
  // Configuration id of the unit or building that deals it, for the battle's records.
  std::string_view id;
  bool isBuild = false;
  // Who deals it; may be none.
  EntityBase* attacker = nullptr;
  bool isLandRole = false;
  DataModule::AtkWayType atkWayType = DataModule::AtkWayType::Null;
  DataModule::CardFettersType fetterType = DataModule::CardFettersType::Null;
  // What carried it, where that knows the unit behind it.
  engine::Tracked* linkAttackObj = nullptr;
  // Whoever dies of it comes back as a skeleton of the other side.
  bool burnsToSkeleton = false;
  // Its level, for one that a talent calls; else it is a card of the one who died.
  int skeletonLevel = 0;
};

// Whatever can be hit in a battle: units, buildings and the walls on the tiles' edges. Most entities belong to a card,
// whose talents they carry.
class EntityBase : public engine::Component {
 public:
  EntityBase();
  ~EntityBase() override;

  // The opponent's side.
  bool isEnemy = false;
  // Never alive again once it is set, but for an undead that rises.
  bool isDead = false;
  // When it was last hit, in seconds of the game.
  double frontWoundTime = 0;

  std::string cardId;
  int cardLevel = 0;
  DataModule::RareLevel rareLevel = DataModule::RareLevel::R;
  DataModule::CardFettersType fetterType = DataModule::CardFettersType::Null;
  DataModule::AtkWayType atkWayType = DataModule::AtkWayType::Null;
  // None where the card has none, or before the entity is set up.
  std::unique_ptr<EntityTalents> talents;

  virtual void Wound(const Hit& hit) {}
  // Its share of the battle's time. Whoever owns it calls this.
  virtual void MyUpdate() {}
  virtual void FindTarget(float range) {}

  // --- What it is, for whoever holds any entity. None for the other kinds.
  virtual RoleBehaviour* AsRole() { return nullptr; }
  virtual ArchitectureBehaviour* AsArchitecture() { return nullptr; }
  // Of its row; walls have none.
  virtual std::string_view UnitId() const { return {}; }
  StrConstants::CardName Card() const { return StrConstants::CardName(cardId); }
  virtual int Hp() const { return 0; }
  virtual int MaxHp() const { return 0; }
  virtual void AddHp(int number) {}
  virtual EntityBase* CurrentTarget() const { return nullptr; }
  // Units on foot.
  virtual bool IsLandRole() const { return false; }
  // A unit is not a building's kind of target, and the other way round: buildings and walls.
  virtual bool IsBuilding() const { return true; }
  // Neither dead nor switched off.
  bool Stands() const { return Alive() && !isDead && Object().ActiveInTree(); }
  engine::Vec3 Place() const { return Object().Position(); }
  // The hit that this entity deals with so much damage.
  virtual Hit BlowOf(int damage);

  // --- Stats that talents change; each kind knows some of them.
  virtual std::optional<float> GetStat(Stat stat) const { return std::nullopt; }
  virtual bool SetStat(Stat stat, float value) { return false; }
  // For good, by a share of the present value or of the one that it came with. Below 0 lowers it.
  virtual bool RaiseStat(Stat stat, float percent, bool ofBorn) { return false; }

  // --- What is shown over it
  void ShowDamage(int damage);
  void ShowHeal(int number);
  void ShowText(std::string_view text, engine::Colour colour);
  // Coins that its fall or its work brings the player.
  void ShowCoins(int coins);
  void ShowHp(int hp, int maxHp);
  // Takes away the numbers and rings that are shown over it.
  void RemoveHpUI();
};

}  // namespace GameModule

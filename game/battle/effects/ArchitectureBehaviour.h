#pragma once

#include "engine/base/Registry.h"
#include "game/battle/effects/DamageReflection.h"
#include "game/battle/effects/EntityBase.h"
#include "game/data/tables/ArchitecturePropertyTemp.h"

namespace DataModule {
struct GlobalArchitectureInfo;
}

namespace GameModule {

class HexBehaviour;

// A building that is to work, once its model stands in its place.
struct BuildOrder {
  HexBehaviour* hex = nullptr;
  // None for a main tower.
  const DataModule::GlobalArchitectureInfo* info = nullptr;
  bool isEnemy = false;
  std::string cardId;
  int cardLevel = 0;
  DataModule::RareLevel rareLevel = DataModule::RareLevel::R;
  DataModule::CardFettersType fetterType = DataModule::CardFettersType::Null;
  DataModule::AtkWayType atkWayType = DataModule::AtkWayType::Null;
};

// A building of the battle's board. It does its work again and again, by a clock of its own that stands still while the
// battle is paused.
class ArchitectureBehaviour : public EntityBase {
 public:
  // Puts the behaviour of its type on a model, and the building into the battle.
  static ArchitectureBehaviour* Start(engine::SceneObject& model, const BuildOrder& order);

  // None for a main tower.
  std::optional<DataModule::ArchitecturePropertyTemp> PropertyTemp;
  engine::Ref<HexBehaviour> hex;
  // Hits that come back to whoever deals them.
  DamageReflection reflection;

  virtual void Init(const BuildOrder& order);
  void Wound(const Hit& hit) override;
  void MyUpdate() override;
  virtual void Dead();
  // Seconds of its own clock.
  double LogicTime() const { return logicTime_; }
  // At the end of the battle: what is shown over it; and its ring alone, once the battle is decided.
  void UIHide();
  void RecycleSpawnProgressHudForBattleEnd();

  ArchitectureBehaviour* AsArchitecture() override { return this; }
  std::string_view UnitId() const override {
    return PropertyTemp ? std::string_view(PropertyTemp->id) : std::string_view();
  }
  int Hp() const override { return PropertyTemp ? PropertyTemp->hp : 0; }
  int MaxHp() const override { return PropertyTemp ? PropertyTemp->maxHp : 0; }
  void AddHp(int number) override;

  std::optional<float> GetStat(Stat stat) const override;
  bool SetStat(Stat stat, float value) override;
  bool RaiseStat(Stat stat, float percent, bool ofBorn) override;

  // The unit that a barracks trains.
  std::string_view RoleId() const { return PropertyTemp ? std::string_view(PropertyTemp->roleID) : std::string_view(); }
  // There is room again for a unit that a barracks waited with.
  virtual void OnCanSpawnRole() {}

  void OnCreated() override;
  void OnDestroyed() override;

 protected:
  // Its period has passed. False to be asked again at the next tick.
  virtual bool ShouldPerformLogic() { return true; }
  virtual void PerformLogic() {}
  virtual void TakeDamage(const Hit& hit);
  void Pay(int coins);
  // Begins a period that has so many seconds left.
  void BeginPeriod(float secondsLeft);
  // How much of its present work is done, for the player's buildings.
  void ShowProgress(float progress);
  // It could work, and stands still at its limit.
  virtual bool IsFull() { return false; }

  double logicTime_ = 0, FrontTime = 0;

 private:
  struct Born {
    int attack = 0, maxHp = 0;
    float range = 0, spawnTime = 0;
  };
  Born born_;
  double lastRealTime_ = 0, lastSynergyCoin_ = 0;
  // Set up; hits before that don't count.
  bool initEnd_ = false;
};

// By the types of their rows; "main" is a main tower.
struct ArchitectureTypes : engine::Registry<ArchitectureTypes, ArchitectureBehaviour* (*)(engine::SceneObject&)> {};
template <class T>
ArchitectureBehaviour* AddArchitecture(engine::SceneObject& object) {
  return object.Add<T>();
}

}  // namespace GameModule

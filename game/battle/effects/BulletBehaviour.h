#pragma once

#include <functional>
#include <vector>

#include "game/battle/effects/EntityBase.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

// What every projectile is launched with.
struct Shot {
  EntityBase* target = nullptr;
  // Where it flies without a target.
  std::optional<engine::Vec3> point = {};
  // Dealt to whom it meets.
  int attack = 0;
  bool isEnemy = false;
  // Magic flies slowly.
  bool isEffBullet = false;
  EntityBase* fireObj = nullptr;
  bool isLand = false;
  DataModule::CardFettersType fettersType = DataModule::CardFettersType::Orcs;
  // Credited with the damage; and whether a building shot it.
  std::string id;
  bool isBuild = false;
  // No wall stops it.
  bool excludeWall = false;
};

// An arrow, bullet or ball that flies at one target and goes back to its pool when it has arrived. Taken by Launch,
// which leaves nothing of an earlier flight.
class BulletBehaviour : public engine::Component {
 public:
  // Of the template's own kind; none without a template.
  static BulletBehaviour* Launch(const AssetsModule::Template& missile, engine::Vec3 from, const Shot& shot);
  // Of another kind than the plain one.
  template <class T>
  static T* LaunchAs(const AssetsModule::Template& missile, engine::Vec3 from, const Shot& shot) {
    engine::SceneObject* object = Take(missile, from);
    if (!object) return nullptr;
    T* bullet = nullptr;
    // One template may serve several kinds; only one of them flies it.
    for (engine::Component* component : object->Components()) {
      auto* known = dynamic_cast<BulletBehaviour*>(component);
      if (!known) continue;
      const bool wanted = typeid(*known) == typeid(T);
      known->SetEnabled(wanted);
      if (wanted) bullet = static_cast<T*>(known);
    }
    if (!bullet) bullet = object->Add<T>();
    bullet->Begin(shot);
    return bullet;
  }

  // Called when it hits, while it still stands where it did; not for one that a swordsman turned back.
  // Nothing for one that is back already.
  void AddCallBack(std::function<void()> callBack) {
    if (flying_) callbacks_.push_back(std::move(callBack));
  }

  void OnTick() override;

 protected:
  void Begin(const Shot& shot);
  // What a kind does at its launch, in each frame, and at its target.
  virtual void OnLaunched() {}
  virtual void BulletLogic();
  virtual void BulletDamageLogic();

  // To the pool.
  void End();
  Hit Blow() const;
  // Towards a point, so far as one frame brings it; true when it is there.
  bool FlyTo(engine::Vec3 point, float speed);
  float Speed() const;
  // Hits all within the radius, each twice as hard by this chance. The callbacks run for each of them.
  void Explode(float radius, float critObb = 0);
  void RunCallBacks();

  Shot shot_;
  engine::Life<EntityBase> target_, fireObj_;
  // Where it flies, also once the target is gone.
  engine::Vec3 endPos_;
  bool aimed_ = false;
  DataModule::AtkWayType atkWayType_ = DataModule::AtkWayType::Remote;

 private:
  static engine::SceneObject* Take(const AssetsModule::Template& missile, engine::Vec3 from);
  // A swordsman may turn it back.
  bool Rebound(EntityBase& target);
  bool HitsWall(engine::Vec3 from);

  std::vector<std::function<void()>> callbacks_;
  bool flying_ = false;
};

}  // namespace GameModule

#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Registry.h"
#include "engine/task/Waits.h"
#include "game/battle/units/SpawnOrder.h"
#include "game/presentation/SceneTemplates.h"

namespace DataModule {
struct GlobalPropInfo;
}

namespace GameModule {

class RoleBehaviour;

// One use of an artifact. The kinds enter themselves into PropTypes and say in Act what happens; whatever they put onto
// the board or lend to units goes when that is over, or when the battle ends before.
//
//   class HealToItemProp final : public PropBase {
//     engine::Task<> Act() override {
//       Put(co_await Load("HealToItemPropCollider"), PlantingPoint());
//       co_await EverySecond(num2, [this] { ... });
//     }
//   };
class PropBase : public engine::Tracked {
 public:
  ~PropBase() override;

  std::string propId;
  const DataModule::GlobalPropInfo* info = nullptr;
  bool isEnemy = false;
  int level = 1, star = 0;
  // What the level and the stars make of it. Newer rules turn both round for the older artifacts, which `num1` hides:
  // there it is the effect, and `num2` for how long, how far or on how many.
  float num1 = 0, num2 = 0;

  void InitLevel();
  // Of a column; the first one for a lower index, the last one for a higher one.
  static float ValueAt(const std::string& column, int index);
  // Once. Where it was aimed, on the ground, if it was.
  void Use(std::optional<engine::Vec3> aim);
  // Nothing happens any more.
  void GameEnd();
  // How many it calls or takes.
  virtual int Count() const { return 0; }

  // Both hold for a whole run.
  static bool HasNewRules();
  static bool HasSecondNewRules();

 protected:
  virtual engine::Task<> Act() = 0;

  // --- When it is over, the last first
  void AtEnd(std::function<void()> undo) { undo_.push_back(std::move(undo)); }
  // Stands on the board until then. None without a template.
  engine::SceneObject* Put(const AssetsModule::Template& thing, engine::Vec3 place);

  // Shows on the ground, in its side's colour, how far it reaches: until then, or for some seconds.
  engine::SceneObject* MarkArea(engine::Vec3 place, float radius);
  engine::Task<> MarkAreaFor(double seconds, engine::Vec3 place, float radius);

  // --- For Act
  // By the name of what it shows; none where there is nothing.
  static engine::Task<AssetsModule::Template> Load(std::string name);
  // At once, and again as long as there are seconds left.
  engine::Task<> EverySecond(float seconds, std::function<void()> beat);
  // For what stays as long as the battle.
  static auto Forever() {
    return engine::Until([] { return false; });
  }
  // The living whom it is for.
  std::vector<RoleBehaviour*> Targets() const;
  std::vector<RoleBehaviour*> Units(bool ofEnemy) const;
  // A side's main tower, or what stands nearest to where it stood.
  struct BornPosition {
    engine::Vec3 place;
    bool isMainTower;
  };
  static BornPosition GetBornPosition(bool isEnemy);
  engine::Vec3 Born() const { return GetBornPosition(isEnemy).place; }
  // Where things grow: as aimed, or in front of the main tower.
  engine::Vec3 PlantingPoint() const;
  // At the main tower, in "Green", "Blue", "Purple" or "Yellow".
  void ShowCircle(const char* colour) const { ShowCircle(colour, Born(), 3); }
  static void ShowCircle(const char* colour, engine::Vec3 place, float scale);
  // By the sound's name.
  static void PlaySound(const char* name);
  // A skeleton or another of the dead, without a card.
  SpawnOrder Undead(StrConstants::UnitName unit, DataModule::RareLevel rareLevel, int cardLevel,
                    engine::Vec3 place) const;

  std::optional<engine::Vec3> aim_;

 private:
  engine::Task<> Run();
  void End();

  std::vector<std::function<void()>> undo_;
};

// By the ids of their rows.
struct PropTypes : engine::Registry<PropTypes, std::unique_ptr<PropBase> (*)()> {
  // Some came with the newer rules.
  static bool Has(std::string_view id);
};
template <class T>
std::unique_ptr<PropBase> MakeProp() {
  return std::make_unique<T>();
}

}  // namespace GameModule

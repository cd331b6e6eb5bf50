#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Ref.h"
#include "engine/base/Vec.h"
#include "game/battle/effects/FloatingTextConfig.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class EntityBase;

// The numbers that fly up where something is hit, the bars that show what is left of it, and the rings of the player's
// buildings at work. All of them are plain records, drawn over the board in one go by a FloatingTextLayer.
class FloatingTextManager : public ToolModule::ManagerBase<FloatingTextManager> {
 public:
  engine::Task<> Init() override;
  // How numbers look, and bars.
  static inline FloatingTextConfig floatingTextConfig, floatingTextBgConfig;
  static inline FloatingTextFontConfig floatingTextFontConfig;

  void ShowDamageText(const EntityBase& target, int damage);
  void ShowHealText(const EntityBase& target, int number);
  // Digits and the letters of "miss".
  void ShowText(const EntityBase& target, std::string_view text, std::optional<engine::Colour> colour = {});
  void UpdateHp(const EntityBase& target, int hp, int maxHp);
  // Its bar fades away, as when it falls or is whole again; until that is over no new one comes.
  void RemoveTextByTarget(const EntityBase& target);
  // At once.
  void HideHpImmediately(const EntityBase& target);
  // The ring over a building at work, from 0 to 1.
  void UpdateBuildingProgress(const EntityBase& building, float progress);
  void RemoveBuildingProgress(const EntityBase& building);
  void CleanAllDamageText();

  static engine::Colour GetDamageTextColor(bool isEnemy, bool isHeal);

  void OnTick() override;

  // --- What is shown now, for the layer
  struct Number {
    char text[12];
    engine::Colour colour;
    // Where it begins, and where it drifts.
    engine::Vec3 place, drift;
    float age = 0;
    bool isHeal = false;
    // At this age.
    float Alpha() const;
    float Scale() const;
    engine::Vec3 Offset() const;
  };
  struct Bar {
    const EntityBase* owner = nullptr;
    engine::Ref<const EntityBase> target;
    // Over its head; over that of one who has fallen it stays.
    engine::Vec3 place;
    bool isEnemy = false;
    // What is left, and what was lost a moment ago: that waits, and then follows.
    float progress = 1, ghost = 1, ghostSpeed = 0, ghostWaits = 0;
    // Since the last change, and since it began to fade for good; below 0 before that.
    float age = 0, dying = -1;
    float Alpha() const;
    void Change(float to);
    void FollowGhost(float step);
  };
  struct Ring {
    const EntityBase* owner = nullptr;
    engine::Ref<const EntityBase> target;
    float progress = 0;
  };
  const std::vector<Number>& Numbers() const { return numbers_; }
  const std::vector<Bar>& Bars() const { return bars_; }
  const std::vector<Ring>& Rings() const { return rings_; }

 private:
  Bar* BarOf(const EntityBase& target);
  void Add(const EntityBase& target, std::string_view text, engine::Colour colour, bool isHeal);
  // Tells others when there is something to be seen, and when that has gone.
  void SetShown(bool shown);

  std::vector<Number> numbers_;
  std::vector<Bar> bars_;
  std::vector<Ring> rings_;
  bool shown_ = false;
};

}  // namespace GameModule

#pragma once

#include "engine/ui/Pointer.h"
#include "game/ui/bindings/SkillItemComponents.h"

namespace DataModule {
struct GlobalPropInfo;
}
namespace GameModule {
class CameraMoveBehaviour;
class HexBehaviour;
}  // namespace GameModule

namespace UIModule {

class GamePanel;

// The button of the player's artifact. By the newer rules opened tiles charge it, up to three times, and it is dragged
// to where it shall strike; by the older ones it is ready once, after half a minute, and a tap fires it.
class SkillItem : public SkillItemComponents, public engine::PressHandler, public engine::DragHandler {
 public:
  // For the battle that begins.
  void Init(const DataModule::GlobalPropInfo& info);
  // From now on it only shows how far the opponent's artifact is.
  void InitEnemy(const DataModule::GlobalPropInfo& info);
  // For developers.
  void CheatAddPropUseCount(int addCount);

  void OnCreated() override;
  void OnDisabled() override;
  void OnTick() override;
  void OnButtonExtendSkillItemClicked() override;

  void OnPointerDown(const engine::PointerEvent& pointer) override;
  void OnPointerUp(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override;

 private:
  void OnHexOpen(GameModule::HexBehaviour* hex);
  void ChargeByTime();
  void Gain();
  // How far it is from the last charge to the next one.
  float ShareOfCharge(int opened) const;
  void FillRing(float fill);
  void Refresh();
  void RefreshEnemyDisplay();
  // Why it cannot be fired now; tells the player.
  bool IsRefused();
  void Fire(engine::Vec3 place);
  void FlyFromTower();

  bool MayAim() const;
  void Aim(engine::Vec2 pixel);
  void ResetDrag();
  bool IsOver(engine::Vec2 pixel) const;
  GamePanel* Host() const;

  std::string propID;
  bool useFlipCharge = false, isEnemyDisplay = false;
  int canusedCount = 0, usedCount = 0, chargeCount = 0, flipCount = 0;
  bool isLock = false;
  float unlockTime = 0;
  // Of the circle that it strikes; below 0 for the whole board.
  float releaseRange_ = 0;

  bool isDragging = false;
  engine::Vec2 pressPixel_, lastPixel_;
  engine::Vec3 aim_;
};

}  // namespace UIModule

/*
 * Keeps one wall on a tile's edge from its rise to its end. InitInfo must give it its tile and
 * enter it in the wall registry; Wound then takes hits until less than one point of hp is left,
 * and OnDestroyed takes it out of the registry. Breaking, changing sides and destruction each tell
 * the pathfinding through the tile.
 */
#include "game/battle/board/StoneWallBehaviour.h"

#include "engine/tween/SceneTweens.h"
#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/presentation/EffectManager.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

void StoneWallBehaviour::OnCreated() {
  engine::Vec3 up = Object().Position();
  up.y = 0;
  engine::MoveTo(&Object(), up, 0.3f).SetEase(engine::Ease::InOutBounce);
}

void StoneWallBehaviour::InitInfo(int hp, GameModule::WallType type, bool isEnemy, HexBehaviour& parentHex) {
  this->hp = maxHp = hp;
  WallType = type;
  this->isEnemy = isEnemy;
  this->parentHex = &parentHex;
  BattleSpatialQueryService::Instance().Registry().walls.Add(*this);
}

void StoneWallBehaviour::Wound(const Hit& hit) {
  if (isDead || CheatManager::ShouldIgnoreBuildingDamage()) return;
  reflection.Apply(hit);
  hp -= hit.damage;
  if (isEnemy) BattleGameManager::Instance().RecordDamage(hit.id, hit.damage, hit.isBuild);
  ShowDamage(hit.damage);
  if (hp >= 1) return ShowHp(hp, maxHp);
  // Set before the event and the pathfinding notice below, so that IsStanding is already false for
  // whoever asks in answer to them. The object is only switched off here; it stays registered
  // until OnDestroyed.
  isDead = true;
  Object().SetActive(false);
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/GibletExplodeStone",
                                                     Object().Position() + engine::Vec3{0, 0.5f, 0}, {1, 1, 1});
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::StoneWallDestroy, &Object());
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::HasWallDestroy, parentHex.Get());
  NotifyHexPathfindingV1WallChanged();
}

void StoneWallBehaviour::ChangeIsEnemy(bool isEnemy) {
  if (this->isEnemy == isEnemy) return;
  this->isEnemy = isEnemy;
  NotifyHexPathfindingV1WallChanged();
}

void StoneWallBehaviour::UIHide() {
  isDead = true;
  RemoveHpUI();
}

void StoneWallBehaviour::OnDisabled() {
  RemoveHpUI();
}

void StoneWallBehaviour::OnDestroyed() {
  isDead = true;
  BattleSpatialQueryService::Instance().Registry().walls.Remove(*this);
  NotifyHexPathfindingV1WallChanged();
}

void StoneWallBehaviour::NotifyHexPathfindingV1WallChanged() {
  // The tile may be unset before InitInfo or gone before its wall, and then there is no path to
  // correct.
  if (parentHex) BoardPaths::WallChanged(*parentHex, WallType);
}

}  // namespace GameModule

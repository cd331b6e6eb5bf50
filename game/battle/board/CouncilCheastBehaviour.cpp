/*
 * Plays the opening of a chest and pays its coins to the side that took the tile. The trait puts
 * this behaviour and a grid area on the chest, and InitInfo has to set the sum before Open pays it
 * out. Open runs on its own as a coroutine: shake, lid, two effects, payment, and at last it
 * destroys the chest.
 */
#include "game/battle/board/CouncilCheastBehaviour.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/grid/PathGrid.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldPicture.h"
#include "game/ui/battle/UITextEffectManager.h"

using AssetsModule::EffectManager;
using engine::SceneObject;

namespace GameModule {
namespace {

const AssetsModule::SceneTemplates::Trait trait("chest", [](SceneObject& root, const engine::Asset&) {
  root.Add<CouncilCheastBehaviour>();
  // Only the older grid wants to be told when the way is free.
  root.Add<PathGridArea>()->SetEnabled(!HexPathRuntimeService::IsEnabled());
});

}  // namespace

// Types 0, 1 and 2 give 100, 200 and 300 coins; any other leaves coinNum as it is.
void CouncilCheastBehaviour::InitInfo(int boxType) {
  if (boxType >= 0 && boxType <= 2) coinNum = boxType * 100 + 100;
}

engine::Task<> CouncilCheastBehaviour::Open(bool isEnemy) {
  SceneObject* closed = Object().Child(0);
  engine::ShakePosition(closed, 0.5f, {0.08f, 0, 0}, 12);
  co_await engine::Seconds(0.5);

  engine::Log::Info("盖子动画");
  // Only the picture is turned off: the open chest is a child of this object and would stay hidden
  // if the whole object were inactive.
  closed->Get<WorldPicture>()->SetEnabled(false);
  SceneObject* open = closed->Child(0);
  open->SetActive(true);
  engine::PunchScale(open, {0.2f, 0.3f, 0.2f}, 0.6f);
  co_await engine::Seconds(1.2);
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/GoldCoinDirectional.prefab", Object().Position());
  co_await engine::Seconds(1.2);
  EffectManager::Instance().ShowEffect("EffectsBundle/Effects/RoleDead.prefab", Object().Position());

  if (isEnemy) {
    AIBehaviourManager::Instance().ChangeCoin(coinNum);
  } else {
    using namespace UIModule;
    UITextEffectManager::Instance().ShowTextEffect("<color=#FFFF00>+" + std::to_string(coinNum) + "</color>",
                                                   Object().Position(), TextEffImgType::Coin, 1,
                                                   PositionType::WorldPosition);
    BattleGameManager::Instance().ChangeCoin(coinNum);
  }
  // The area sits on the chest, so it has to be applied before that is destroyed.
  if (auto* area = Object().Get<PathGridArea>(); area->Enabled()) area->Apply();
  engine::Destroy(&Object());
}

}  // namespace GameModule

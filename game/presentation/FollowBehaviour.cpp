/*
 * Copies the target's position each frame and recycles its own object once the target's handle is
 * empty; being switched off clears the target, so a reused object does not follow the old one.
 */
#include "game/presentation/FollowBehaviour.h"

#include "game/presentation/ObjPoolManager.h"

namespace GameModule {

void FollowBehaviour::InitInfo(engine::SceneObject* follow) {
  followTransform = follow;
  SetEnabled(follow != nullptr);
}

void FollowBehaviour::OnCreated() {
  // A target set before creation keeps the component running.
  if (!followTransform) SetEnabled(false);
}

void FollowBehaviour::OnTick() {
  if (const engine::SceneObject* follow = followTransform.Get()) {
    Object().SetPosition(follow->Position());
  } else {
    AssetsModule::ObjPoolManager::Instance().Recycle(&Object());
  }
}

void FollowBehaviour::OnDisabled() {
  InitInfo(nullptr);
}

}  // namespace GameModule

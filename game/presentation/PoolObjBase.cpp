/*
 * Carries a pooled object through its uses. Join ties it to its pool once, then Appear and
 * Disappear take turns, each beginning a new life and telling the pool only when the object really
 * changes between out and at rest. As a new life also ends the watch, both join it again.
 */
#include "game/presentation/PoolObjBase.h"

#include <cmath>

#include "engine/task/Waits.h"
#include "game/presentation/ObjPool.h"

namespace AssetsModule {

void PoolObjBase::Watch::OwnerEnded() {
  // A new life ends it too; Appear joins again.
  if (!pooled.Alive() && pooled._ownerPool) pooled._ownerPool->Lose(pooled);
}

void PoolObjBase::Join(ObjPool& owner, int number) {
  _ownerPool = &owner;
  number_ = number;
  watch_.JoinOwner(*this);
  Init();
}

void PoolObjBase::Init() {
  _originalLocalScale = Object().LocalScale();
}

void PoolObjBase::Appear(float delayRecycleTime, bool active) {
  if (!_hadAppear) _ownerPool->NotifyObjectAppear(*this);
  _hadAppear = true;
  Object().BeginNextLife();
  watch_.JoinOwner(*this);
  // After BeginNextLife, which ends the wait of an earlier use; started before it, this wait would
  // end too. Cut to whole milliseconds: 1.2345 becomes 1.234.
  if (delayRecycleTime > 0) DelayDisappear(std::trunc(delayRecycleTime * 1000) / 1000).Forget();
  Object().SetActive(active);
}

engine::Task<> PoolObjBase::DelayDisappear(float seconds) {
  co_await engine::Seconds(seconds);
  Disappear();
}

void PoolObjBase::Disappear() {
  Object().SetActive(false);
  Object().SetLocalScale(_originalLocalScale);
  Object().BeginNextLife();
  watch_.JoinOwner(*this);
  // A second return tells the pool nothing, so the object is not listed twice.
  if (std::exchange(_hadAppear, false)) _ownerPool->NotifyObjectDisappear(*this);
}

}  // namespace AssetsModule

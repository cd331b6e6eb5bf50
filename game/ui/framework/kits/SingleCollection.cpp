/*
 * Holds the life of a flying item: Active reserves it, StartCollect sends it off, AddProgress
 * moves its clock, HideRender plays its ending and InActive frees it. The vanishing kinds can be
 * released before their ending is over, so they become free only after both have happened, in
 * either order.
 */
#include "game/ui/framework/kits/SingleCollection.h"

#include "engine/base/Clock.h"
#include "engine/task/Waits.h"
#include "engine/ui/Image.h"
#include "game/ui/framework/kits/VeyTween.h"

namespace QV::Heapflow {

using engine::Vec3;

void SingleCollection::Active() {
  IsActive = true;
  IsCollecting = false;
}

void SingleCollection::StartCollect(Vec3 startPosition, engine::SceneObject* endPointTrans, int value, float duration,
                                    float accelerate) {
  Object().SetPosition(startPosition);
  StartPosition = startPosition;
  EndPointTrans = endPointTrans;
  Value = value;
  Duration = duration;
  Accelerate = accelerate;
  IsCollecting = true;
  _time = 0;
  _speed = 1;
  // Shown only after the position is set, so a reused item does not appear at its old end.
  Object().SetActive(true);
}

void SingleCollection::InActive() {
  IsActive = false;
  Object().SetActive(false);
  if (!UseObjectPool) engine::Destroy(&Object());
}

void SingleCollection::AddProgress() {
  const float seconds = engine::Clock::DeltaTime();
  // Uses the speed from before this step. With steps of 0.1 seconds and an acceleration of 1, the
  // time goes to 0.1 and then to 0.21.
  _time += seconds * _speed;
  _speed += seconds * Accelerate;
}

void VanishingCollection::Active() {
  SingleCollection::Active();
  _isVanished = _isCanInActive = false;
  // The last ending may have left another scale, so each flight grows from nothing.
  Object().SetLocalScale(0);
  Vey::VeyTweenDoScale(Object(), {1, 1, 1}, 0.1f);
}

// For the last item to arrive the release comes first; the object then stays active, without which
// its ending would stand still. Earlier ones have often vanished by then and are freed here.
void VanishingCollection::InActive() {
  _isCanInActive = true;
  if (_isVanished) SingleCollection::InActive();
}

void VanishingCollection::Vanished() {
  _isVanished = true;
  if (_isCanInActive) SingleCollection::InActive();
}

void SingleCollection2D::Active() {
  VanishingCollection::Active();
  // Undoes the fade of the flight before.
  if (auto* image = Object().Get<engine::Image>()) image->SetAlpha(1);
}

void SingleCollection2D::HideRender() {
  constexpr float kSeconds = 0.3f;
  Vey::VeyTweenDoScale(Object(), {2, 2, 2}, kSeconds);
  // Both tweens last equally long, so one callback is enough to mark the end.
  Vey::VeyTweenDoFade(*Object().Get<engine::Image>(), 0, kSeconds).OnComplete([this] { Vanished(); });
}

void SingleCollection3D::Show(const char* child, bool shown) const {
  if (engine::SceneObject* part = Object().Find(child)) part->SetActive(shown);
}

void SingleCollection3D::Active() {
  VanishingCollection::Active();
  Show("Render", true);
  Show("Explosion", false);
}

void SingleCollection3D::AddProgress() {
  SingleCollection::AddProgress();
  constexpr float kDegreesPerSecond = 1080;
  if (engine::SceneObject* render = Object().Find("Render")) {
    // Three turns a second, or 18 degrees a tick at 60 ticks, however fast the item flies.
    render->Rotate({0, 1, 0}, kDegreesPerSecond * engine::Clock::DeltaTime());
  }
}

void SingleCollection3D::HideRender() {
  Explode().Forget();
}

engine::Task<> SingleCollection3D::Explode() {
  Show("Explosion", true);
  Show("Render", false);
  co_await engine::Seconds(1);
  Show("Explosion", false);
  Vanished();
}

}  // namespace QV::Heapflow

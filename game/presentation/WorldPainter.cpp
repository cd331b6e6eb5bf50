/*
 * Paints in two passes: everything in the world first enters the stage, which draws it together,
 * and then each thing may paint over that, layer by layer. HasChanged decides whether a painting
 * is needed, from what Paint noted the last time and what shows now.
 */
#include "game/presentation/WorldPainter.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Panels.h"
#include "game/presentation/IdleTime.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

void WorldPainter::OnEnabled() {
  StagePainter::OnEnabled();
  // The panels are given the address of camera_, so later views reach them without another call;
  // OnDisabled takes it back.
  engine::Panels::SetWorldCamera(&camera_);
}

void WorldPainter::OnDisabled() {
  engine::Panels::SetWorldCamera(nullptr);
  StagePainter::OnDisabled();
}

void WorldPainter::OnLateTick() {
  if (const auto* camera = Object().Get<SceneCamera>()) camera_ = camera->View();
}

bool WorldPainter::HasChanged() const {
  // At rest it is looked over now and then: what has come by itself is seen soon enough.
  constexpr double kLook = 0.25;
  if (IdleTime::Rests() && engine::Clock::RealTime() - paintedAt_ < kLook) return false;
  // After the last thing has gone, painted_ still asks for one more painting, which draws nothing
  // and clears it.
  return painted_ || ShowsSomething();
}

bool WorldPainter::ShowsSomething() {
  return std::ranges::any_of(WorldThing::All(), &WorldThing::Shows);
}

void WorldPainter::Paint(engine::DrawList& list) {
  painted_ = ShowsSomething();
  paintedAt_ = engine::Clock::RealTime();
  if (!painted_) return;
  const auto things = WorldThing::All();
  // The view is taken again here, so that both passes use the camera as it stands now.
  OnLateTick();
  stage_.Begin(camera_, &surroundings);
  for (WorldThing* thing : things) thing->Enter(stage_);
  stage_.Draw(list);
  using Over = WorldThing::Over;
  // The layers go outside and the things inside, so that prices come over the effects of every
  // thing.
  for (const Over over : {Over::Stage, Over::Effects, Over::Prices}) {
    for (WorldThing* thing : things) {
      if (thing->PaintsOver() == over) thing->Paint(list, camera_);
    }
  }
}

}  // namespace GameModule

#include "game/presentation/WorldPainter.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Panels.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

void WorldPainter::OnEnabled() {
  StagePainter::OnEnabled();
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
  return painted_ || ShowsSomething();
}

bool WorldPainter::ShowsSomething() {
  return std::ranges::any_of(WorldThing::All(), &WorldThing::Shows);
}

void WorldPainter::Paint(engine::DrawList& list) {
  painted_ = ShowsSomething();
  if (!painted_) return;
  const auto things = WorldThing::All();
  OnLateTick();
  stage_.Begin(camera_, &surroundings);
  for (WorldThing* thing : things) thing->Enter(stage_);
  stage_.Draw(list);
  using Over = WorldThing::Over;
  for (const Over over : {Over::Stage, Over::Effects, Over::Prices}) {
    for (WorldThing* thing : things) {
      if (thing->PaintsOver() == over) thing->Paint(list, camera_);
    }
  }
}

}  // namespace GameModule

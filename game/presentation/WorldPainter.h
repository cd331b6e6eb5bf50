#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Stage.h"
#include "engine/render/StagePainter.h"
#include "engine/render/Surroundings.h"

namespace GameModule {

// Puts the world on the screen, behind the panels, as the camera on its own object sees it. What is in the world tells
// it how it looks: see WorldThing.
class WorldPainter : public engine::StagePainter {
 public:
  // The sky, the fog and what else lies behind the world.
  engine::Surroundings surroundings;

  void Paint(engine::DrawList& list) override;
  // An empty world is not drawn at all.
  bool HasChanged() const override;

  void OnEnabled() override;
  void OnLateTick() override;
  void OnDisabled() override;

 private:
  static bool ShowsSomething();

  engine::Stage stage_;
  // What has gone must still be painted over.
  bool painted_ = false;
  double paintedAt_ = 0;
  // The panels that stand in the world read it too.
  engine::Camera camera_;
};

}  // namespace GameModule

#pragma once

#include <span>

#include "engine/scene/Component.h"

namespace engine {
class DrawList;
class Stage;
struct Camera;
}  // namespace engine

namespace GameModule {

// What lies on what, as the stage counts it; within one order, what is nearer to the camera lies on top.
struct WorldOrder {
  static constexpr int Land = -40, Ground = -30, Tile = -20, OnTile = -15, Shadow = -10, Standing = 0, Flying = 10,
                       Sign = 20, Bar = 30;
  // Of what lies below the figures, only the things on the open ground stand.
  static constexpr bool LiesFlat(int order) { return order < Standing && order != Ground; }
};

// Anything of the world that is seen: tiles, buildings, crowds, effects, bars. While it is active, the painter asks it
// for every picture, after all movement.
class WorldThing : public engine::Component {
 public:
  // Puts what stands or lies in the world onto the stage, which sorts everything. In any order.
  virtual void Enter(engine::Stage&) {}
  // Paints over all that is on the stage, in pixels: particles, trails, lines. Prices lie over them, bars and numbers
  // over those; of each, what was switched on last lies on top.
  virtual void Paint(engine::DrawList&, const engine::Camera&) {}
  // Whether there is anything of it to see. A world without needs no pictures.
  virtual bool Shows() const { return true; }

  // A derived class that has its own calls these.
  void OnEnabled() override;
  void OnDisabled() override;

  // --- For the painter
  enum class Over { Stage, Effects, Prices };
  virtual Over PaintsOver() const { return Over::Stage; }
  static std::span<WorldThing* const> All();

 private:
  std::size_t place_ = 0;
};

}  // namespace GameModule

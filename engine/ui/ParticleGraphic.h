#pragma once

#include "engine/render/Particles.h"
#include "engine/ui/UiPart.h"

namespace engine {

// Particles that come from an element, in units of the screen; what has been let go stays behind when the element
// moves.
class ParticleGraphic : public UiPart {
 public:
  Particles& Source() { return particles_; }
  // Played from the start on; switched off, nothing new comes.
  void SetPlaying(bool playing);

  void OnTick() override;
  void OnPaint(Painter& painter) override;

 private:
  Particles particles_;
};

}  // namespace engine

#pragma once

#include "engine/base/Colour.h"
#include "engine/render/Sprite.h"

namespace engine {

class DrawList;
struct Camera;

// What lies behind the world: an even colour, or a sky, and the fog before it.
struct Surroundings {
  Colour background = Colour::Rgb(0x515d6a);
  // Fades from its foot to its top, unless it has a picture, which fills the screen.
  bool sky = false;
  Colour skyBottom = Colour::Rgb(0xa5dfc0), skyTop = Colour::Rgb(0x62b5e8);
  Sprite skyPicture;
  // Exponential squared by distance. Figures and tiles stand before the fog, so it colours the background alone.
  bool fog = false;
  float fogDensity = 0.01f;
  Colour fogColour;

  void Draw(DrawList& list, const Camera& camera) const;
};

}  // namespace engine

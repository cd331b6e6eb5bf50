#pragma once

#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"

namespace engine {

inline Picture Drawn(Graphics& graphics, const DrawList& list) {
  graphics.Begin(Colour::Rgb(0));
  graphics.Draw(list);
  graphics.End();
  return graphics.Read();
}

// The colour at a pixel, counted from the lower left corner.
inline std::string At(const Picture& picture, int x, int yUp) {
  return picture.ColourAt(x, picture.height - 1 - yUp).Hex();
}

}  // namespace engine

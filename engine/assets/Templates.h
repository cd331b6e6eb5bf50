// What the catalogue tells of things on the board, as the renderer takes it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Clip.h"
#include "engine/render/Particles.h"

namespace engine {

struct Asset;
class Pictures;

// The movements of a figure, under their names ("Idle", "Attack"). Needs no picture and no graphics.
std::vector<Clip> ClipsOf(const Asset& figure, const Pictures& pictures);
// One kind of particles, as it plays once and as it plays on.
struct ParticleLayer {
  ParticleSettings once, on;
};
// What an effect lets fly, from below to above. It is empty where there is no such recipe.
std::vector<ParticleLayer> LayersOf(const Asset& effect, const Pictures& pictures);
// The paths of the children that the thing's rules look for.
std::vector<std::string> PartsOf(const Asset& thing);
// How a child of this name looks; most are mere places.
struct PartLooks {
  std::vector<ParticleLayer> layers;
  // What lies there and points where the part looks.
  Sprite missile;
  // Until the rules show it.
  bool hidden = false;
};
PartLooks LooksOfPart(std::string_view name, const Pictures& pictures);

}  // namespace engine

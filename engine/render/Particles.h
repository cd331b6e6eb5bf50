#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Dice.h"
#include "engine/base/Quat.h"
#include "engine/base/Vec.h"
#include "engine/render/Sprite.h"

namespace engine {

class DrawList;
class Stage;
struct Camera;

// What a source of particles is like. Lengths are in units of where it plays: the board's, or a panel's.
struct ParticleSettings {
  struct Range {
    float from = 0, to = 0;
  };

  Sprite sprite;
  bool additive = false;
  // Seconds of a round; a looping source begins the next one at once.
  float duration = 1;
  bool loop = false;
  // Particles a second, and for each unit that the source moves.
  float rate = 0, ratePerUnit = 0;
  // At once, at the beginning of a round.
  int burst = 0;
  int most = 500;

  // They begin within this radius and fly off within this angle of the source's own up; 180 is every way.
  float radius = 0, spread = 180;
  // All in one plane, the board's or the panel's.
  bool flat = false;
  Range life{1, 1}, speed{1, 1}, size{0.3f, 0.3f};
  // Degrees, and degrees a second.
  Range turn, spin;
  Vec3 pull;
  // Part of the speed that is lost in a second.
  float drag = 0;
  // Over a particle's life; the colour fades in and out in the given parts of it.
  Colour start, end;
  float sizeAtEnd = 1, fadeIn = 0, fadeOut = 0.3f;
  // They go with the source instead of staying where they were let go.
  bool attached = false;
  // They lie on the board, below whoever stands there: see Enter.
  bool lying = false;
};

// One source at play. Its chance is its own, so that what is seen never changes what is rolled in the rules.
class Particles {
 public:
  explicit Particles(const ParticleSettings& settings = {}, std::uint32_t seed = 1)
      : settings_(settings), dice_(seed) {}

  ParticleSettings& Settings() { return settings_; }
  const ParticleSettings& Settings() const { return settings_; }

  // From the beginning, unless it plays already.
  void Play();
  // No new ones; those in the air live on.
  void Stop() { playing_ = false; }
  void Clear() { particles_.clear(); }
  bool Playing() const { return playing_; }
  // Still to be seen, or about to be.
  bool Alive() const { return playing_ || !particles_.empty(); }
  int Count() const { return int(particles_.size()); }

  void Update(float seconds, Vec3 source, Quat rotation = {});

  // Those that lie, onto the stage.
  void Enter(Stage& stage, int order) const;
  // On the board; nothing of those that lie.
  void Draw(DrawList& list, const Camera& camera) const;
  // On a panel, in the list's units.
  void Draw(DrawList& list) const;

 private:
  struct Particle {
    Vec3 at, speed;
    float age, life, size, turn, spin;
  };
  Colour ColourOf(const Particle& particle) const;
  float Roll() { return dice_.Value(); }
  float Roll(ParticleSettings::Range range) { return range.from + (range.to - range.from) * Roll(); }
  void Emit(Vec3 source, Quat rotation);
  template <class Place>
  void DrawWith(DrawList& list, float pixelsPerUnit, Place place) const;

  ParticleSettings settings_;
  std::vector<Particle> particles_;
  Dice dice_;
  Vec3 source_;
  float time_ = 0, owed_ = 0;
  bool playing_ = false, begun_ = false;
};

}  // namespace engine

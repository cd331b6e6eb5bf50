#pragma once

#include "engine/render/Particles.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// Particles that come from where its object is, as large as that is scaled.
class WorldParticles : public WorldThing {
 public:
  // Plays whenever it is switched on, unless told to wait for Play.
  explicit WorldParticles(const engine::ParticleSettings& settings, bool playsAtOnce = true);

  // From the beginning; also those of all objects below.
  void Play();
  // The same as a steady stream, whatever they are otherwise, until they are switched off.
  void PlayUntilOff();
  // What is in the air lives on.
  void Stop();
  void Clear();
  bool IsPlaying() const { return particles_.Playing(); }
  // Those in the air.
  int Count() const { return particles_.Count(); }

  // What flies up once becomes a steady stream that goes with the object, or the other way round.
  void SetLooping(bool looping);
  bool Looping() const { return looping_; }
  // Particles a second of a stream, and for each unit that the object moves.
  float Rate() const { return stream_.rate; }
  void SetRate(float rate);
  void SetRateOverDistance(float rate);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnTick() override;
  void Paint(engine::DrawList& list, const engine::Camera& camera) override;

 private:
  void Apply();

  engine::ParticleSettings once_, stream_;
  engine::Particles particles_;
  float scale_ = 1;
  bool playsAtOnce_, looping_, untilOff_ = false;
};

}  // namespace GameModule

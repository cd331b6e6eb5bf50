#pragma once

#include "engine/assets/Templates.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// Particles that come from where its object is, as large as that is scaled.
class WorldParticles : public WorldThing {
 public:
  // Plays whenever it is switched on, unless told to wait for Play.
  explicit WorldParticles(const std::vector<engine::ParticleLayer>& layers, bool looping = false,
                          bool playsAtOnce = true);

  // From the beginning; also those of all objects below.
  void Play();
  // The same as a steady stream, whatever they are otherwise, until they are switched off.
  void PlayUntilOff();
  // What is in the air lives on.
  void Stop();
  void Clear();
  // Those in the air.
  int Count() const;

  // What flies up once becomes a steady stream that goes with the object, or the other way round.
  void SetLooping(bool looping);
  bool Looping() const { return looping_; }
  // What it lets fly, from below to above.
  std::vector<engine::ParticleLayer> Layers() const;
  // Particles a second of a stream, and for each unit that the object moves; of each kind.
  float Rate() const { return layers_.front().settings.on.rate; }
  float RateOverDistance() const { return layers_.front().settings.on.ratePerUnit; }
  void SetRateOverDistance(float rate);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnTick() override;
  void Enter(engine::Stage& stage) override;
  void Paint(engine::DrawList& list, const engine::Camera& camera) override;

 private:
  struct Layer {
    engine::ParticleLayer settings;
    engine::Particles particles;
  };
  void Apply();

  // From below to above; never empty.
  std::vector<Layer> layers_;
  float scale_ = 1;
  bool playsAtOnce_, looping_, untilOff_ = false;
};

}  // namespace GameModule

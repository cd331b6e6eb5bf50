#include "game/presentation/WorldParticles.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

using engine::ParticleSettings;

namespace GameModule {
namespace {

ParticleSettings::Range Scaled(ParticleSettings::Range range, float scale) {
  return {range.from * scale, range.to * scale};
}

}  // namespace

WorldParticles::WorldParticles(const ParticleSettings& settings, bool playsAtOnce)
    : once_(settings), stream_(settings), playsAtOnce_(playsAtOnce), looping_(settings.loop) {
  if (!settings.loop) {
    stream_.loop = stream_.attached = true;
    stream_.rate = float(settings.burst) / std::max(settings.life.to, 0.1f);
    stream_.burst = 0;
    stream_.fadeIn = 0.25f;
  }
  Apply();
}

void WorldParticles::Apply() {
  ParticleSettings& now = particles_.Settings();
  now = looping_ ? stream_ : once_;
  now.radius *= scale_;
  now.speed = Scaled(now.speed, scale_);
  now.size = Scaled(now.size, scale_);
  now.pull = now.pull * scale_;
}

void WorldParticles::SetLooping(bool looping) {
  if (std::exchange(looping_, looping) != looping) Apply();
}

void WorldParticles::SetRate(float rate) {
  stream_.rate = rate;
  Apply();
}

void WorldParticles::SetRateOverDistance(float rate) {
  stream_.ratePerUnit = rate;
  Apply();
}

void WorldParticles::Play() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) {
    each->particles_.Stop();
    each->particles_.Play();
  }
}

void WorldParticles::PlayUntilOff() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) {
    if (each->looping_) continue;
    each->untilOff_ = true;
    each->SetLooping(true);
  }
  Play();
}

void WorldParticles::Stop() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) each->particles_.Stop();
}

void WorldParticles::Clear() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) each->particles_.Clear();
}

void WorldParticles::OnEnabled() {
  WorldThing::OnEnabled();
  particles_.Stop();
  particles_.Clear();
  if (playsAtOnce_) particles_.Play();
}

void WorldParticles::OnDisabled() {
  WorldThing::OnDisabled();
  if (std::exchange(untilOff_, false)) SetLooping(false);
}

void WorldParticles::OnTick() {
  if (!particles_.Alive()) return;
  const engine::Affine& place = Object().World();
  if (const float scale = place.x.Length(); std::abs(scale - scale_) > 1e-3f) {
    scale_ = scale;
    Apply();
  }
  particles_.Update(engine::Clock::DeltaTime(), place.t, Object().Rotation());
}

void WorldParticles::Paint(engine::DrawList& list, const engine::Camera& camera) {
  particles_.Draw(list, camera);
}

}  // namespace GameModule

/*
 * Runs one or more particle layers that share a place, a scale and a mode, looping or once. The
 * settings as given are kept beside the particles, and Apply derives the working ones from them
 * whenever mode, scale or rate changes. Play, Stop and Clear reach all such components that
 * AllBelow finds from the object, while ticking and drawing concern only its own layers.
 */
#include "game/presentation/WorldParticles.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

using engine::ParticleSettings;

namespace GameModule {
namespace {

ParticleSettings::Range Scaled(ParticleSettings::Range range, float scale) {
  return {range.from * scale, range.to * scale};
}

}  // namespace

WorldParticles::WorldParticles(const std::vector<engine::ParticleLayer>& layers, bool looping, bool playsAtOnce)
    : playsAtOnce_(playsAtOnce), looping_(looping) {
  // No two of them look the same.
  static std::uint32_t seed = 0;
  for (const engine::ParticleLayer& layer : layers) layers_.push_back({layer, engine::Particles({}, ++seed)});
  // With no layers given, one with default settings is put in, so the list is not empty.
  if (layers_.empty()) layers_.emplace_back();
  Apply();
}

void WorldParticles::Apply() {
  for (Layer& layer : layers_) {
    ParticleSettings& now = layer.particles.Settings();
    // Starts from the kept settings each time, so that scales do not pile up: a radius of 0.5
    // becomes 1 at scale 2 and then 1.5 at scale 3, not 3.
    now = looping_ ? layer.settings.on : layer.settings.once;
    now.radius *= scale_;
    now.speed = Scaled(now.speed, scale_);
    now.size = Scaled(now.size, scale_);
    now.pull = now.pull * scale_;
  }
}

std::vector<engine::ParticleLayer> WorldParticles::Layers() const {
  std::vector<engine::ParticleLayer> layers;
  for (const Layer& layer : layers_) layers.push_back(layer.settings);
  return layers;
}

void WorldParticles::SetLooping(bool looping) {
  if (std::exchange(looping_, looping) != looping) Apply();
}

void WorldParticles::SetRateOverDistance(float rate) {
  // Written to the kept settings, since Apply would overwrite a change made to the working ones.
  // It belongs to the looping mode and has no effect while playing once.
  for (Layer& layer : layers_) layer.settings.on.ratePerUnit = rate;
  Apply();
}

void WorldParticles::Play() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) {
    for (Layer& layer : each->layers_) {
      layer.particles.Stop();
      layer.particles.Play();
    }
  }
}

void WorldParticles::PlayUntilOff() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) {
    // Those that loop anyway are left unmarked, or OnDisabled would turn them into ones that play
    // once.
    if (each->looping_) continue;
    each->untilOff_ = true;
    each->SetLooping(true);
  }
  // Comes after the change of mode, so that all of them start with their looping settings.
  Play();
}

void WorldParticles::Stop() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) {
    for (Layer& layer : each->layers_) layer.particles.Stop();
  }
}

void WorldParticles::Clear() {
  for (WorldParticles* each : Object().AllBelow<WorldParticles>()) {
    for (Layer& layer : each->layers_) layer.particles.Clear();
  }
}

int WorldParticles::Count() const {
  int count = 0;
  for (const Layer& layer : layers_) count += layer.particles.Count();
  return count;
}

void WorldParticles::OnEnabled() {
  WorldThing::OnEnabled();
  for (Layer& layer : layers_) {
    // An object used again must not show particles from its last time, so each layer is emptied
    // before it may play.
    layer.particles.Stop();
    layer.particles.Clear();
    if (playsAtOnce_) layer.particles.Play();
  }
}

void WorldParticles::OnDisabled() {
  WorldThing::OnDisabled();
  // Undoes PlayUntilOff, so that the next time it plays once again.
  if (std::exchange(untilOff_, false)) SetLooping(false);
}

void WorldParticles::OnTick() {
  const engine::Affine& place = Object().World();
  // The scale is followed while it runs; differences up to a thousandth are passed over, which
  // spares Apply for mere rounding.
  if (const float scale = place.x.Length(); std::abs(scale - scale_) > 1e-3f) {
    scale_ = scale;
    Apply();
  }
  for (Layer& layer : layers_) {
    // Layers with nothing alive are skipped. The others advance by the game's time, from the
    // object's present place and rotation.
    if (layer.particles.Alive()) layer.particles.Update(engine::Clock::DeltaTime(), place.t, Object().Rotation());
  }
}

void WorldParticles::Enter(engine::Stage& stage) {
  // Each layer is offered twice: here to the stage, one step below the shadows, and in Paint to
  // the draw list.
  for (const Layer& layer : layers_) layer.particles.Enter(stage, WorldOrder::Shadow - 1);
}

void WorldParticles::Paint(engine::DrawList& list, const engine::Camera& camera) {
  for (const Layer& layer : layers_) layer.particles.Draw(list, camera);
}

}  // namespace GameModule

/*
 * Shows particle effects made for the board on a panel. ShowEffectOver loads the template, Play
 * reads its layers and sets up a root at the middle of the element, and AddTo makes one graphic
 * for each layer with its sizes turned into panel units. The PanelSparks on the root then watches
 * the graphics and destroys the root when none is alive.
 */
#include "game/presentation/PanelSparks.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/ParticleGraphic.h"
#include "engine/ui/Sizing.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/WorldParticles.h"

using engine::ParticleGraphic;
using engine::ParticleLayer;
using engine::ParticleSettings;
using engine::SceneObject;

namespace AssetsModule {

// Loading takes time, so the element is held by a Life handle and asked again afterwards: if it is
// gone or hidden by then, nothing plays.
static engine::Task<> Load(std::string assetPath, engine::Life<SceneObject> element, float scale) {
  const auto effect = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(assetPath);
  if (effect && element && element->ActiveInTree()) PanelSparks::Play(*effect, *element, scale);
}

void ShowEffectOver(std::string_view assetPath, SceneObject* element, float scale) {
  if (element) Load(std::string(assetPath), element, scale).Forget();
}

// `kind` picks which settings of a layer are used, as Play does with `once`.
void PanelSparks::AddTo(SceneObject& root, const std::vector<ParticleLayer>& layers,
                        ParticleSettings ParticleLayer::*kind, float unit) {
  for (const ParticleLayer& layer : layers) {
    SceneObject* object = SceneObject::Create("Sparks", &root);
    object->SetRect({});
    auto* sparks = object->Add<ParticleGraphic>();
    ParticleSettings& settings = sparks->Source().Settings();
    // A copy, so the scaling below leaves the layer as it was.
    settings = layer.*kind;
    settings.flat = true;
    settings.attached = settings.lying = false;
    // Radius, pull, speed and size are lengths and grow with unit: at 90, a radius of 0.5 becomes
    // 45.
    settings.radius *= unit;
    settings.pull = settings.pull * unit;
    for (ParticleSettings::Range* range : {&settings.speed, &settings.size}) {
      *range = {range->from * unit, range->to * unit};
    }
    sparks->SetPlaying(true);
  }
}

void PanelSparks::Play(const engine::SceneTemplate& effect, SceneObject& element, float scale) {
  // Made only to read its layers, so it is never switched on; they are copied before it is
  // destroyed.
  SceneObject* made = effect.Instantiate(nullptr, false);
  if (!made) return;
  std::vector<ParticleLayer> layers;
  for (const auto* particles : made->AllBelow<GameModule::WorldParticles>(true)) {
    for (const ParticleLayer& layer : particles->Layers()) layers.push_back(layer);
  }
  engine::Destroy(made);

  const engine::Canvas* canvas = engine::Canvas::RootOf(element);
  // Without a canvas above it, the element itself carries the effect.
  SceneObject& panel = canvas ? canvas->Object() : element;
  const engine::Rect area = element.LocalRect();
  // An effect is made for a tile, which is two units wide.
  const float unit = std::sqrt(area.width * area.height) / 2 * scale;
  SceneObject* root = SceneObject::Create("Effect", &panel);
  root->SetRect({});
  root->Add<engine::Sizing>()->SetFree(true);
  // The middle of the rect, which need not be the element's origin.
  root->SetPosition(element.ToWorld({area.x + area.width / 2, area.y + area.height / 2, 0}));
  AddTo(*root, layers, &ParticleLayer::once, unit);
  // If the effect had no layers, the first tick finds nothing alive and removes the root.
  root->Add<PanelSparks>();
}

void PanelSparks::OnTick() {
  for (auto* sparks : Object().AllBelow<ParticleGraphic>()) {
    if (sparks->Source().Alive()) return;
  }
  engine::Destroy(&Object());
}

// A hidden effect is not kept, so it does not go on when the panel is shown again.
void PanelSparks::OnDisabled() {
  engine::Destroy(&Object());
}

}  // namespace AssetsModule

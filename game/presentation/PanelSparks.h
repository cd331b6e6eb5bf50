#pragma once

#include "engine/assets/Templates.h"
#include "engine/scene/SceneTemplate.h"

namespace AssetsModule {

// Plays an effect of the board once over an element of a panel, as large as that is; a scale makes it larger or
// smaller. It takes no touches, and goes with the panel.
void ShowEffectOver(std::string_view assetPath, engine::SceneObject* element, float scale = 1);

// Effects of the board on panels.
class PanelSparks : public engine::Component {
 public:
  // One element for each layer, playing from now on; `unit` is how much of the panel a unit of the board takes.
  static void AddTo(engine::SceneObject& root, const std::vector<engine::ParticleLayer>& layers,
                    engine::ParticleSettings engine::ParticleLayer::*kind, float unit);
  // An effect's template, once, over all else in the element's panel.
  static void Play(const engine::SceneTemplate& effect, engine::SceneObject& element, float scale);

  // It ends with its last spark, or when its panel is hidden.
  void OnTick() override;
  void OnDisabled() override;
};

}  // namespace AssetsModule

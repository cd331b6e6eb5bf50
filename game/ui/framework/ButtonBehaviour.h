#pragma once

#include "engine/platform/Desktop.h"
#include "engine/scene/Component.h"

namespace UIModule {

// Gives a plain button the sound and the pulse of a click.
class ButtonBehaviour : public engine::Component {
 public:
  engine::Haptic clickVibrateLevel = engine::Haptic::LightImpact;

  void OnCreated() override;

 private:
  void Clicked();
};

}  // namespace UIModule

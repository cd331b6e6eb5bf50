#pragma once

#include "engine/scene/SceneObject.h"

namespace UIModule {

// Lets the text on its object rise and lean, from letter to letter.
class TMPPerspectiveText : public engine::Component {
 public:
  // Of the last letter, in units: how far its upper edge leans to the right, and how far it rises.
  float maxSkew = 30, maxHeightOffset = 50;

  void OnEnabled() override;
  void OnDisabled() override;
};

}  // namespace UIModule

#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"

namespace UIModule {

class TipPanel;

// Short messages that pop up in the middle of the screen and go by themselves.
class TipManager : public engine::Component {
 public:
  // Made on first use; outlives reloads of the scene.
  static TipManager& Instance();
  // The text as the player reads it.
  static void ShowTip(std::string_view text);

 private:
  engine::Ref<TipPanel> tipPanel;
};

}  // namespace UIModule

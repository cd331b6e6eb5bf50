#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Music and sounds.
class AudioManager : public ToolModule::ManagerBase<AudioManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // A sound of the screen, or of an object in the scene.
  void PlaySFX(std::string_view sfxPath, engine::SceneObject* target3D = nullptr, float pitch = 1, int priority = 0) {}
};

}  // namespace GameModule

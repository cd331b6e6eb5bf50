/*
 * Gives a button its click sound and vibration through a click handler of its own, added when the
 * component is created.
 */
#include "game/ui/framework/ButtonBehaviour.h"

#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "game/core/constants/AssetPaths.h"
#include "game/ui/framework/AudioManager.h"

namespace UIModule {

void ButtonBehaviour::OnCreated() {
  if (auto* button = Object().Get<engine::Button>()) button->OnClick().Add(this, &ButtonBehaviour::Clicked);
}

// What the button does must not hang on its sound.
void ButtonBehaviour::Clicked() {
  // A failure is logged and goes no further. If the sound throws, the vibration is skipped too.
  try {
    GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::ButtonClick);
    engine::Desktop::Shared().playHaptic(clickVibrateLevel);
  } catch (const std::exception& failure) {
    engine::Log::Error(failure.what());
  }
}

}  // namespace UIModule

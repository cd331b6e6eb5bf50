/*
 * Makes a button flip the music or sound switch in AudioManager. A click changes only the manager;
 * the manager then calls UpdateState, so the icon follows the real state, also when something else
 * flips the switch.
 */
#include "game/ui/framework/AudioBtnUI.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/ui/framework/AudioManager.h"

using GameModule::AudioManager;

namespace AudioModule {

void AudioBtnUI::OnCreated() {
  AudioManager& audio = AudioManager::Instance();
  // audioType is read here once for the registration, which also calls UpdateState at once and so
  // sets the first picture.
  if (audioType == AudioType::Sfx) {
    audio.RegisterOnSfxSwitch(this, &AudioBtnUI::UpdateState);
  } else {
    audio.RegisterOnBgmSwitch(this, &AudioBtnUI::UpdateState);
  }
  if (auto* button = Object().Get<engine::Button>()) button->OnClick().Add(this, &AudioBtnUI::OnClick);
}

void AudioBtnUI::UpdateState(bool isEnable) {
  const engine::SceneObject* icon = Object().Find("Icon");
  if (auto* image = icon ? icon->Get<engine::Image>() : nullptr) {
    image->SetPicture(isEnable ? switchOnSprite : switchOffSprite);
  }
}

void AudioBtnUI::OnClick() {
  if (audioType == AudioType::Sfx) {
    AudioManager::Instance().SwitchSfxEnable();
  } else {
    AudioManager::Instance().SwitchBgmEnable();
  }
}

}  // namespace AudioModule

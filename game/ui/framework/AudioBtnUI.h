#pragma once

#include <string>

#include "engine/base/EnumNames.h"
#include "engine/scene/Component.h"

namespace AudioModule {

// Makes a button the switch for music or for sounds; its child "Icon" shows the state.
class AudioBtnUI : public engine::Component {
 public:
  NAMED_ENUM_MEMBER(AudioType, Bgm, Sfx);

  AudioType audioType = AudioType::Bgm;
  // Names of pictures.
  std::string switchOnSprite, switchOffSprite;

  void UpdateState(bool isEnable);
  void OnClick();

  void OnCreated() override;
};

}  // namespace AudioModule

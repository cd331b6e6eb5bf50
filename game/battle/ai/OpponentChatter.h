#pragma once

#include <string_view>

#include "engine/scene/Component.h"

namespace GameModule {

// The opponent's emojis and phrases, as rare as a human's would be. Players may switch them off.
class OpponentChatter : public engine::Component {
 public:
  void OnCreated() override;
  // A battle begins.
  void Begin();
  // Now and then it says something by itself.
  void Chat(float deltaTime);

 private:
  static bool MayChat();
  // Nothing so soon after the last one.
  void Say(std::string_view event, int number);
  void BuildDestroyToSendEmojis();
  engine::Task<> SendWords(int number);
  engine::Task<> PlayerSendEmoji();

  float sinceRoll_ = 0, sinceMessage_ = 0;
  bool isReady_ = false;
  // One opponent in twenty never stops.
  bool isCrazy_ = false;
};

}  // namespace GameModule

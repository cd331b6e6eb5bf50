#pragma once

#include "engine/scene/Component.h"

namespace GameModule {

// Lets a decoration drift back and forth, a unit a second, turning every five seconds.
class DecorationAnimationBehaviour : public engine::Component {
 public:
  enum class MoveType { Horizontal, Vertical };
  explicit DecorationAnimationBehaviour(MoveType moveType = MoveType::Horizontal) : moveType(moveType) {}

  void OnCreated() override;
  void OnTick() override;

 private:
  MoveType moveType;
  // Forwards.
  bool ro = false;
  float ftime = 0;
};

}  // namespace GameModule

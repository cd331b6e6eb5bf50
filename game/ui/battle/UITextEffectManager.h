#pragma once

#include "game/core/startup/ManagerBase.h"

namespace UIModule {

enum class TextEffImgType { Null, Coin, Atk, Hp };
// How a place is meant: in the world, or on the panels.
enum class PositionType { WorldPosition, UIPosition };

// Texts that fly up from the board.
class UITextEffectManager : public ToolModule::ManagerBase<UITextEffectManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Grows to this scale, with a small picture beside it. Not seen yet.
  void ShowTextEffect(std::string text, engine::Vec3 position, TextEffImgType imgType, float endScale,
                      PositionType positionType) {}
};

}  // namespace UIModule

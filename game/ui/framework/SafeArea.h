#pragma once

#include "game/core/tools/RectTransformExtend.h"

namespace UIModule {

// Covers all of the screen that is surely seen.
class AutoFullSafeArea : public engine::Component {
 public:
  void Adapt() { ToolModule::RectTransformExtend::FullSafeArea(Object()); }
  void OnStarted() override { Adapt(); }
};

// Keeps an element that hangs on an edge inside of it.
class AutoSafeAreaAligner : public engine::Component {
 public:
  engine::Vec2 safeAreaPadding{50, 50};
  void Adapt() { ToolModule::RectTransformExtend::AlignToSafeArea(Object(), safeAreaPadding); }
  void OnStarted() override { Adapt(); }
};

}  // namespace UIModule

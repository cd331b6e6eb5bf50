#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace UIModule {

class TipPopUI;

// Holds the messages: the newest at its place, older ones further up. They are used again.
class TipPanel : public engine::Component {
 public:
  void ShowTip(std::string_view text);
  void Recycle(const TipPopUI& tip);

 private:
  TipPopUI* FreeTip();

  std::vector<engine::Ref<TipPopUI>> _tipPool, _activeTips;
};

}  // namespace UIModule

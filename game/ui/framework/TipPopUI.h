#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace UIModule {

class TipPanel;

// One message: it pops up, stays for a second and shrinks away.
class TipPopUI : public engine::Component {
 public:
  // Its second is not over yet.
  bool active = false;

  void Show(std::string_view str, TipPanel& panel);
  // Makes room for a newer one.
  void UpdatePos();

  void OnCreated() override;
  void OnTick() override;

 private:
  void Leave();

  engine::Ref<TipPanel> _tipPanel;
  engine::Vec2 _originPos;
  // Where it is on its way to.
  float goalY_ = 0;
  float _timer = 0;
  engine::Tween _tween;
};

}  // namespace UIModule

#pragma once

#include "engine/task/Waits.h"
#include "game/ui/bindings/GoldCardAnimationPanelComponents.h"

namespace UIModule {

// Celebrates a legendary card that a side has found. "GoldCardPanelBoolChange" tells that it is over.
class GoldCardAnimationPanel : public GoldCardAnimationPanelComponents {
 public:
  void OnCreated() override;
  // A GoldCardAniConfig.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

 private:
  engine::Task<> Play(bool isEnemy);
  void Fly(engine::SceneObject* element, engine::Vec2 from, engine::Vec2 to, engine::Vec2 toInNewArt);
  void GameEnd() {
    if (IsShowing()) Hide();
  }

  engine::CancelSource showing_;
};

}  // namespace UIModule

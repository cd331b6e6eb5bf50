#pragma once

#include "game/ui/battle/IHUDElement.h"
#include "game/ui/bindings/SpawnTimeProgressUIComponents.h"

namespace UIModule {

// Hangs over a building and shows how far it is with what it makes.
class SpawnTimeProgressUI : public SpawnTimeProgressUIComponents, public IHUDElement {
 public:
  void Init(engine::SceneObject* target, float yOffset) override;
  // From 0 to 1. It glides there, but begins a new cycle at once.
  void UpdateInfo(const PanelArgs& args) override;
  // Production stands still at its limit.
  void SetMaxActive(bool isShow);
  // The portrait of one of the player's cards comes up over the bar, and goes.
  void ImgDoShowAni(std::string id) { ShowPortrait(std::move(id)).Forget(); }
  void ImgDoHideAni();

  void OnTick() override;

 private:
  engine::Task<> ShowPortrait(std::string id);
  engine::Tween FadePortrait(float alpha);

  engine::Tween portrait_;
  float _originalYOffset = 0, _targetFillAmount = 0;
};

}  // namespace UIModule

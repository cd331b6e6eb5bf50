#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "game/presentation/CameraManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, SpawnTimeProgressUI);

namespace UIModule {

void SpawnTimeProgressUI::Init(engine::SceneObject* target, float yOffset) {
  Target = target;
  _originalYOffset = yOffset;
  ElementRect = &Object();
  LayerRect = Object().Parent();
  _targetFillAmount = ImageSpawnTimeProgress()->Fill();
}

void SpawnTimeProgressUI::UpdateInfo(const PanelArgs& args) {
  const auto fill = args.Get<float>(0);
  constexpr float kNewCycle = 0.1f;
  if (fill < _targetFillAmount - kNewCycle) ImageSpawnTimeProgress()->SetFill(fill);
  _targetFillAmount = fill;
  const auto* cameras = GameModule::CameraManager::Existing();
  const float ratio = cameras ? GameModule::CameraManager::Instance().GetUIScaleRatio() : 1;
  Object().SetLocalScale(ratio);
  YOffset = ratio * _originalYOffset;
}

void SpawnTimeProgressUI::SetMaxActive(bool isShow) {
  ObjectTxtMax()->SetActive(isShow);
}

void SpawnTimeProgressUI::OnTick() {
  constexpr float kSpeed = 10, kClose = 0.001f;
  engine::Image* bar = ImageSpawnTimeProgress();
  const float missing = _targetFillAmount - bar->Fill();
  if (std::abs(missing) < kClose) return;
  bar->SetFill(bar->Fill() + missing * engine::Clamp01(engine::Clock::DeltaTime() * kSpeed));
}

}  // namespace UIModule

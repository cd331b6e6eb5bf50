/*
 * Drives a progress bar and a portrait that fades in and out over it. UpdateInfo sets the goal and
 * the scale, and OnTick moves the bar towards that goal. Init has to come first, since it takes
 * the bar's present fill as the goal and stores the offset that UpdateInfo scales.
 */
#include "game/ui/framework/widgets/SpawnTimeProgressUI.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/tween/Tween.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/HeroCardManager.h"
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
  // A drop of more than 0.1 below the last goal is a new cycle: 0.95 to 0.05 jumps, while 0.5 to
  // 0.45 glides back.
  if (fill < _targetFillAmount - kNewCycle) ImageSpawnTimeProgress()->SetFill(fill);
  _targetFillAmount = fill;
  const auto* cameras = GameModule::CameraManager::Existing();
  const float ratio = cameras ? GameModule::CameraManager::Instance().GetUIScaleRatio() : 1;
  Object().SetLocalScale(ratio);
  // Worked out from the offset given to Init, so repeated updates do not add up.
  YOffset = ratio * _originalYOffset;
}

void SpawnTimeProgressUI::SetMaxActive(bool isShow) {
  ObjectTxtMax()->SetActive(isShow);
}

engine::Task<> SpawnTimeProgressUI::ShowPortrait(std::string id) {
  const auto card = GameModule::HeroCardManager::Instance().GetCardInfo(id);
  const auto* info = card ? card->GetInfo() : nullptr;
  if (!info) co_return;
  co_await ShowPicture(ImageImage(), info->IconSpritePath(card->level));
  // Switched on only after the wait, so the picture before it is not shown meanwhile.
  ObjectMask()->SetActive(true);
  FadePortrait(1);
}

void SpawnTimeProgressUI::ImgDoHideAni() {
  FadePortrait(0).OnComplete([this] { ObjectMask()->SetActive(false); });
}

engine::Tween SpawnTimeProgressUI::FadePortrait(float alpha) {
  constexpr float kSeconds = 0.5f;
  // Both directions share one tween; the old one must stop, or two would pull at the same alpha.
  portrait_.Kill();
  portrait_ = engine::Tween::To(CanvasGroupMask(), engine::CanvasGroup::kAlpha, {alpha}, kSeconds);
  return portrait_;
}

void SpawnTimeProgressUI::OnTick() {
  constexpr float kSpeed = 10, kClose = 0.001f;
  engine::Image* bar = ImageSpawnTimeProgress();
  const float missing = _targetFillAmount - bar->Fill();
  if (std::abs(missing) < kClose) return;
  // A frame of 0.02 s closes a fifth of the gap, so from 0 towards 1 the bar reaches 0.2, then
  // 0.36. The clamp keeps frames longer than 0.1 s from overshooting.
  bar->SetFill(bar->Fill() + missing * engine::Clamp01(engine::Clock::DeltaTime() * kSpeed));
}

}  // namespace UIModule

/*
 * Show places the text, resets it and lets it pop up, and OnTick then lifts and fades it until the
 * object goes back to ObjPoolManager, so an instance is reused and Show must reset what OnTick has
 * changed.
 */
#include "game/ui/framework/widgets/UITextEffect.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/tween/SceneTweens.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, UITextEffect);

namespace UIModule {

void UITextEffect::Show(std::string_view text, engine::Vec3 uiPosition, float endScale) {
  Object().SetPosition(uiPosition);
  Show(text, Object().RectPosition(), endScale);
}

void UITextEffect::Show(std::string_view text, engine::Vec2 anchorPos, float endScale) {
  engine::Dice& dice = engine::Dice::Seen();
  const auto x = static_cast<float>(dice.Range(-50, 50)), y = static_cast<float>(dice.Range(-50, 50));
  Object().SetRectPosition(anchorPos + engine::Vec2{x, y});
  // More than can be seen: it stays for a moment before it fades.
  _alpha = 2;
  UITextEffectCanvasGroup()->SetAlpha(_alpha);
  TextText()->SetText(text);
  Object().SetActive(true);
  // A pooled object may still carry the growth of its last use, which would fight with the new
  // one.
  engine::Tween::KillTarget(&Object());
  Object().SetLocalScale(0);
  engine::ScaleTo(&Object(), endScale, 0.4f).SetEase(engine::Ease::OutBack);
}

void UITextEffect::OnTick() {
  constexpr float kRise = 30, kFade = 2.5f;
  const float seconds = engine::Clock::DeltaTime();
  Object().SetRectPosition(Object().RectPosition() + engine::Vec2{0, kRise * seconds});
  // From 2 at 2.5 a second the text stays opaque for 0.4 seconds, while it grows, and is gone
  // after 0.8, 24 units higher.
  _alpha -= kFade * seconds;
  UITextEffectCanvasGroup()->SetAlpha(_alpha);
  if (_alpha <= 0) AssetsModule::ObjPoolManager::Instance().Recycle(&Object());
}

}  // namespace UIModule

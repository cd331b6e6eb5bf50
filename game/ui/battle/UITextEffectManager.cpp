/*
 * Puts texts and building cards over the board, using elements from a pool. Init loads three
 * templates, which the public methods then hand down: texts go through Show, which settles the
 * position, and both Show and the card method go through Take, which fetches the element and
 * raises its canvas. A request made before its template has arrived is dropped without an error.
 */
#include "game/ui/battle/UITextEffectManager.h"

#include "engine/ui/Canvas.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/UITool.h"
#include "game/ui/battle/DownCardUI.h"
#include "game/ui/framework/widgets/UITextEffect.h"

namespace UIModule {

using engine::SceneObject;
using engine::Vec3;

engine::Task<> UITextEffectManager::Init() {
  auto& assets = AssetsModule::AssetsManager::Instance();
  const std::string folder = "Prefabs/UI/PanelElements/";
  // The templates load one after another, so texts can already appear while the card template is
  // still on its way.
  textEffectPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "UITextEffect.prefab");
  textLocalizationEffectPrefab =
      co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "UITextLocalizationEffect.prefab");
  cardEffectPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "DownCardUI.prefab");
}

void UITextEffectManager::ShowTextEffect(std::string_view text, Vec3 position, TextEffImgType imgType, float endScale,
                                         PositionType positionType) {
  const SceneObject* element = Show(textEffectPrefab, text, position, endScale, positionType);
  if (!element) return;
  // Each picture is switched on or off on every call, because a pooled element may still carry the
  // choice of an earlier text. Null hides all three.
  element->Find("ImgCoin")->SetActive(imgType == TextEffImgType::Coin);
  element->Find("ImgAtk")->SetActive(imgType == TextEffImgType::Atk);
  element->Find("ImgHp")->SetActive(imgType == TextEffImgType::Hp);
}

void UITextEffectManager::ShowLocalizationTextEffect(std::string_view text, Vec3 position, float endScale,
                                                     PositionType positionType) {
  Show(textLocalizationEffectPrefab, text, position, endScale, positionType);
}

void UITextEffectManager::ShowCardUIEffect(DataModule::RareLevel rareLevel, const std::string& cardId, Vec3 position) {
  if (SceneObject* element = Take(cardEffectPrefab)) element->Get<DownCardUI>()->Init(rareLevel, cardId, position);
}

SceneObject* UITextEffectManager::Take(const AssetsModule::Template& prefab) {
  SceneObject* element = prefab ? AssetsModule::ObjPoolManager::Instance().GetFromPoolUI(prefab) : nullptr;
  if (!element) return nullptr;
  constexpr int kAboveTheBoard = 10;
  // The order is set on the parent's canvas, not on the element, so whatever else is drawn by that
  // canvas is raised too.
  if (auto* canvas = element->Parent()->Get<engine::Canvas>()) canvas->SetOrder(kAboveTheBoard);
  return element;
}

SceneObject* UITextEffectManager::Show(const AssetsModule::Template& prefab, std::string_view text, Vec3 position,
                                       float endScale, PositionType positionType) {
  SceneObject* element = Take(prefab);
  if (!element) return nullptr;
  auto* effect = element->Get<UITextEffect>();
  if (positionType == PositionType::UIPosition) {
    effect->Show(text, position, endScale);
  } else {
    // The conversion is relative to the parent, so the element has to be taken from the pool
    // first.
    effect->Show(text, ToolModule::UITool::WorldToUgui(position, *element->Parent()), endScale);
  }
  return element;
}

}  // namespace UIModule

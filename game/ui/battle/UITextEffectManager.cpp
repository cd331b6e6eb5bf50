#include "game/ui/battle/UITextEffectManager.h"

#include "engine/ui/Canvas.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/ui/framework/UITool.h"
#include "game/ui/framework/widgets/UITextEffect.h"

namespace UIModule {

using engine::SceneObject;

engine::Task<> UITextEffectManager::Init() {
  auto& assets = AssetsModule::AssetsManager::Instance();
  const std::string folder = "Prefabs/UI/PanelElements/";
  textEffectPrefab = co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "UITextEffect.prefab");
  textLocalizationEffectPrefab =
      co_await assets.LoadAssetAsync<engine::SceneTemplate>(folder + "UITextLocalizationEffect.prefab");
}

void UITextEffectManager::ShowTextEffect(std::string_view text, engine::Vec3 position, TextEffImgType imgType,
                                         float endScale, PositionType positionType) {
  const SceneObject* element = Show(textEffectPrefab, text, position, endScale, positionType);
  if (!element) return;
  element->Find("ImgCoin")->SetActive(imgType == TextEffImgType::Coin);
  element->Find("ImgAtk")->SetActive(imgType == TextEffImgType::Atk);
  element->Find("ImgHp")->SetActive(imgType == TextEffImgType::Hp);
}

void UITextEffectManager::ShowLocalizationTextEffect(std::string_view text, engine::Vec3 position, float endScale,
                                                     PositionType positionType) {
  Show(textLocalizationEffectPrefab, text, position, endScale, positionType);
}

SceneObject* UITextEffectManager::Show(const AssetsModule::Template& prefab, std::string_view text,
                                       engine::Vec3 position, float endScale, PositionType positionType) {
  SceneObject* element = prefab ? AssetsModule::ObjPoolManager::Instance().GetFromPoolUI(prefab) : nullptr;
  if (!element) return nullptr;
  constexpr int kAboveTheBoard = 10;
  const SceneObject& layer = *element->Parent();
  if (auto* canvas = layer.Get<engine::Canvas>()) canvas->SetOrder(kAboveTheBoard);
  auto* effect = element->Get<UITextEffect>();
  if (positionType == PositionType::UIPosition) {
    effect->Show(text, position, endScale);
  } else {
    effect->Show(text, ToolModule::UITool::WorldToUgui(position, layer), endScale);
  }
  return element;
}

}  // namespace UIModule

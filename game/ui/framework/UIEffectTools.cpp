/*
 * Gives elements a look and takes it away again, with the state kept in a component on the element
 * itself. The static calls sort out null elements and inactive profiles, then hand over to that
 * component, which has one RectTransformEffectState for each key. When it is destroyed, it clears
 * them all.
 */
#include "game/ui/framework/UIEffectTools.h"

namespace ToolModule {

using engine::SceneObject;

void UIEffectRuntimeState::SetEffect(std::shared_ptr<const IUIEffectProfile> profile, bool includeChildren) {
  // Reads the key before the next line moves the profile away.
  RectTransformEffectState& state = _effectStateMap[profile->EffectKey()];
  state.Apply(Object(), std::move(profile), includeChildren);
}

void UIEffectRuntimeState::ClearEffect(std::string_view effectKey) {
  // The cleared state stays in the map for the next SetEffect with this key.
  if (RectTransformEffectState* state = _effectStateMap.Find(effectKey)) state->Clear();
}

void UIEffectRuntimeState::OnDestroyed() {
  for (auto& [key, state] : _effectStateMap) state.Clear();
}

void UIEffectTools::SetGrayState(SceneObject* element, float grayAmount) {
  SetEffectProfile(element, std::make_shared<GrayEffectProfile>(grayAmount), false);
}

void UIEffectTools::SetGrayStateChildren(SceneObject* element, float grayAmount) {
  SetEffectProfile(element, std::make_shared<GrayEffectProfile>(grayAmount), true);
}

void UIEffectTools::ClearGrayState(SceneObject* element) {
  ClearEffectProfile(element, GrayEffectProfile::Key);
}

void UIEffectTools::SetEffectProfile(SceneObject* element, std::shared_ptr<const IUIEffectProfile> profile,
                                     bool includeChildren) {
  if (!element || !profile) return;
  // A grey amount of 0 or less ends here, and adds no component.
  if (!profile->IsActive()) return ClearEffectProfile(element, profile->EffectKey());
  element->GetOrAdd<UIEffectRuntimeState>()->SetEffect(std::move(profile), includeChildren);
}

void UIEffectTools::ClearEffectProfile(SceneObject* element, std::string_view effectKey) {
  if (!element) return;
  if (auto* state = element->Get<UIEffectRuntimeState>()) state->ClearEffect(effectKey);
}

}  // namespace ToolModule

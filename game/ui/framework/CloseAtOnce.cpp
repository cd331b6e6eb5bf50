/*
 * Closes panels without waiting for their animation, by taking the tween root away for the length
 * of one Hide.
 */
#include "game/ui/framework/CloseAtOnce.h"

#include "game/ui/framework/UIPanel.h"

namespace UIFramework {

void CloseAtOnce(UIPanel& panel) {
  // Without its root a panel goes at once.
  engine::SceneObject* root = panel.TweenRoot();
  engine::Tween::KillTarget(root);
  panel.SetTweenRoot(nullptr);
  // Named with its class, so an override of Hide is not run.
  panel.UIPanel::Hide();
  panel.SetTweenRoot(root);
}

void HideOrCloseAtOnce(UIPanel& panel) {
  const engine::Ref<UIPanel> hidden = &panel;
  panel.Hide();
  if (hidden && hidden->IsPlayTween() && !hidden->IsShrinking()) CloseAtOnce(*hidden);
}

}  // namespace UIFramework

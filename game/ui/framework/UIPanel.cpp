/*
 * Opens and closes panels, either at once or by scaling a tween root. Show and Hide start the
 * tween, and Opened or Close finishes the change when it completes. In between, IsPlayTween turns
 * further calls away, so no two tweens work against each other.
 */
#include "game/ui/framework/UIPanel.h"

#include <utility>

#include "engine/tween/SceneTweens.h"
#include "engine/ui/Canvas.h"
#include "game/data/tables/PanelConfig.h"
#include "game/ui/framework/ArrivingCells.h"

namespace UIFramework {

using engine::Ease;

namespace {

constexpr float kSeconds = 0.3f;

}  // namespace

void UIPanel::SetTweenRoot(engine::SceneObject* root) {
  m_TweenRoot = root;
  if (root) root->SetLocalScale(0);
}

void UIPanel::Unfold() {
  if (m_TweenRoot) m_TweenRoot->SetLocalScale(1);
}

engine::Canvas* UIPanel::Canvas() const {
  return Object().Get<engine::Canvas>();
}

engine::Task<> UIPanel::Show(PanelArgs args) {
  if (IsPlayTween()) co_return;
  if (panelConfig && panelConfig->blockTutorialTrigger) heldTutorials_.HoldFor(*this, Object().Name());
  const bool isPage = !m_TweenRoot && Canvas();
  // Must be asked before SetActive, which would make every page look as if it had been open
  // already.
  if (isPage && !Object().ActiveInTree()) LetCellsArrive(Object());
  Object().SetActive(true);
  if (auto* canvas = Canvas()) canvas->SetEnabled(true);
  if (!m_TweenRoot) co_return;
  m_isPlayTween = true;
  shrinks_ = false;
  tween_ = engine::ScaleTo(m_TweenRoot.Get(), 1, kSeconds);
  tween_.SetEase(Ease::OutBack).SetOwner(this).OnComplete([this] { Opened(); });
}

void UIPanel::Opened() {
  // A failing hook must not leave the panel locked.
  struct Unlock {
    bool& playing;
    ~Unlock() { playing = false; }
  } const unlock{m_isPlayTween};
  OnOpenAnimationComplete();
}

void UIPanel::Hide() {
  if (IsPlayTween()) return;
  // Let go as the shrinking starts, not when it ends.
  heldTutorials_.LetGo();
  if (!m_TweenRoot) return Close();
  m_isPlayTween = shrinks_ = true;
  tween_ = engine::ScaleTo(m_TweenRoot.Get(), 0, kSeconds);
  tween_.SetEase(Ease::InBack).SetOwner(this).OnComplete([this] {
    Close();
    // Unlocked before the hook runs, so that the hook can call Show again; under the lock that
    // call would do nothing.
    m_isPlayTween = false;
    OnHideAnimationComplete();
  });
}

void UIPanel::Close() {
  if (auto* canvas = Canvas()) canvas->SetEnabled(false);
  Object().SetActive(false);
}

}  // namespace UIFramework

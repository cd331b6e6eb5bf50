#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/BoundComponent.h"
#include "game/ui/framework/HeldTutorials.h"
#include "game/ui/framework/PanelArgs.h"
#include "game/ui/framework/TapGuard.h"

namespace engine {
class Canvas;
}
namespace DataModule {
struct PanelConfig;
}

namespace UIFramework {

// The base of every screen, popup and widget. Hand-written classes derive from their layout's binding, which derives
// from BoundPanel, which derives from this.
//
// A panel with a tween root grows and shrinks within 0.3 s; Show and Hide do nothing meanwhile. Without one it comes
// and goes at once.
class UIPanel : public engine::BoundComponent {
 public:
  using PanelArgs = UIFramework::PanelArgs;

  // Done at once; the panel may still be growing. Overrides call their base's first, then fill the panel.
  virtual engine::Task<> Show(PanelArgs args);
  virtual void Hide();

  // Only for panels with a tween root. A Hide from within OnOpenAnimationComplete does nothing.
  virtual void OnHideAnimationComplete() {}
  virtual void OnOpenAnimationComplete() {}

  // Brings what is shown up to date.
  virtual void UpdateInfo(const PanelArgs& args) {}
  // A command by name, for panels that know some.
  virtual void InvokeMethod(std::string_view methodName, const PanelArgs& args) {}
  // For layouts of the "short" kind: called when the panel is made.
  virtual void BindButtonEvent() {}

  // The child that grows and shrinks. It collapses at once, so that the first Show lets it grow; set it in OnCreated.
  engine::SceneObject* TweenRoot() const { return m_TweenRoot.Get(); }
  void SetTweenRoot(engine::SceneObject* root);
  // Growing or shrinking.
  bool IsPlayTween() const { return m_isPlayTween && tween_.IsActive(); }
  bool IsShrinking() const { return IsPlayTween() && shrinks_; }
  // Also while it shrinks.
  bool IsShowing() const { return Object().ActiveSelf(); }
  void Unfold() override;
  // The panel's own; null when it has none.
  engine::Canvas* Canvas() const;

  // The panel's row, set by the panel manager; null for those without one.
  const DataModule::PanelConfig* panelConfig = nullptr;
  void Init(const DataModule::PanelConfig* config) { panelConfig = config; }
  // For good. The panel manager makes the panel anew when it is asked for again.
  void UnloadObject() { engine::Destroy(&Object()); }

 protected:
  // For what must not happen twice at a time, as buying and claiming: Once([this] { return Buy(); }). While it runs,
  // further calls do nothing.
  template <class Work>
  bool Once(Work work) {
    return once_.Run(std::move(work));
  }

 private:
  void Opened();
  void Close();

  engine::Ref<engine::SceneObject> m_TweenRoot;
  engine::Tween tween_;
  bool m_isPlayTween = false, shrinks_ = false;
  // They wait until the panel is hidden, or gone.
  HeldTutorials heldTutorials_;
  TapGuard once_;
};

}  // namespace UIFramework

#pragma once

#include <functional>
#include <optional>

#include "engine/base/Vec.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

namespace GameModule {

class CameraControllerMoveBehaviour;

// What the city's forms share: a place that is there only while their page is shown, the camera over it, and the taps
// on what stands there.
class CityPage : public engine::Tracked {
 public:
  // Makes the place, hidden, and hears of the page from now on; then `changed` does.
  void Open(std::function<void(bool shown)> changed);
  engine::SceneObject* Root() const { return root_.Get(); }
  bool IsShown() const { return isShown_; }
  engine::Task<> CreateSea();
  engine::Task<> CreateCamera();
  CameraControllerMoveBehaviour* Camera() const;

  // What the finger has just tapped, a sign or a tile; null for nothing. To be asked in every frame.
  engine::SceneObject* Tapped();
  // A finger that is down no longer counts.
  void ForgetPointer() { pointerDown_.reset(); }

 private:
  void PageShown(bool shown);
  void ShowInBattle(bool active);
  void ShowRoot();
  engine::Task<> HideRootLater();

  std::function<void(bool shown)> changed_;
  engine::Ref<engine::SceneObject> root_;
  engine::Ref<CameraControllerMoveBehaviour> camera_;
  // The page is shown; no battle hides the place; the page's own parts move.
  bool isShown_ = false, isActive_ = true, moves_ = false;
  std::optional<engine::Vec2> pointerDown_;
};

}  // namespace GameModule

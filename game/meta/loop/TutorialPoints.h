// What the steps of tutorials point at: an element of a panel, an object of the scene, a place in the world.
#pragma once

#include <any>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Wayfinch {

// For components of scene objects that do something when a tutorial's tap reaches them.
struct ITutorialClick {
  virtual void OnTutorialClick() = 0;

 protected:
  ~ITutorialClick() = default;
};

// Places and sizes are units of the panels' space, the screen's middle at its origin.
class ITutorialPointInfo {
 public:
  virtual ~ITutorialPointInfo() = default;

  // What it covers on the screen; none while it is gone, hidden or out of sight.
  virtual std::optional<engine::Rect> Area() const = 0;
  // Whether a touch there counts as on it.
  virtual bool IsClickedInRange(engine::Vec2 place) const = 0;
  // Hands the tap on to it.
  virtual void OnClick() {}
  // For the battle's camera.
  virtual std::optional<engine::Vec3> TryGetWorldFocusPoint() const { return std::nullopt; }
  // Touches go on to what lies there by themselves.
  virtual bool IsReachedBelow() const { return true; }
};
using TutorialPoint = std::shared_ptr<ITutorialPointInfo>;
using TutorialPoints = std::vector<TutorialPoint>;

// An element by its path; found again after its panel has been made anew.
class TutorialPointRectTransInfo : public ITutorialPointInfo {
 public:
  explicit TutorialPointRectTransInfo(std::string path) : _path(std::move(path)) {}

  std::optional<engine::Rect> Area() const override;
  bool IsClickedInRange(engine::Vec2 place) const override;
  void OnClick() override;
  bool IsReachedBelow() const override { return false; }

 private:
  // Null while it is not shown.
  engine::SceneObject* Element() const;

  std::string _path;
  mutable engine::Ref<engine::SceneObject> _rectTrans;
};

// With a size of zero every tap counts as on it.
class TutorialPointWorldPosInfo : public ITutorialPointInfo {
 public:
  TutorialPointWorldPosInfo(engine::Vec3 worldPos, engine::Vec3 size) : _worldPos(worldPos), _halfSize(size * 0.5f) {}

  std::optional<engine::Rect> Area() const override;
  bool IsClickedInRange(engine::Vec2 place) const override;
  std::optional<engine::Vec3> TryGetWorldFocusPoint() const override { return _worldPos; }

 private:
  bool IsClickAnywhere() const { return _halfSize.SquaredLength() < 1e-10f; }
  // The box as the camera sees it.
  std::optional<engine::Rect> Seen() const;

  engine::Vec3 _worldPos, _halfSize;
};

class TutorialPointTransInfo : public ITutorialPointInfo {
 public:
  TutorialPointTransInfo(engine::SceneObject* trans, engine::Vec3 size) : _trans(trans), size_(size) {}

  std::optional<engine::Rect> Area() const override;
  bool IsClickedInRange(engine::Vec2 place) const override;
  void OnClick() override;
  std::optional<engine::Vec3> TryGetWorldFocusPoint() const override;
  // What takes the tap itself takes it alone: it is narrower than what counts as on it.
  bool IsReachedBelow() const override { return !Taker(); }

 private:
  ITutorialClick* Taker() const;
  TutorialPointWorldPosInfo Now() const { return {_trans->Position(), size_}; }

  engine::Ref<engine::SceneObject> _trans;
  engine::Vec3 size_;
};

}  // namespace Wayfinch

#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

namespace UIModule {
class RedDot_UI;
}

namespace Pipwork {

// Shows on its button or icon what waits there: "+ BadgeButton badge=SigninBtn" in a layout, or UpdateBadgeName. The
// dot is the child RedDot_UI; without one it gets its own.
class BadgeButton : public engine::Component {
 public:
  // The node to be bound; see SetBadge.
  std::string BadgeName;
  // Binding counts as a change for all that listen to the node.
  bool m_InvokeEnable = false;
  bool autoSetBadge = true;

  // Binds the named node; nothing when one is bound already.
  void SetBadge();
  void UpdateBadgeName(std::string newName);
  void CleanCallback();
  void UpdatePointObjAction(bool active);

  void OnCreated() override;
  void OnDestroyed() override { CleanCallback(); }

 private:
  UIModule::RedDot_UI* Dot(bool make);
  void OnBadgePointChanged();

  engine::Ref<UIModule::RedDot_UI> m_PointObj;
  bool hadSetBadge = false;
  std::string lastCallBackName;
};

}  // namespace Pipwork

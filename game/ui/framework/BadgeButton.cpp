/*
 * Shows a red dot on its object while the bound node's number is above 0. SetBadge registers with
 * PipworkService and remembers the name, and CleanCallback undoes exactly that. Each change of the
 * node leads through OnBadgePointChanged to UpdatePointObjAction, which finds, makes or hides the
 * dot.
 */
#include "game/ui/framework/BadgeButton.h"

#include "engine/ui/Layouts.h"
#include "engine/ui/Sizing.h"
#include "game/core/tools/StringTool.h"
#include "game/ui/framework/PipworkService.h"
#include "game/ui/framework/RedDot_UI.h"

namespace Pipwork {

using UIModule::RedDot_UI;

void BadgeButton::OnCreated() {
  if (autoSetBadge) SetBadge();
  // Hides a dot that the layout brought along when no node is bound.
  if (!hadSetBadge) UpdatePointObjAction(false);
}

RedDot_UI* BadgeButton::Dot(bool make) {
  if (m_PointObj) return m_PointObj.Get();
  for (engine::SceneObject* child : Object().Children()) {
    // Only direct children are searched. The find is kept until the dot is destroyed, and then the
    // search runs again.
    if (child->Alive()) m_PointObj = child->Get<RedDot_UI>();
    if (m_PointObj) return m_PointObj.Get();
  }
  if (make) {
    if (engine::SceneObject* made = engine::Layouts::Make("RedDot_UI", &Object())) {
      // At its corner, also on a button that lines up its words.
      made->Add<engine::Sizing>()->SetFree(true);
      m_PointObj = made->Get<RedDot_UI>();
    }
  }
  return m_PointObj.Get();
}

void BadgeButton::SetBadge() {
  if (hadSetBadge || ToolModule::StringTool::IsNullOrEmpty(BadgeName)) return;
  // Kept apart from BadgeName, which others may change while the node is bound; the callback must
  // be removed under the name it was added with.
  lastCallBackName = BadgeName;
  hadSetBadge = true;
  PipworkService::SetBadgeNodeCallback(BadgeName, true, this, &BadgeButton::OnBadgePointChanged, m_InvokeEnable);
  // Shows the present number at once instead of waiting for the next change.
  OnBadgePointChanged();
}

void BadgeButton::OnBadgePointChanged() {
  UpdatePointObjAction(PipworkService::GetNodeNumber(lastCallBackName) > 0);
}

void BadgeButton::UpdatePointObjAction(bool active) {
  // Most buttons never have anything to show.
  RedDot_UI* dot = Dot(active);
  // With nothing to show no dot is made, so there may be none to hide.
  if (!dot) return;
  dot->badgeName = lastCallBackName;
  dot->Object().SetActive(active);
  if (active) dot->UpdateInfo({});
}

void BadgeButton::UpdateBadgeName(std::string newName) {
  // The old node must be let go first, since SetBadge does nothing while one is bound. An empty
  // new name leaves the button unbound and its dot hidden.
  CleanCallback();
  BadgeName = std::move(newName);
  SetBadge();
  if (!hadSetBadge) UpdatePointObjAction(false);
}

void BadgeButton::CleanCallback() {
  hadSetBadge = false;
  if (lastCallBackName.empty()) return;
  PipworkService::SetBadgeNodeCallback(lastCallBackName, false, this, &BadgeButton::OnBadgePointChanged);
  lastCallBackName.clear();
}

}  // namespace Pipwork

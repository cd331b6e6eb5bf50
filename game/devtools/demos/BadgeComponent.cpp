/*
 * Shows the count of one node and lets two buttons change it. A press sends the new count to
 * PipworkService and leaves the labels alone; they are redrawn through the callback that Init
 * sets, so Init has to run first.
 */
#include "game/devtools/demos/BadgeComponent.h"

#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PipworkService.h"

PANEL_CLASS(Pipwork::Demo, BadgeComponent);

namespace Pipwork::Demo {

void BadgeComponent::Init(const std::string& name, bool isLeaf) {
  m_BadgeName = name;
  LabelNameText()->SetText(name);
  ObjectButtons()->SetActive(isLeaf);
  PipworkService::SetBadgeNodeCallback(name, true, this, &BadgeComponent::ShowNumber);
  // The callback tells of later changes; the count that is there already is drawn here.
  ShowCount(PipworkService::GetNodeNumber(name));
}

void BadgeComponent::OnButtonExtendAddPointButtonClicked() {
  BadgeComponentComponents::OnButtonExtendAddPointButtonClicked();
  PipworkService::InvokeNode(m_BadgeName, PipworkService::GetNodeNumber(m_BadgeName) + 1);
}
void BadgeComponent::OnButtonExtendSubPointButtonClicked() {
  BadgeComponentComponents::OnButtonExtendSubPointButtonClicked();
  const int count = PipworkService::GetNodeNumber(m_BadgeName);
  // A count of 0 stays 0.
  if (count > 0) PipworkService::InvokeNode(m_BadgeName, count - 1);
}

void BadgeComponent::ShowNumber(const BadgeNode& node) {
  ShowCount(node.PointNumber);
}
void BadgeComponent::ShowCount(int count) {
  ObjectPointObj()->SetActive(count > 0);
  LabelPointText()->SetText(m_ShowNumber ? std::to_string(count) : "!");
}

}  // namespace Pipwork::Demo

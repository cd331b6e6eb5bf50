#pragma once

#include <memory>
#include <vector>

#include "game/ui/bindings/MetaSwitchPanelComponents.h"
#include "game/ui/framework/PanelInterfaces.h"

namespace UIModule {

class IMetaSwitchBtn;
class MetaSwitchBottomLayout;

// The screen between battles: five pages beside each other, and below them the bar of tabs. The manager of the lobby
// decides which tab is shown. All pages stay active, so what only the shown one needs follows its Show and Hide.
class MetaSwitchPanel : public MetaSwitchPanelComponents, public UIFramework::IMetaSwitchPanel {
 public:
  // The first time it makes the tabs, and raises "MetaSwitchBtnInEnd".
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;

  void JumpToPage(std::string_view metaId, bool playAnim) override;
  void ShowChildPanel(std::string_view showEvent, PanelArgs args) override;
  void HideChildPanel(std::string_view hideEvent) override;
  UIFramework::UIPanel* TryGetChildPanel(std::string_view showOrHideEvent) const override;

  void OnCreated() override;

 private:
  void MakeButtons();

  std::vector<UIFramework::UIPanel*> pages_;
  std::vector<IMetaSwitchBtn*> _metaSwitchBtnList;
  std::unique_ptr<MetaSwitchBottomLayout> _bottomLayout;
};

}  // namespace UIModule

#pragma once

#include <string>
#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace UIModule {

class SubMetaSwitchBtn;

// Makes tabs of the switch buttons below its element, in their order: one is chosen, and looks it.
class TabButtonGroup : public engine::Component {
 public:
  struct TabButton {
    engine::Ref<SubMetaSwitchBtn> switchBtn;
    engine::Ref<engine::Image> bgImage, iconImage;
    engine::Sprite activeIcon, inactiveIcon;
  };

  int CurrentIndex() const { return _currentIndex; }
  void SelectTab(int index);
  // For code that shows the tab's page itself.
  void RefreshWithoutNotify(int index);
  // With the new index.
  engine::Callbacks<int>& OnTabChanged() { return onTabChanged_; }
  // Icons that change with the choice, in the element "Icon" of a tab.
  void SetIcons(int index, engine::Sprite active, engine::Sprite inactive);

  // --- For layouts
  void SetActiveSprite(const std::string& picture);
  void SetInactiveSprite(const std::string& picture);
  int _defaultIndex = 0;

  void OnCreated() override;
  // Whoever opened the page may have chosen already.
  void OnStarted() override {
    if (_currentIndex < 0) RefreshWithoutNotify(_defaultIndex);
  }

 private:
  bool Has(int index) const { return index >= 0 && index < static_cast<int>(_tabButtons.size()); }
  void UpdateLooks();

  engine::Sprite _activeBgSprite, _inactiveBgSprite;
  std::vector<TabButton> _tabButtons;
  int _currentIndex = -1;
  engine::Callbacks<int> onTabChanged_;
};

}  // namespace UIModule

/*
 * Gathers the switch buttons below its element into tabs and keeps their backgrounds and icons in
 * step with the chosen index. A tap runs SelectTab, which updates the looks, calls the listeners
 * and lets the page's cells arrive; RefreshWithoutNotify does only the first. Until OnCreated has
 * filled the list, Has refuses every index, so no choice made earlier is kept.
 */
#include "game/ui/framework/widgets/TabButtonGroup.h"

#include "engine/ui/UiSources.h"
#include "game/ui/framework/ArrivingCells.h"
#include "game/ui/framework/UIPanel.h"
#include "game/ui/framework/widgets/SubMetaSwitchBtn.h"

namespace UIModule {

void TabButtonGroup::SetActiveSprite(const std::string& picture) {
  _activeBgSprite = engine::UiSources::FindSprite(picture);
}

void TabButtonGroup::SetInactiveSprite(const std::string& picture) {
  _inactiveBgSprite = engine::UiSources::FindSprite(picture);
}

void TabButtonGroup::OnCreated() {
  for (SubMetaSwitchBtn* button : Object().AllBelow<SubMetaSwitchBtn>(true)) {
    // The tap handler captures this index, so the order of _tabButtons must not change afterwards.
    const int index = static_cast<int>(_tabButtons.size());
    const engine::SceneObject* icon = button->Object().Find("Icon");
    _tabButtons.push_back({button, button->Object().Get<engine::Image>(), icon ? icon->Get<engine::Image>() : nullptr});
    button->RegisterOnMouseDown(this, [this, index] { SelectTab(index); });
  }
}

void TabButtonGroup::SetIcons(int index, engine::Sprite active, engine::Sprite inactive) {
  // An index out of range throws here, whereas SelectTab ignores it.
  _tabButtons.at(index).activeIcon = std::move(active);
  _tabButtons.at(index).inactiveIcon = std::move(inactive);
  UpdateLooks();
}

void TabButtonGroup::SelectTab(int index) {
  if (!Has(index) || index == _currentIndex) return;
  // Comes before the listeners, so CurrentIndex already gives them the new tab, and one that
  // selects the same tab again ends at the check above.
  RefreshWithoutNotify(index);
  onTabChanged_(index);
  const engine::SceneObject* above = Object().Parent();
  if (auto* page = above ? above->GetAbove<UIFramework::UIPanel>() : nullptr) {
    UIFramework::LetCellsArrive(page->Object());
  }
}

void TabButtonGroup::RefreshWithoutNotify(int index) {
  if (!Has(index)) return;
  _currentIndex = index;
  UpdateLooks();
}

void TabButtonGroup::UpdateLooks() {
  for (std::size_t i = 0; i < _tabButtons.size(); ++i) {
    const TabButton& tab = _tabButtons[i];
    const bool active = static_cast<int>(i) == _currentIndex;
    const auto show = [](engine::Image& image, const engine::Sprite& sprite) {
      image.SetSprite(sprite);
      // Without a sprite the image is made invisible.
      image.SetAlpha(sprite ? 1 : 0);
    };
    if (tab.bgImage) show(*tab.bgImage, active ? _activeBgSprite : _inactiveBgSprite);
    if (!tab.iconImage) continue;
    show(*tab.iconImage, active ? tab.activeIcon : tab.inactiveIcon);
    tab.iconImage->Object().SetActive(static_cast<bool>(tab.iconImage->GetSprite()));
  }
}

}  // namespace UIModule

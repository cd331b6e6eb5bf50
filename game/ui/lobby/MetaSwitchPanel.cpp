/*
 * Lays five pages side by side in one wide strip and keeps the bar of tabs in step with it. Scroll
 * progress goes from the pager straight to the bottom layout, while a page picked by dragging goes
 * out as a global event. Orders to show or hide a page come in as event names, which are looked up
 * in a table whose rows stand in the order of the strip's children. OnCreated has to run first,
 * since it fills the list of pages and makes the bottom layout; the buttons wait for Show.
 */
#include "game/ui/lobby/MetaSwitchPanel.h"

#include "engine/base/Log.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Stillness.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalMetaModuleInfo.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/ui/framework/ArrivingCells.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/MeatScrollRectPageController.h"
#include "game/ui/lobby/MetaSwitchBtn.h"

PANEL_CLASS(UIModule, MetaSwitchPanel);

namespace UIModule {

using UIFramework::UIPanel;

namespace {

// What shows and hides the pages, from left to right.
constexpr std::string_view kPageEvents[][2] = {{Events::ShowShopPanel, Events::HideShopPanel},
                                               {Events::ShowHeroPanel, Events::HideHeroPanel},
                                               {Events::ShowMainPanel, Events::HideMainPanel},
                                               {Events::ShowUpgradeMainTowerPanel, Events::HideUpgradeMainTowerPanel},
                                               {Events::ShowAlliancePanel, Events::HideAlliancePanel}};

}  // namespace

void MetaSwitchPanel::OnCreated() {
  // Each page is as large as the screen, whatever its shape.
  constexpr auto kCount = static_cast<float>(std::size(kPageEvents));
  // With five pages the anchors run from 0 to 5, so the strip is five times as wide as its parent.
  // The page at place 2 then takes 0.4 to 0.6 of it, which is one parent's width.
  ObjectContent()->SetRect({.anchorMin = {0, 0}, .anchorMax = {kCount, 1}, .pivot = {0, 0.5f}, .size = {}});
  for (engine::SceneObject* page : ObjectContent()->Children()) {
    const auto place = static_cast<float>(pages_.size());
    page->SetRect({.anchorMin = {place / kCount, 0}, .anchorMax = {(place + 1) / kCount, 1}, .size = {}});
    page->SetActive(true);
    // Pages start in the same state that HideChildPanel leaves them in, until ShowChildPanel lifts
    // it.
    page->GetOrAdd<engine::Stillness>()->Set(true);
    // The place in this list is the row in kPageEvents, so the children must stand in that order.
    // A child without a UIPanel still takes its place as null, which keeps the later ones aligned.
    pages_.push_back(page->Get<UIPanel>());
  }
  _bottomLayout = std::make_unique<MetaSwitchBottomLayout>(ObjectBottomBackGround(), ObjectPitchOn());
  auto* pager = MeatScrollRectPageControllerScrollView();
  pager->OnPageProgressChanged.Add(_bottomLayout.get(), &MetaSwitchBottomLayout::UpdateByProgress);
  pager->OnDragPageSelected.Add(this, [](const std::string& metaId) {
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, metaId);
  });
}

engine::Task<> MetaSwitchPanel::Show(PanelArgs args) {
  co_await MetaSwitchPanelComponents::Show(std::move(args));
  if (_metaSwitchBtnList.empty()) {
    MakeButtons();
    // Or the first frame would show the first page, and all tabs in one place.
    engine::Panels::Layout();
    EventManager::Instance().TriggerEvent(Events::MetaSwitchBtnInEnd);
  }
  const std::string& shown = GameModule::MetaGameManager::Instance().CurrentId();
  // The bar is set by hand on each Show, as no scrolling need have happened that would report
  // progress.
  _bottomLayout->UpdateByProgress(_bottomLayout->GetProgressByMetaId(shown));
}

void MetaSwitchPanel::MakeButtons() {
  for (const auto& row : DataModule::DataManager::GlobalInfo->metaModuleInfos) {
    auto* made = engine::Layouts::Make(Here("MetaSwitchBtn", "NewMetaSwitchBtn"), ObjectBottomBackGround());
    auto* button = made ? made->Get<MetaSwitchBtn>() : nullptr;
    // A row whose button cannot be made is left out, so the list may be shorter than the table.
    if (!button) continue;
    button->InitInfo(row);
    _metaSwitchBtnList.push_back(button);
  }
  _bottomLayout->SetButtons(_metaSwitchBtnList);
}

void MetaSwitchPanel::UpdateInfo(const PanelArgs& args) {
  _bottomLayout->UpdateSelected(args.Text(0));
}

void MetaSwitchPanel::JumpToPage(std::string_view metaId, bool playAnim) {
  MeatScrollRectPageControllerScrollView()->JumpToPage(metaId, playAnim);
}

UIPanel* MetaSwitchPanel::TryGetChildPanel(std::string_view showOrHideEvent) const {
  for (std::size_t i = 0; i < pages_.size(); ++i) {
    // Both names of a pair lead to the same page, so one lookup serves showing and hiding.
    for (std::string_view event : kPageEvents[i]) {
      if (event == showOrHideEvent) return pages_[i];
    }
  }
  return nullptr;
}

void MetaSwitchPanel::ShowChildPanel(std::string_view showEvent, PanelArgs args) {
  if (UIPanel* page = TryGetChildPanel(showEvent)) {
    // Whoever drags a page in has seen its cells by now.
    const float x = engine::Panels::ToPixels(page->Object()).t.x, width = engine::Panels::ScreenPixels().x;
    // On a screen 1000 pixels wide, an x from -490 to 1490 counts as already in view and leaves
    // the cells alone; at -500 or 1500 they arrive.
    if (x < -width * 0.49f || x > width * 1.49f) UIFramework::LetCellsArrive(page->Object());
    page->Object().Get<engine::Stillness>()->Set(false);
    return page->Show(std::move(args)).Forget();
  }
  engine::Log::Error(std::string(EventName()) + " 未找到子界面显示事件映射: " + std::string(showEvent));
}

void MetaSwitchPanel::HideChildPanel(std::string_view hideEvent) {
  if (UIPanel* page = TryGetChildPanel(hideEvent)) {
    page->Object().Get<engine::Stillness>()->Set(true);
    return page->Hide();
  }
  engine::Log::Error(std::string(EventName()) + " 未找到子界面隐藏事件映射: " + std::string(hideEvent));
}

}  // namespace UIModule

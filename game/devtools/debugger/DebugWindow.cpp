/*
 * Shows the registered pages one at a time, with a tab for each. The tabs are set up once on
 * creation; a tap on one, or showing the window, leads to Open, which builds the page anew, and
 * each tick is passed on to it.
 */
#include "game/devtools/debugger/DebugWindow.h"

#include <algorithm>

#include "engine/ui/Panels.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, DebugWindow);

namespace UIModule {

using GameModule::DebugPages;

static std::vector<std::string> Titles() {
  std::vector<std::pair<int, std::string>> pages;
  for (const auto& [title, page] : DebugPages::All()) pages.emplace_back(page.order, title);
  // Pairs sort by number first, and pages with equal numbers by title.
  std::ranges::sort(pages);
  std::vector<std::string> titles;
  for (auto& [order, title] : pages) titles.push_back(std::move(title));
  return titles;
}

void DebugWindow::OnCreated() {
  const std::vector<std::string> titles = Titles();
  const std::vector<engine::SceneObject*> tabs = UIFramework::ShowChildren(ObjectTabs(), titles.size());
  for (std::size_t i = 0; i < titles.size(); ++i) {
    tabs[i]->Find("TabText")->Get<engine::Label>()->SetText(titles[i]);
    tabs[i]->Get<UIAnim::ButtonExtend>()->OnClick().Add(this, [this, title = titles[i]] { Open(title); });
  }
}

// A page tells what holds when it is opened.
engine::Task<> DebugWindow::Show(PanelArgs args) {
  co_await DebugWindowComponents::Show(args);
  // Without a title the window returns to the page it showed last, or the first time to the first
  // one.
  Open(args.Get(0, page_ ? LabelTitle()->GetText() : Titles().front()));
}

void DebugWindow::Open(const std::string& title) {
  const auto* maker = DebugPages::Find(title);
  if (!maker) return;
  LabelTitle()->SetText(title);
  // The old rows are removed before their page is replaced, because their buttons point to it.
  RemoveChildren(ObjectContent());
  page_ = std::make_unique<GameModule::DebugPage>(*ObjectContent());
  maker->build(*page_);
  page_->Refresh();
  engine::Panels::Layout();
  ScrollRectRows()->SetPosition({0, 1});
}

void DebugWindow::OnTick() {
  if (page_) page_->Tick();
}

}  // namespace UIModule

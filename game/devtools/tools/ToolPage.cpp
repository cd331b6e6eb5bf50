/*
 * Shows a titled page of debug rows as a scene of its own. Open reuses the page already in the
 * scene or makes one, and OnTick then keeps its rows running.
 */
#include "game/devtools/tools/ToolPage.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Panels.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ToolPage);

namespace UIModule {

void ToolPage::Open(const std::string& title, const std::function<void(GameModule::DebugPage&)>& build) {
  auto* shown = engine::Scene::FindFirst<ToolPage>();
  if (!shown) shown = GameModule::DeveloperScenes::ShowLayout("ToolPage")->Get<ToolPage>();
  shown->LabelTitle()->SetText(title);
  // The old rows go before the new page is built into the same object.
  RemoveChildren(shown->ObjectContent());
  shown->page_ = std::make_unique<GameModule::DebugPage>(*shown->ObjectContent());
  build(*shown->page_);
  shown->page_->Refresh();
  // Laid out before scrolling, so that the position is applied to the new rows.
  engine::Panels::Layout();
  shown->ScrollRectRows()->SetPosition({0, 1});
}

void ToolPage::OnTick() {
  // There is no page until Open has made one.
  if (page_) page_->Tick();
}

}  // namespace UIModule

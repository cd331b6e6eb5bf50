/*
 * Turns a click on a label into opening the web page of the link under the pointer.
 */
#include "game/ui/framework/HyperLinkOpener.h"

#include "engine/base/Text.h"
#include "engine/platform/Desktop.h"
#include "engine/ui/Label.h"

namespace UIModule {

void HyperLinkOpener::OnPointerClick(const engine::PointerEvent& pointer) {
  auto* label = Object().Get<engine::Label>();
  if (!label) return;
  const std::string link(label->LinkAt(pointer.world));
  const std::string lower = engine::Lower(link);
  if (lower.starts_with("https://") || lower.starts_with("http://")) engine::Desktop::Shared().openUrl(link);
}

}  // namespace UIModule

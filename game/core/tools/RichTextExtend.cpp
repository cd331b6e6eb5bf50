/*
 * Fits an element's height to its text and builds icon tags through StringTool.
 */
#include "game/core/tools/RichTextExtend.h"

#include "engine/ui/Label.h"
#include "game/core/tools/StringTool.h"

namespace ToolModule {

void RichTextExtend::SetTextAutoSizeToFit(engine::Label& text, engine::SceneObject& element, std::string_view content,
                                          float diff, float miniHeight) {
  text.SetText(content);
  // Measured after SetText, since the height depends on the new content, and at the width of the
  // text's own object, not of the element.
  const float needed = text.Wanted(text.Object().RectSize().x).y;
  element.SetRectSize({element.RectSize().x, std::max(miniHeight, needed + diff)});
}

std::string RichTextExtend::GetSpriteString(std::string_view spriteName, bool includeBG) {
  return StringTool::ToSpriteTag({}, (includeBG ? "BG_" : "") + std::string(spriteName));
}

}  // namespace ToolModule

#pragma once

#include <string>
#include <string_view>

namespace engine {
class Label;
class SceneObject;
}  // namespace engine

namespace ToolModule {

namespace RichTextExtend {
// Sets the text and makes the element as high as it needs, and some more.
void SetTextAutoSizeToFit(engine::Label& text, engine::SceneObject& element, std::string_view content, float diff = 150,
                          float miniHeight = 0);
// The tag of an inline icon.
std::string GetSpriteString(std::string_view spriteName, bool includeBG = false);
}  // namespace RichTextExtend

namespace TMPExtend = RichTextExtend;
namespace SpriteTextExtend = RichTextExtend;

}  // namespace ToolModule

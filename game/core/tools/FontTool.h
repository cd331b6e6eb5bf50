#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Font;
class InputField;
class Label;
}  // namespace engine

// Letters of the device, for texts that players type in scripts that the game has none for.
namespace ToolModule::FontTool {

// The best installed font for the device's language; none when nothing fits. Kept once found.
std::shared_ptr<engine::Font> GetSystemFontAsset();
// The paths of the fonts, best first: those that the language's list names, in its order, then the common ones, then
// all others.
std::vector<std::string> OrderFonts(std::vector<std::string> installed, const std::string& language);

void AddFallbackFont(engine::Label& text, std::shared_ptr<engine::Font> fallback);
// For what is typed and for its placeholder: where their own font lacks a letter, or in its place.
void SetSystemFontFallbackForInputField(engine::InputField& inputField);
void SetSystemFontForInputField(engine::InputField& inputField);

}  // namespace ToolModule::FontTool

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/render/Sprite.h"

namespace engine {

class Font;

// Where panels find what their layouts name. Set when the program starts; names without an answer show nothing.
struct UiSources {
  std::function<Sprite(std::string_view name)> sprite;
  std::function<std::shared_ptr<Font>(std::string_view name)> font;
  // The text of a term in the present language.
  std::function<std::string(std::string_view term)> text;

  static UiSources& Shared();

  static Sprite FindSprite(std::string_view name);
  static std::shared_ptr<Font> FindFont(std::string_view name);
  static std::string FindText(std::string_view term);
};

}  // namespace engine

#include "engine/ui/UiSources.h"

namespace engine {

UiSources& UiSources::Shared() {
  static UiSources sources;
  return sources;
}

Sprite UiSources::FindSprite(std::string_view name) {
  return !name.empty() && Shared().sprite ? Shared().sprite(name) : Sprite{};
}
std::shared_ptr<Font> UiSources::FindFont(std::string_view name) {
  return Shared().font ? Shared().font(name) : nullptr;
}
std::string UiSources::FindText(std::string_view term) {
  return Shared().text ? Shared().text(term) : std::string(term);
}

}  // namespace engine

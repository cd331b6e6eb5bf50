#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Clip.h"
#include "engine/render/Sprite.h"

namespace engine {
struct Asset;
class Pictures;
}  // namespace engine

namespace GameModule {

// What all figures of one template share. Templates and figures keep it.
struct FigureLook {
  // The template's.
  std::string name;
  engine::Sprite sprite;
  // While nothing is ready to be thrown; none for most.
  engine::Sprite thrown;
  std::vector<engine::Clip> clips;
  // Pixels for a unit of the board.
  float density = 128;

  // None for a movement that it does not know.
  const engine::Clip* ClipOf(std::string_view clip) const;

  static std::shared_ptr<const FigureLook> Make(std::string name, const engine::Asset& asset,
                                                const engine::Pictures& pictures);
  // By its template's name; none once nobody keeps it.
  static std::shared_ptr<const FigureLook> Find(std::string_view name);
};

}  // namespace GameModule

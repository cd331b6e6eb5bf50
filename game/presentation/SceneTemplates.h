#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/SceneTemplate.h"

namespace engine {
struct Asset;
class Pictures;
}  // namespace engine

namespace AssetsModule {

using Template = std::shared_ptr<const engine::SceneTemplate>;

// Makes templates from what the catalogue says of a key. The kinds of things are tile, figure, building, ruin, wall,
// missile, effect, flight (an effect on panels), sign, thing, chest, scenery, plane, shadow, camera and layout; each
// has the children that the game's rules look for.
class SceneTemplates {
 public:
  static Template Make(const std::string& key, const engine::Asset& asset,
                       std::shared_ptr<const engine::Pictures> pictures);

  // What game code gives to every copy of a kind, at namespace scope beside its own code:
  //   const AssetsModule::SceneTemplates::Trait trait("figure", [](engine::SceneObject& root, const engine::Asset&) {
  //     root.Add<RoleAnimation>();
  //   });
  struct Trait {
    using Give = std::function<void(engine::SceneObject& root, const engine::Asset& asset)>;
    Trait(std::string_view kind, Give give);
  };
};

}  // namespace AssetsModule

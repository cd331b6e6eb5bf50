/*
 * Builds the shared look of a template from its asset and lists it by name for later lookups. The
 * list holds weak pointers, so a look lives as long as someone outside keeps it.
 */
#include "game/presentation/FigureLook.h"

#include <algorithm>
#include <map>

#include "engine/assets/Pictures.h"
#include "engine/assets/Templates.h"
#include "engine/base/Number.h"

namespace GameModule {
namespace {

std::map<std::string, std::weak_ptr<const FigureLook>, std::less<>> looks;

}  // namespace

// The pointer leads into this look's own list, so keep the look while using it. Of clips with
// equal names the first is found.
const engine::Clip* FigureLook::ClipOf(std::string_view clip) const {
  const auto found =
      std::find_if(clips.begin(), clips.end(), [&](const engine::Clip& each) { return each.name == clip; });
  return found == clips.end() ? nullptr : &*found;
}

std::shared_ptr<const FigureLook> FigureLook::Make(std::string name, const engine::Asset& asset,
                                                   const engine::Pictures& pictures) {
  FigureLook made{name, pictures.Find(asset.Get("picture")), pictures.Find(asset.Get("thrown")),
                  engine::ClipsOf(asset, pictures)};
  // A missing or unreadable density leaves the default of 128.
  made.density = engine::ParseFloat(asset.Get("density")).value_or(made.density);
  const auto look = std::make_shared<const FigureLook>(std::move(made));
  // A second look of the same name takes over the entry; holders of the former keep theirs, but it
  // is no longer found.
  looks[std::move(name)] = look;
  return look;
}

std::shared_ptr<const FigureLook> FigureLook::Find(std::string_view name) {
  const auto found = looks.find(name);
  return found == looks.end() ? nullptr : found->second.lock();
}

}  // namespace GameModule

/*
 * Turns entries of the asset list into templates that can be copied. Make works out once what all
 * copies share, and keeps it in a function that the template runs for each copy. That function,
 * Build, gives the root what its kind needs, then adds the named parts, and last lets the traits
 * registered for the kind do their work. A layout takes a way of its own and is made by Layouts.
 */
#include "game/presentation/SceneTemplates.h"

#include <map>
#include <vector>

#include "engine/assets/Pictures.h"
#include "engine/assets/Templates.h"
#include "engine/base/Number.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Layouts.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/PanelSparks.h"
#include "game/presentation/WorldFigure.h"
#include "game/presentation/WorldLine.h"
#include "game/presentation/WorldMissile.h"
#include "game/presentation/WorldParticles.h"
#include "game/presentation/WorldPicture.h"
#include "game/presentation/WorldText.h"

using namespace engine;
using namespace GameModule;

namespace AssetsModule {
namespace {

using Traits = std::multimap<std::string, SceneTemplates::Trait::Give, std::less<>>;
// What is shot in numbers stays small.
constexpr float kDensityOfMissiles = 270;

// Made at the first call, so a Trait constructed during the start of the program finds the map
// ready, whichever file comes first.
Traits& AllTraits() {
  static Traits traits;
  return traits;
}

// "effects/Hit.prefab" gives "Hit". Only the last ending goes: "a.b.c" gives "a.b".
std::string FileName(std::string_view key) {
  const std::string_view name = key.substr(key.rfind('/') + 1);
  return std::string(name.substr(0, name.rfind('.')));
}

WorldPicture& AddPicture(SceneObject& root, const char* name, const Sprite& sprite, int order) {
  auto* picture = SceneObject::Create(name, &root)->Add<WorldPicture>();
  picture->sprite = sprite;
  picture->order = order;
  return *picture;
}

// Walks down the path and makes what is not there yet: after "Body/Glow", "Body/Ring" uses the
// same Body. A part that exists already, such as one that Build made, keeps its looks.
void AddPart(SceneObject& root, std::string_view path, const Pictures& pictures) {
  SceneObject* parent = &root;
  while (!path.empty()) {
    // Without a further slash the rest is the last name.
    const std::size_t slash = std::min(path.find('/'), path.size());
    const std::string_view name = path.substr(0, slash);
    // For the last name slash + 1 would pass the end, which remove_prefix does not allow.
    path.remove_prefix(std::min(slash + 1, path.size()));
    SceneObject* part = parent->Find(name);
    if (!part) {
      part = SceneObject::Create(std::string(name), parent);
      const PartLooks looks = LooksOfPart(name, pictures);
      if (!looks.layers.empty()) part->Add<WorldParticles>(looks.layers, true, looks.hidden);
      if (looks.missile) part->Add<WorldMissile>(looks.missile)->density = kDensityOfMissiles;
      // Parts below a hidden one are still made, and stay out of sight with it.
      part->SetActive(!looks.hidden);
    }
    parent = part;
  }
}

void BuildTile(SceneObject& root, const Asset& asset, const Pictures& pictures) {
  SceneObject* model = SceneObject::Create("Hex", &root);
  SceneObject::Create("Side", model);
  std::string picture(asset.Get("picture"));
  // Without a picture the camp gives it: "enemy" leads to "tile/enemy", and no camp to
  // "tile/player".
  if (picture.empty()) picture = "tile/" + std::string(asset.Get("camp").empty() ? "player" : asset.Get("camp"));
  const Sprite closed = pictures.Find(picture + "/closed");
  // A tile is one unit thick and lies one unit lower once it is turned over. Half-way between its faces the surface
  // stays at one height, and that far back it is seen where the upper face is.
  AddPicture(*model, "Surface", closed ? closed : pictures.Find(picture), WorldOrder::Tile)
      .Object()
      .SetLocalPosition({0, -0.5f, 0.288675f});
  // The default hexagon, 2.31 between corners, is about 2.31 * 0.866 = 2 between its flat sides,
  // the width of a tile.
  root.Add<HitArea>();
  root.SetLayer(kHexLayer, true);
}

void Build(SceneObject& root, const Asset& asset, const Pictures& pictures,
           const std::shared_ptr<const FigureLook>& figure, const std::vector<engine::ParticleLayer>& layers) {
  const std::string_view kind = asset.source;
  const Sprite picture = pictures.Find(asset.Get("picture"));
  // Asked first, since a figure is known by its look and not by the kind.
  if (figure) {
    root.Add<WorldFigure>(figure);
  } else if (kind == "tile") {
    BuildTile(root, asset, pictures);
  } else if (kind == "effect") {
    // Whatever text stands in "loops" makes it loop; only an empty one does not.
    root.Add<WorldParticles>(layers, !asset.Get("loops").empty());
    // Without a readable size the scale stays as it is.
    if (const auto size = ParseFloat(asset.Get("size"))) root.SetLocalScale(*size);
  } else if (kind == "flight") {
    root.SetRect({});
    // The layers are read here because Make fills `layers` for effects only. At 90 a tile of two
    // units would take 180 on the panel.
    PanelSparks::AddTo(root, LayersOf(asset, pictures), &ParticleLayer::on, 90);
  } else if (kind == "missile") {
    root.Add<WorldMissile>(picture)->density = asset.Get("large").empty() ? kDensityOfMissiles : 128.f;
  } else if (kind == "lightning") {
    root.Add<WorldLine>();
  } else if (kind == "sign") {
    AddPicture(root, "Icon", picture, WorldOrder::Sign);
    SceneObject::Create("TextRenderer", &root)->Add<WorldText>();
  } else if (kind == "shadow") {
    auto* shadow = root.Add<WorldPicture>();
    shadow->sprite = picture;
    shadow->order = WorldOrder::Shadow;
  } else if (picture) {
    // The remaining kinds, if they have a picture; without one the root gets nothing but its parts
    // and traits.
    WorldPicture& body = AddPicture(root, "Body", picture, WorldOrder::Standing);
    if (const Sprite open = pictures.Find(asset.Get("open"))) {
      // Below the body, so it moves with it, and switched off until somebody shows it.
      AddPicture(body.Object(), "Open", open, WorldOrder::Standing).Object().SetActive(false);
    }
  }
  // After the kind's own objects, so that a path can lead into them.
  for (const std::string& part : PartsOf(asset)) AddPart(root, part, pictures);
  // Traits of one kind run in the order of their registration, which a multimap keeps for equal
  // keys. They come last and find the object complete.
  const auto [first, last] = AllTraits().equal_range(kind);
  for (auto trait = first; trait != last; ++trait) trait->second(root, asset);
}

}  // namespace

SceneTemplates::Trait::Trait(std::string_view kind, Give give) {
  AllTraits().emplace(kind, std::move(give));
}

Template SceneTemplates::Make(const std::string& key, const Asset& asset, std::shared_ptr<const Pictures> pictures) {
  if (asset.source == "layout") {
    std::string layout(asset.Get("layout"));
    // Asked now, so that a missing layout gives no template instead of one that fails at each
    // copy.
    if (!Layouts::Has(layout)) return nullptr;
    return std::make_shared<const SceneTemplate>(
        FileName(key), [layout](SceneObject* parent, bool active) { return Layouts::Make(layout, parent, active); });
  }
  const std::string name = FileName(key);
  // Made once here and shared by all copies, as are the layers.
  const auto figure = asset.source == "figure" ? FigureLook::Make(name, asset, *pictures) : nullptr;
  auto layers = asset.source == "effect" ? LayersOf(asset, *pictures) : std::vector<engine::ParticleLayer>();
  // The function owns the asset's copy and a share of the pictures, so the template does not
  // depend on the caller's. As `pictures` is moved into it, figure and layers must be made before.
  return std::make_shared<const SceneTemplate>(SceneTemplate::Of(
      name, [asset, figure, layers = std::move(layers), pictures = std::move(pictures)](SceneObject& root) {
        Build(root, asset, *pictures, figure, layers);
      }));
}

}  // namespace AssetsModule

/*
 * Draws what an asset key stands for into a picture, one at a time or in sheets. ViewInto sorts
 * the key into template, skeleton or plain sprite, lets the matching helper fill a draw list,
 * renders it and reads the pixels back. Templates are built as real scene objects and stepped for
 * a moment, so the scene must be cleared after each picture. ViewAllThings groups the catalogue's
 * keys by family, drops those that look alike and passes the others through ViewInto with a shared
 * drawing surface.
 */
#include "game/devtools/ThingViewer.h"

#include <map>
#include <set>
#include <vector>

#include "engine/assets/Pictures.h"
#include "engine/assets/Skeletal.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "engine/ui/Viewer.h"
#include "game/devtools/SampleScenes.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldPainter.h"
#include "game/presentation/WorldPicture.h"

using namespace engine;
using namespace GameModule;

namespace {

// Used both for clearing the surface and as the painter's background, so a standing thing and a
// flat sprite get the same ground.
constexpr Colour kGround = Colour::Rgb(0x7fb4b8);
constexpr double kStep = 1.0 / 30;

// Seconds after which a kind of thing shows itself best.
double BestMoment(const Asset& asset) {
  // At 30 steps a second this makes about nine steps for effects and missiles and about three for
  // anything else.
  return asset.source == "effect" || asset.source == "missile" ? 0.3 : 0.1;
}

// How high its middle is, and how far the view reaches from there.
struct View {
  float middle, reach;
};
View ViewOf(const Asset& asset) {
  if (asset.source == "tile") return {0, 1.3f};
  if (asset.source == "figure") return {0.75f, 0.8f};
  return {0.65f, 1.2f};
}

// The camera looks down at 60 degrees from 10 units away: 10 * sin 60 = 8.66 above the middle and
// 10 * cos 60 = 5 behind it, so the middle of the thing falls in the centre of the picture. Change
// the angle and the position together.
void Stand(const std::string& key, const Asset& asset, DrawList& list) {
  SceneObject* eye = SceneObject::Create("Camera");
  const View view = ViewOf(asset);
  eye->SetPosition({0, view.middle + 10 * 0.8660254f, -5});
  eye->SetRotation(Quat::Euler({60, 0, 0}));
  eye->Add<SceneCamera>()->orthographicSize = view.reach;
  auto* painter = eye->Add<WorldPainter>();
  painter->surroundings.background = kGround;
  // What stands about round a board comes in four kinds.
  for (int i = 0; i < 4 && !asset.Get("things").empty(); ++i) {
    // The four stand in the corners of a rectangle: 1 and 2 at z = 0.75, 3 and 4 at z = -0.6, odd
    // numbers left and even ones right.
    SceneObject* thing = SceneObject::Create("Thing");
    thing->SetPosition({i % 2 ? 0.6f : -0.6f, 0, i / 2 ? -0.6f : 0.75f});
    thing->Add<WorldPicture>(std::string(asset.Get("things")) + "/" + std::to_string(i + 1), WorldOrder::Ground);
  }
  const auto model = AssetsModule::SceneTemplates::Make(key, asset, UiSources::Shared().pictures);
  // Without a model the scene is still stepped and painted, and shows what else stands in it.
  SceneObject* thing = model ? model->Instantiate() : nullptr;
  for (double passed = 0; passed < BestMoment(asset); passed += kStep) {
    // A missile is carried along by hand, 0.05 a step, as nobody has fired it here.
    if (thing && asset.source == "missile") thing->Translate({0.05f, 0, 0});
    MainLoop::SteppedFrame(kStep);
  }
  painter->Paint(list);
}

// Fits the sprite into the square and centres it, but enlarges it at most four times: in a square
// of 1080, a sprite of 100 by 50 is shown at 400 by 200, from 340, 440.
void Draw(const Sprite& sprite, float size, DrawList& list) {
  const float scale = std::min({size / sprite.width, size / sprite.height, 4.f});
  const Vec2 shown{sprite.width * scale, sprite.height * scale};
  list.Draw(sprite, {(size - shown.x) / 2, (size - shown.y) / 2, shown.x, shown.y});
}

// Freezes the first clip at 40 percent of its length. A skeleton without clips is drawn in the
// pose it starts with.
void Move(std::shared_ptr<const SkeletalData> data, float size, DrawList& list) {
  SkeletalState state(data);
  if (!data->Clips().empty()) {
    const SkeletalData::Clip& first = data->Clips()[0];
    state.Play(0, first.names[0], true);
    state.Advance(first.length * 0.4f);
  }
  for (const SkeletalState::Posed& part : state.Pose()) {
    const Sprite sprite = UiSources::FindSprite(part.picture);
    if (!sprite) continue;
    // A part without a size of its own takes that of its sprite.
    const Vec2 area = part.size == Vec2{} ? Vec2{sprite.width, sprite.height} : part.size;
    // Puts the skeleton's origin in the centre and lets 500 of its units span the picture: at 1080
    // pixels the scale is 2.16.
    list.SetTransform(Transform2::Move({size / 2, size / 2}) * Transform2::Scale({size / 500, size / 500}) *
                      part.place);
    list.Draw(sprite, {-area.x / 2, -area.y / 2, area.x, area.y}, {part.colour, 0});
  }
  // Whatever is added to the list later must not inherit the last part's transform.
  list.SetTransform({});
}

Result<Picture> ViewInto(Graphics& graphics, const std::string& key) {
  const UiSources& sources = UiSources::Shared();
  const Asset* asset = sources.pictures->Keys().Find(key);
  const Sprite plain = UiSources::FindSprite(key);
  const auto data = asset && asset->kind == AssetKind::Skeleton ? UiSources::FindSkeletal(key) : nullptr;
  const bool stands = asset && asset->kind == AssetKind::Template;
  // Checked before anything is built, so an unknown key leaves the scene and the screen size
  // alone.
  if (!plain && !data && !stands) {
    return Failure{"There is no \"" + key + "\" to draw; the scenes are " + SampleScenes::Names() + "."};
  }
  const auto size = static_cast<float>(graphics.Width());
  Panels::SetScreen(graphics.Width(), graphics.Height());
  DrawList list;
  // A template is stood in the scene even if a sprite is found under the same key; a skeleton,
  // too, goes before the sprite.
  if (stands) {
    Stand(key, *asset, list);
  } else if (data) {
    Move(data, size, list);
  } else {
    Draw(plain, size, list);
  }
  graphics.Begin(kGround);
  graphics.Draw(list);
  graphics.End();
  // The next key must begin with an empty scene, or the things would gather in one picture.
  Scene::Clear();
  return graphics.Read();
}

// What is shown on one sheet.
std::string FamilyOf(const Asset& asset) {
  // The name also becomes the start of the sheet's file name, so a sprite's source is cut at its
  // first slash: "portrait/a" gives "sprite-portrait". An empty name keeps the asset off the
  // sheets.
  switch (asset.kind) {
    case AssetKind::Template:
      // Layouts have sheets of their own; the others show themselves in their scenes alone.
      for (const char* unseen : {"layout", "camera", "monuments", "plane"}) {
        if (asset.source == unseen) return "";
      }
      return asset.source;
    case AssetKind::Sprite:
      return "sprite-" + asset.source.substr(0, asset.source.find('/'));
    case AssetKind::Skeleton:
      return "moving-" + asset.source;
    default:
      return "";
  }
}

}  // namespace

Result<Picture> ViewThing(const std::string& key, int size) {
  auto graphics = Graphics::Offscreen(size, size);
  if (!graphics) return Failure{graphics.Error()};
  return ViewInto(**graphics, key);
}

Result<> ViewAllThings(const std::string& folder) {
  constexpr int kSize = 220, kColumns = 10;
  constexpr std::size_t kOnASheet = 100;
  const Catalogue& catalogue = UiSources::Shared().pictures->Keys();
  // Keys that look alike are shown once.
  std::map<std::string, std::map<std::string, std::string>> families;
  for (const std::string& key : catalogue.Known()) {
    const Asset* asset = catalogue.Find(key);
    const std::string family = asset ? FamilyOf(*asset) : "";
    if (family.empty()) continue;
    // The source and the properties together are the map's key, and emplace keeps the first asset
    // key that has them. The sheets are therefore ordered by looks, not by name.
    std::string looks = asset->source;
    for (const auto& [name, value] : asset->properties) looks += " " + name + "=" + value;
    families[family].emplace(looks, key);
  }
  for (const auto& [family, keys] : families) {
    int sheets = 0;
    // The inner loop moves the iterator on: 250 keys make sheets of 100, 100 and 50.
    for (auto at = keys.begin(); at != keys.end();) {
      std::vector<std::pair<std::string, Picture>> pictures;
      auto graphics = Graphics::Offscreen(kSize, kSize);
      if (!graphics) return Failure{graphics.Error()};
      for (; at != keys.end() && pictures.size() < kOnASheet; ++at) {
        auto picture = ViewInto(**graphics, at->second);
        // One key that cannot be drawn ends the whole run; sheets saved before it stay in the
        // folder.
        if (!picture) return Failure{picture.Error()};
        // Cuts the caption out of the key: "a/b/knight.png" becomes "knight". A key without a
        // slash is taken from its start, because npos + 1 is 0.
        const std::string name = at->second.substr(at->second.rfind('/') + 1);
        pictures.emplace_back(name.substr(0, name.rfind('.')), *std::move(picture));
      }
      // The pictures are already read back, so the surface is given up before the sheet is put
      // together.
      graphics->reset();
      const Result<Picture> sheet = ContactSheet(pictures, kColumns, kSize);
      if (!sheet) return Failure{sheet.Error()};
      const std::string file = folder + "/" + family + "-" + std::to_string(++sheets) + ".png";
      if (auto saved = sheet->Save(file); !saved) return saved;
    }
  }
  return {};
}

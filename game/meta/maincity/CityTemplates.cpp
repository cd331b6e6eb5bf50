// What the things of the city are made of: its tiles, the signs over them, the sea around.
#include <cmath>
#include <vector>

#include "engine/assets/Catalogue.h"
#include "engine/base/Dice.h"
#include "engine/scene/Layers.h"
#include "game/core/constants/SharedTexts.h"
#include "game/meta/maincity/FamilyNameBehaviour.h"
#include "game/presentation/CameraBrain.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/IdleTime.h"
#include "game/presentation/SceneTemplates.h"
#include "game/presentation/WorldPicture.h"
#include "game/presentation/WorldText.h"

namespace GameModule {
namespace {

using AssetsModule::SceneTemplates;
using engine::SceneObject;
using engine::Vec3;
using StrConstants::Other;

SceneObject* Part(SceneObject& parent, std::string name, Vec3 place = {}, float scale = 1) {
  SceneObject* part = SceneObject::Create(std::move(name), &parent);
  part->SetLocalPosition(place);
  part->SetLocalScale(scale);
  return part;
}

WorldPicture* Picture(SceneObject& parent, std::string name, const char* picture, int order, Vec3 place = {}) {
  return Part(parent, std::move(name), place)->Add<WorldPicture>(picture, order);
}

// Half-way between the faces of a tile its surface stays at one height when it turns over, and that far back it is seen
// where the upper face is.
constexpr Vec3 kSurface{0, -0.5f, 0.288675f};

const SceneTemplates::Trait tile("citytile", [](SceneObject& root, const engine::Asset&) {
  SceneObject& shore = *Part(root, "Shore");
  Picture(shore, "Shallows", "city/shallows", WorldOrder::Land - 2, kSurface);
  Picture(shore, "Surf", "city/surf", WorldOrder::Land - 1, kSurface);
  Picture(root, Other::Hex_Blue, "city/mist", WorldOrder::Tile, kSurface);
  SceneObject& model = *Part(root, Other::TweenTran);
  Part(model, Other::RootBuildTf, {0, 0, 0.1f}, 1.2f);
  Part(model, Other::RootEnemyTf, {-0.6f, 0, -0.3f}, 0.85f);
  SceneObject& family = *Part(model, Other::RootFamilyTf);
  Part(family, "First", {-0.45f, 0, -0.6f}, 0.66f);
  Part(family, "Second", {0.4f, 0, -0.64f}, 0.66f);
  // A close view, with room for the screen below.
  SceneObject* close = Part(model, Other::Camera, {0, 26, -16.2f});
  close->SetLocalEuler({60, 0, 0});
  auto* lens = close->Add<SceneVirtualCamera>();
  lens->orthographicSize = 5;
  lens->priority = 10;
  close->SetActive(false);
  // Hit on the face that lies up, whichever it is.
  root.Add<HitArea>()->height = -1;
  root.SetLayer(engine::kHexLayer);
});

const SceneTemplates::Trait ground("cityground", [](SceneObject& root, const engine::Asset& asset) {
  Picture(root, "Surface", "city/lake", WorldOrder::Tile, kSurface);
});

const SceneTemplates::Trait price("cityprice", [](SceneObject& root, const engine::Asset&) {
  Picture(root, "Icon", "city/wood", WorldOrder::OnTile, {0, 0, 0.5f})->density = 165;
  Part(root, "TextRenderer", {0, 0, -0.12f})->Add<WorldText>(0.56f);
});

// Grows and shrinks a little, to be noticed.
class Breathing final : public engine::Component {
 public:
  void OnTick() override {
    const double turn = IdleTime::Now() * 3.14159265;
    Object().SetLocalScale(1.05f - 0.05f * static_cast<float>(std::cos(turn)));
  }
};

// What a tile raises, and below that its price.
const SceneTemplates::Trait raise("cityraise", [](SceneObject& root, const engine::Asset& asset) {
  const std::string picture = "city/raise/" + std::string(asset.Get("raises"));
  Picture(root, "Icon", picture.c_str(), WorldOrder::OnTile, {0, 0, 0.5f})->density = 158;
  Picture(root, "Wood", "city/wood", WorldOrder::OnTile, {-0.44f, 0, -0.4f})->density = 190;
  Part(root, "TextRenderer", {0.18f, 0, -0.42f})->Add<WorldText>(0.46f);
});

// It floats over its tile, nearer to the camera than what stands behind, and is tapped like it.
const SceneTemplates::Trait fight("cityfight", [](SceneObject& root, const engine::Asset&) {
  root.SetLocalPosition({0, 7.93f, -5.25f});
  root.Add<HitArea>(HitArea::Shape::Box, engine::Vec2{1.4f, 0.5f}, 0.1f);
  root.SetLayer(engine::kUiLayer);
  SceneObject& moving = *Part(root, "battleGo");
  moving.Add<WorldPicture>("city/fight", WorldOrder::Sign)->density = 200;
  Part(moving, "TextRenderer", {0.16f, 0, 0.01f})->Add<WorldText>(0.3f, 1.f);
  moving.Add<Breathing>();
  // Its other side: for this price the tile is cleared.
  SceneObject& clears = *Part(root, "recycleGo");
  clears.Add<WorldPicture>("city/clear", WorldOrder::Sign)->density = 200;
  Part(clears, "TextRenderer", {0.16f, 0, 0.01f})->Add<WorldText>(0.3f, 1.f);
  clears.SetActive(false);
});

const SceneTemplates::Trait name("cityname", [](SceneObject& root, const engine::Asset&) {
  Picture(root, "playerNameBG", "city/plate/player", WorldOrder::Sign)->density = 210;
  WorldPicture& family = *Picture(root, "familyNameBG", "city/plate/family", WorldOrder::Sign);
  family.density = 210;
  family.Object().Add<HitArea>(HitArea::Shape::Box, engine::Vec2{1.7f, 0.5f}, 0.1f);
  family.Object().SetLayer(engine::kUiLayer);
  Part(root, "TextRenderer")->Add<WorldText>(0.3f, 1.5f);
  root.Add<FamilyNameBehaviour>();
});

// Water as far as one can see, with waves that come and go.
class Sea final : public engine::Component {
 public:
  void OnCreated() override {
    constexpr int kWaves = 220;
    constexpr float kFar = 32;
    engine::Dice dice(7);
    for (int i = 0; i < kWaves; ++i) {
      const Vec3 place{dice.Range(-kFar, kFar), -1, dice.Range(-kFar, kFar)};
      waves_.push_back({Picture(Object(), "Wave", "city/wave", WorldOrder::Land, place), place, dice.Range(0.f, 6.3f)});
    }
  }
  void OnEnabled() override {
    engine::Surroundings* around = CameraManager::Instance().Surroundings();
    if (!around) return;
    around->sky = true;
    around->fog = false;
    around->skyPicture = {};
    around->skyBottom = engine::Colour::Rgb(0x3fa3d8);
    around->skyTop = engine::Colour::Rgb(0x63c3e6);
  }
  void OnDisabled() override { IdleTime::Wake(); }
  void OnTick() override {
    IdleTime::Pass();
    if (std::exchange(shown_, IdleTime::Now()) == IdleTime::Now()) return;
    for (const Wave& wave : waves_) {
      const float time = static_cast<float>(shown_) * 0.7f + wave.phase;
      wave.picture->Object().SetLocalPosition({wave.place.x + 0.5f * std::sin(time * 0.5f), -1, wave.place.z});
      wave.picture->colour.a = 0.22f + 0.2f * std::sin(time);
    }
  }

 private:
  struct Wave {
    WorldPicture* picture;
    Vec3 place;
    float phase;
  };
  std::vector<Wave> waves_;
  double shown_ = -1;
};
const SceneTemplates::Trait sea("citysea", [](SceneObject& root, const engine::Asset&) { root.Add<Sea>(); });

}  // namespace
}  // namespace GameModule

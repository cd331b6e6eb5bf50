#include "game/presentation/WorldCrowd.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using engine::Vec3;

namespace {

engine::Ref<WorldCrowd> current;

}  // namespace

WorldCrowd* WorldCrowd::Current() {
  return current.Get();
}

void WorldCrowd::OnCreated() {
  current = this;
}

void WorldCrowd::OnDestroyed() {
  for (const auto& figure : figures_) {
    if (figure) figure->LeaveCrowd(ownRenderersBack);
  }
}

void WorldCrowd::Register(std::shared_ptr<const FigureLook> look) {
  if (Knows(*look)) return;
  crowd_.Register({look->name, look->sprite});
  looks_.push_back(std::move(look));
}

bool WorldCrowd::Knows(const FigureLook& look) const {
  return crowd_.Find(look.name) >= 0;
}

void WorldCrowd::SetMaterial(const FigureLook& look, const engine::Material& material) {
  if (!Knows(look)) return;
  crowd_.Register({.name = look.name,
                   .sprite = material.sprite ? material.sprite : look.sprite,
                   .tint = material.Get("_BaseColor", engine::Colour{})});
}

int WorldCrowd::Join(WorldFigure& figure) {
  const int kind = crowd_.Find(figure.Look().name);
  if (kind < 0) return 0;
  const int id = crowd_.Add(kind, figure.Object().Position());
  figures_.resize(std::max(figures_.size(), static_cast<std::size_t>(id)));
  figures_[static_cast<std::size_t>(id) - 1] = &figure;
  return id;
}

void WorldCrowd::Leave(WorldFigure& figure) {
  figures_[static_cast<std::size_t>(figure.CrowdId()) - 1] = nullptr;
  crowd_.Remove(figure.CrowdId());
}

void WorldCrowd::DrawApart() {
  // Round each figure, in units of the board; a card is higher than wide, but seen from above.
  constexpr float kWide = 0.9f, kDeep = 0.8f, kPush = 0.2f, kBack = 0.985f, kMost = 0.7f;
  // An army that waits, or tears down a building, stands on one spot, for all of it came the same way. The more there
  // are, the farther each may go, so that one can count them and nobody seems to wait behind the others: of forty on
  // one spot a third or more of every card is seen.
  constexpr float kRoom = 0.42f, kMostInHeap = 2.4f;
  // Who came one behind the other would only be pushed along their way, and stand like a fan of cards: so each has a
  // little way of its own.
  constexpr float kOwnWay = 0.012f;
  constexpr float kCard = 100, kLargest = 1.25f;
  struct Stand {
    WorldFigure* figure;
    engine::Vec2 place, push;
    std::pair<int, int> spot;
    // As wide as its card; heroes have larger ones.
    float room;
  };
  static std::vector<Stand> stands;
  static std::vector<std::pair<int, int>> spots;
  stands.clear();
  spots.clear();
  int number = 0;
  for (const auto& each : figures_) {
    ++number;
    WorldFigure* figure = each.Get();
    if (!figure || !figure->ActiveAndEnabled()) continue;
    const Vec3 own = figure->Object().World().t, place = own + figure->Aside();
    spots.emplace_back(engine::RoundToInt(own.x), engine::RoundToInt(own.z));
    const engine::Vec2 ownWay{float(number * 7 % 11 - 5) * kOwnWay, float(number * 5 % 13 - 6) * kOwnWay};
    stands.push_back({figure,
                      engine::Vec2{place.x / kWide, place.z / kDeep} + ownWay,
                      {},
                      spots.back(),
                      std::clamp(figure->Look().sprite.width / kCard, 1.f, kLargest)});
  }
  std::ranges::sort(spots);
  // From the left to the right, so that each meets only its neighbours.
  std::ranges::sort(stands, {}, [](const Stand& stand) { return stand.place.x; });
  for (std::size_t i = 0; i < stands.size(); ++i) {
    for (std::size_t j = i + 1; j < stands.size(); ++j) {
      engine::Vec2 way = stands[j].place - stands[i].place;
      if (way.x >= kLargest) break;
      const float distance = way.Length(), room = (stands[i].room + stands[j].room) / 2;
      if (distance >= room) continue;
      // Two on the same spot leave it along the row.
      way = distance > 0.01f ? way / distance : engine::Vec2{1, 0};
      stands[i].push = stands[i].push - way * (kPush * (room - distance));
      stands[j].push = stands[j].push + way * (kPush * (room - distance));
    }
  }
  for (const Stand& stand : stands) {
    const Vec3 aside = (stand.figure->Aside() + Vec3{stand.push.x * kWide, 0, stand.push.y * kDeep}) * kBack;
    const auto together = static_cast<float>(std::ranges::equal_range(spots, stand.spot).size());
    const float wanted = std::clamp(kRoom * stand.room * std::sqrt(together), kMost, kMostInHeap);
    // When the others go, it comes back step by step.
    const float most = std::max(wanted, stand.figure->Aside().Length() * kBack);
    stand.figure->SetAside(aside * std::min(1.f, most / std::max(aside.Length(), most)));
  }
}

void WorldCrowd::Enter(engine::Stage& stage) {
  DrawApart();
  for (std::size_t i = 0; i < figures_.size(); ++i) {
    const WorldFigure* figure = figures_[i].Get();
    if (!figure || !figure->ActiveAndEnabled()) continue;
    const int id = static_cast<int>(i) + 1;
    const engine::Affine& place = figure->Object().World();
    crowd_.Place(id, place.t + figure->Aside());
    crowd_.Scale(id, place.x.Length());
    crowd_.Face(id, {place.z.x, place.z.z});
    crowd_.Stand(id, figure->Stance());
    const engine::Sprite& sprite = figure->Sprite();
    crowd_.Wear(id, &sprite == &figure->Look().sprite ? nullptr : &sprite);
  }
  crowd_.Enter(stage, engine::Clock::GameTime());
}

}  // namespace GameModule

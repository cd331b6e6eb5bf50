#include "game/presentation/WorldCrowd.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {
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

void WorldCrowd::Enter(engine::Stage& stage) {
  for (std::size_t i = 0; i < figures_.size(); ++i) {
    const WorldFigure* figure = figures_[i].Get();
    if (!figure || !figure->ActiveAndEnabled()) continue;
    const int id = static_cast<int>(i) + 1;
    const engine::Affine& place = figure->Object().World();
    crowd_.Place(id, place.t);
    crowd_.Scale(id, place.x.Length());
    crowd_.Face(id, {place.z.x, place.z.z});
  }
  crowd_.Enter(stage, engine::Clock::GameTime());
}

}  // namespace GameModule

#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/render/Crowd.h"
#include "game/presentation/WorldThing.h"

namespace engine {
class Material;
}

namespace GameModule {

struct FigureLook;
class WorldFigure;

// All figures of a battle in one go. Each stands where its scene object is; their movements are computed while drawing.
class WorldCrowd final : public WorldThing {
 public:
  // The last one made; none between battles.
  static WorldCrowd* Current();

  void Register(std::shared_ptr<const FigureLook> look);
  bool Knows(const FigureLook& look) const;
  // For all figures of this look; the material's picture comes before their own.
  void SetMaterial(const FigureLook& look, const engine::Material& material);
  // Whether the figures draw themselves once this is gone. Otherwise they are out of sight until they are next switched
  // on.
  bool ownRenderersBack = true;

  // --- For figures
  // 0 when their look is not known.
  int Join(WorldFigure& figure);
  void Leave(WorldFigure& figure);
  engine::Crowd& Crowd() { return crowd_; }

  void OnCreated() override;
  void OnDestroyed() override;
  void Enter(engine::Stage& stage) override;

 private:
  // Moves the pictures of those who stand in each other's way, so that each can be told apart. Where they really stand
  // stays as it is.
  void DrawApart();

  engine::Crowd crowd_;
  std::vector<std::shared_ptr<const FigureLook>> looks_;
  // By their numbers less one; none where a number is free.
  std::vector<engine::Ref<WorldFigure>> figures_;
};

}  // namespace GameModule

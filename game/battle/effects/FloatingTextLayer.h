#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/DrawList.h"
#include "game/battle/effects/BarPictures.h"
#include "game/battle/effects/NumberPictures.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// Draws all that FloatingTextManager shows, beside which it stands.
class FloatingTextLayer final : public WorldThing {
 public:
  void Paint(engine::DrawList& list, const engine::Camera& camera) override;
  bool Shows() const override;
  Over PaintsOver() const override { return Over::Prices; }

 private:
  // Of many pictures, to be drawn in one go: those that fade, and the others.
  void Add(engine::DrawList& list, const engine::Sprite& picture, engine::Rect area, float alpha);
  void Flush(engine::DrawList& list);

  BarPictures pictures_;
  NumberPictures numbers_;
  std::array<std::vector<engine::DrawList::Quad>, 2> quads_;
  std::shared_ptr<engine::Texture> page_;
};

}  // namespace GameModule

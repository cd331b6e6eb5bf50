#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/text/Text.h"
#include "game/battle/effects/BarPictures.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// Draws all that FloatingTextManager shows, beside which it stands.
class FloatingTextLayer final : public WorldThing {
 public:
  void Paint(engine::DrawList& list, const engine::Camera& camera) override;
  bool Shows() const override;
  Over PaintsOver() const override { return Over::Prices; }

 private:
  struct Letter {
    engine::Text text;
    float width = 0;
  };
  // Laid out once each.
  Letter& LetterOf(char character);
  void DrawBars(engine::DrawList& list);

  std::array<Letter, 128> letters_;
  BarPictures pictures_;
  // Of all bars, to be drawn in one go: those that fade, and the others.
  std::array<std::vector<engine::DrawList::Quad>, 2> bars_;
  std::shared_ptr<engine::Texture> barsOn_;
};

}  // namespace GameModule

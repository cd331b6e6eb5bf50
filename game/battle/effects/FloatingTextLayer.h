#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/render/DrawList.h"
#include "engine/text/Text.h"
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
  // In pixels.
  void AddPill(engine::DrawList& list, engine::Vec2 low, float width, int radius, engine::Colour colour);
  void DrawPills(engine::DrawList& list);

  std::array<Letter, 128> letters_;
  // Of all bars, to be drawn in one go.
  std::vector<engine::DrawList::Quad> pills_;
  std::shared_ptr<engine::Texture> pillsOn_;
};

}  // namespace GameModule

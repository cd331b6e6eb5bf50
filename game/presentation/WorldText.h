#pragma once

#include "engine/text/Text.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// A short text in the world, its middle where its object is: prices, names. It turns with its object's own x axis.
class WorldText : public WorldThing {
 public:
  // The height of the letters in units of the world. Texts that are wider than `room` have smaller ones, and end
  // with "…" where that is not enough.
  explicit WorldText(float size = 0.6f, float room = 0);

  void SetText(std::string_view text) { text_.SetContent(text); }
  const std::string& Content() const { return text_.Content(); }
  void SetSize(float size);
  engine::Colour colour;
  void SetInk(engine::Colour fill, engine::Colour outline);

  void Paint(engine::DrawList& list, const engine::Camera& camera) override;
  Over PaintsOver() const override { return Over::Effects; }

 private:
  engine::Text text_;
  float size_;
};

}  // namespace GameModule

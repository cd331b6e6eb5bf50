#pragma once

#include <array>

#include "engine/text/Text.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// Draws all that FloatingTextManager shows, beside which it stands.
class FloatingTextLayer final : public WorldThing {
 public:
  void Paint(engine::DrawList& list, const engine::Camera& camera) override;
  bool Shows() const override;

 private:
  struct Letter {
    engine::Text text;
    float width = 0;
  };
  // Laid out once each.
  Letter& LetterOf(char character);

  std::array<Letter, 128> letters_;
};

}  // namespace GameModule

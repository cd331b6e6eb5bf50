#include "game/battle/effects/FloatingTextLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Camera.h"
#include "engine/ui/UiSources.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/presentation/WorldFigure.h"

namespace GameModule {

using engine::Colour;
using engine::Vec2;
using engine::Vec3;

namespace {

// Letters are laid out at this size and drawn as high as the board wants them.
constexpr float kLetters = 40;
constexpr Vec2 kBox{60, 60};
// In units of the board: over the card of a unit, and over a building.
constexpr float kOverUnit = 1.02f, kOverBuilding = 1.35f;
constexpr float kRingRim = 0.025f, kRingRadius = 0.24f, kRingWidth = 0.09f;
// Styles measure in parts of a unit.
constexpr float kParts = 100;

const Colour kBack = Colour::Rgb(0x2b1d3f), kMine = Colour::Rgb(0x46e200);

// What is dark to the eye would drown in its outline.
Colour Legible(Colour colour) {
  const float light = 0.3f * colour.r + 0.59f * colour.g + 0.11f * colour.b;
  return light < 0.2f ? Lerp(colour, {1, 1, 1}, 0.55f) : colour;
}

Colour Faded(Colour colour, float alpha) {
  colour.a *= alpha;
  return colour;
}

}  // namespace

FloatingTextLayer::Letter& FloatingTextLayer::LetterOf(char character) {
  Letter& letter = letters_[static_cast<unsigned char>(character) & 127];
  if (letter.width > 0) return letter;
  const FloatingTextConfig& style = FloatingTextManager::floatingTextConfig;
  letter.text.Set({&character, 1},
                  {.font = engine::UiSources::FindFont(""),
                   .size = kLetters,
                   .outline = style.outlineWidth * kLetters / style.fontSize,
                   .outlineColour = style.outlineColor,
                   .wrap = false,
                   .markup = false},
                  kBox);
  letter.width = std::max(letter.text.Preferred().x, 1.f);
  return letter;
}

bool FloatingTextLayer::Shows() const {
  const auto* shown = Object().Get<FloatingTextManager>();
  return shown && !(shown->Rings().empty() && shown->Bars().empty() && shown->Numbers().empty());
}

void FloatingTextLayer::DrawBars(engine::DrawList& list) {
  for (auto& quads : bars_) {
    list.Quads(barsOn_, quads);
    quads.clear();
  }
}

void FloatingTextLayer::Paint(engine::DrawList& list, const engine::Camera& camera) {
  const auto* shown = Object().Get<FloatingTextManager>();
  if (!shown) return;
  const engine::Projection project(camera);
  const float unit = project.x.Length(), rim = unit * kRingRim;
  const FloatingTextConfig &letters = FloatingTextManager::floatingTextConfig,
                           &bars = FloatingTextManager::floatingTextBgConfig;

  for (const auto& ring : shown->Rings()) {
    const EntityBase* building = ring.target.Get();
    if (!building || !building->Stands()) continue;
    const Vec2 middle = project(building->Place() + Vec3{-0.62f, 0.1f, 0.25f});
    constexpr int kSteps = 24;
    Vec2 points[kSteps + 1];
    const auto arc = [&](float share, float width, Colour colour) {
      const int parts = std::max(1, static_cast<int>(std::ceil(share * kSteps)));
      for (int i = 0; i <= parts; ++i) {
        const float angle = (90 + 360 * share * static_cast<float>(i) / static_cast<float>(parts)) * engine::kDegrees;
        points[i] = middle + Vec2{std::cos(angle), std::sin(angle)} * (unit * kRingRadius);
      }
      list.Line({points, static_cast<std::size_t>(parts) + 1}, width, width, colour, colour);
    };
    arc(1, unit * kRingWidth + 2 * rim, kBack);
    if (ring.progress > 0.01f) arc(ring.progress, unit * kRingWidth, kMine);
  }

  for (const auto& bar : shown->Bars()) {
    const float alpha = bar.Alpha();
    if (alpha <= 0.01f) continue;
    const EntityBase* target = bar.target.Get();
    const float height = target && const_cast<EntityBase*>(target)->IsBuilding() ? kOverBuilding : kOverUnit;
    const auto* figure = target ? target->Object().Get<WorldFigure>() : nullptr;
    const Vec3 aside = figure ? figure->Aside() : Vec3{};
    // In whole pixels, so that all rims are alike.
    const Vec2 middle = project(bar.place + aside + Vec3{0, height, 0}) +
                        Vec2{0, (bars.extraOffsetY + bars.fontSize / 2) / kParts * unit};
    const auto pixels = [unit](float parts) { return static_cast<int>(std::lround(parts / kParts * unit)); };
    const engine::Sprite& picture =
        pictures_.Of({pixels(bars.backgroundSize.x), std::max(1, pixels(bars.backgroundSize.y / 2)),
                      std::max(1, pixels(bars.outlineWidth)), bar.progress, bar.ghost, bar.isEnemy},
                     bars);
    if (picture.texture != barsOn_) DrawBars(list);
    barsOn_ = picture.texture;
    const Vec2 low{std::round(middle.x - picture.width / 2), std::round(middle.y) - picture.height / 2};
    bars_[alpha >= 1].push_back({{low.x, low.y, picture.width, picture.height},
                                 {picture.x, picture.y + picture.height},
                                 {picture.width, 0},
                                 {0, -picture.height},
                                 list.Tinted({Faded({}, alpha)}, false)});
  }
  DrawBars(list);

  const engine::Transform2 before = list.CurrentTransform();
  for (const auto& number : shown->Numbers()) {
    const float alpha = number.Alpha(), scale = unit * (letters.fontSize / kParts) * number.Scale() / kLetters;
    if (alpha <= 0.01f || scale <= 0) continue;
    const Colour ink = Legible(number.colour);
    float width = 0;
    for (const char* c = number.text; *c; ++c) width += LetterOf(*c).width * letters.characterSpacing;
    Vec2 at = project(number.place + number.Offset()) - Vec2{width * scale / 2, -letters.extraOffsetY / kParts * unit};
    for (const char* c = number.text; *c; ++c) {
      Letter& letter = LetterOf(*c);
      list.SetTransform(engine::Transform2::Move(at + Vec2{letter.width * scale / 2, 0}) *
                        engine::Transform2::Scale({scale, scale}));
      letter.text.Draw(list, kBox * -0.5f, {.colour = Faded(ink, alpha)});
      at.x += letter.width * letters.characterSpacing * scale;
    }
  }
  list.SetTransform(before);
}

}  // namespace GameModule

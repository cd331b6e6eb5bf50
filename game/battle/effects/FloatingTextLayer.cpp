#include "game/battle/effects/FloatingTextLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Camera.h"
#include "engine/render/PaintBox.h"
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
constexpr float kLetters = 40, kHeight = 0.26f;
constexpr Vec2 kBox{60, 60};
// In units of the board: over the card of a unit, and over a building.
constexpr float kOverUnit = 1.02f, kOverBuilding = 1.35f;
constexpr Vec2 kBar{0.82f, 0.12f};
constexpr float kRim = 0.025f, kRingRadius = 0.24f, kRingWidth = 0.09f;

const Colour kBack = Colour::Rgb(0x2b1d3f), kEmpty = Colour::Rgb(0x4b4c80), kGhost = Colour::Rgb(0xffd966),
             kMine = Colour::Rgb(0x46e200), kTheirs = Colour::Rgb(0xff1415);

Colour Faded(Colour colour, float alpha) {
  colour.a *= alpha;
  return colour;
}

}  // namespace

FloatingTextLayer::Letter& FloatingTextLayer::LetterOf(char character) {
  Letter& letter = letters_[static_cast<unsigned char>(character) & 127];
  if (letter.width > 0) return letter;
  letter.text.Set({&character, 1},
                  {.font = engine::UiSources::FindFont(""),
                   .size = kLetters,
                   .outline = 5,
                   .outlineColour = Colour::Rgb(0x2b1d3f),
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

// Two caps from the disc of this radius, and what lies between them.
void FloatingTextLayer::AddPill(engine::DrawList& list, Vec2 low, float width, int radius, Colour colour) {
  const engine::Sprite& disc = engine::PaintBox::Shared().Disc(radius - 1);
  if (disc.texture != pillsOn_) DrawPills(list);
  pillsOn_ = disc.texture;
  const std::uint32_t packed = list.Tinted({colour}, true);
  const float cap = disc.width / 2, height = disc.height, between = std::max(width - disc.width, 0.f);
  const Vec2 left{disc.x, disc.y + height}, middle = left + Vec2{cap, 0}, up{0, -height};
  pills_.push_back({{low.x, low.y, cap, height}, left, {cap, 0}, up, packed});
  if (between > 0) pills_.push_back({{low.x + cap, low.y, between, height}, middle, {}, up, packed});
  pills_.push_back({{low.x + cap + between, low.y, cap, height}, middle, {cap, 0}, up, packed});
}

void FloatingTextLayer::DrawPills(engine::DrawList& list) {
  list.Quads(pillsOn_, pills_);
  pills_.clear();
}

void FloatingTextLayer::Paint(engine::DrawList& list, const engine::Camera& camera) {
  const auto* shown = Object().Get<FloatingTextManager>();
  if (!shown) return;
  const engine::Projection project(camera);
  const float unit = project.x.Length(), rim = unit * kRim;

  for (const auto& ring : shown->Rings()) {
    const EntityBase* building = ring.target.Get();
    if (!building || !building->Stands()) continue;
    const Vec2 middle = project(building->Place() + Vec3{-0.62f, 0.1f, 0.25f});
    constexpr int kParts = 24;
    Vec2 points[kParts + 1];
    const auto arc = [&](float share, float width, Colour colour) {
      const int parts = std::max(1, static_cast<int>(std::ceil(share * kParts)));
      for (int i = 0; i <= parts; ++i) {
        const float angle = (90 - 360 * share * static_cast<float>(i) / static_cast<float>(parts)) * engine::kDegrees;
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
    const Vec2 middle = project(bar.place + aside + Vec3{0, height, 0});
    const float width = std::round(kBar.x * unit), x = std::round(middle.x - width / 2);
    const int radius = std::max(1, static_cast<int>(std::lround(kBar.y * unit / 2))),
              edge = std::max(1L, std::lround(rim));
    const float y = std::round(middle.y) - static_cast<float>(radius), thick = static_cast<float>(edge);
    AddPill(list, {x - thick, y - thick}, width + 2 * thick, radius + edge, Faded(kBack, alpha));
    if (bar.ghost < 1) AddPill(list, {x, y}, width, radius, Faded(kEmpty, alpha));
    if (bar.ghost > bar.progress) AddPill(list, {x, y}, width * bar.ghost, radius, Faded(kGhost, alpha));
    if (bar.progress > 0.01f) {
      AddPill(list, {x, y}, width * bar.progress, radius, Faded(bar.isEnemy ? kTheirs : kMine, alpha));
    }
  }
  DrawPills(list);

  const engine::Transform2 before = list.CurrentTransform();
  for (const auto& number : shown->Numbers()) {
    const float alpha = number.Alpha(), scale = unit * kHeight * number.Scale() / kLetters;
    if (alpha <= 0.01f || scale <= 0) continue;
    float width = 0;
    for (const char* c = number.text; *c; ++c) width += LetterOf(*c).width;
    Vec2 at = project(number.place + number.Offset()) - Vec2{width * scale / 2, 0};
    for (const char* c = number.text; *c; ++c) {
      Letter& letter = LetterOf(*c);
      list.SetTransform(engine::Transform2::Move(at + Vec2{letter.width * scale / 2, 0}) *
                        engine::Transform2::Scale({scale, scale}));
      letter.text.Draw(list, kBox * -0.5f, {.colour = Faded(number.colour, alpha)});
      at.x += letter.width * scale;
    }
  }
  list.SetTransform(before);
}

}  // namespace GameModule

/*
 * Draws the rings, bars and numbers that the FloatingTextManager on the same object holds. Paint
 * turns their places on the board into pixels, fetches a picture for each and hands it to Add. Add
 * gathers quads for as long as they share one texture, and Flush sends them to the draw list.
 * Rings and bars go out before the numbers, which therefore lie on top.
 */
#include "game/battle/effects/FloatingTextLayer.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Camera.h"
#include "engine/ui/UiSources.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/effects/FloatingTextManager.h"

namespace GameModule {

using engine::Colour;
using engine::Vec2;
using engine::Vec3;

namespace {

// In units of the board.
constexpr float kRingRim = 0.025f, kRingRadius = 0.24f, kRingWidth = 0.09f;
// Styles measure in parts of a unit.
constexpr float kParts = 100;

const Colour kBack = Colour::Rgb(0x2b1d3f), kMine = Colour::Rgb(0x46e200);

// What is dark to the eye would drown in its outline.
Colour Legible(Colour colour) {
  // Weighs the channels by how bright they look. Pure blue gives 0.11 and is mixed with 55 percent
  // white, while pure red gives 0.3 and stays.
  const float light = 0.3f * colour.r + 0.59f * colour.g + 0.11f * colour.b;
  return light < 0.2f ? Lerp(colour, {1, 1, 1}, 0.55f) : colour;
}

Colour Faded(Colour colour, float alpha) {
  colour.a *= alpha;
  return colour;
}

}  // namespace

bool FloatingTextLayer::Shows() const {
  const auto* shown = Object().Get<FloatingTextManager>();
  return shown && !(shown->Rings().empty() && shown->Bars().empty() && shown->Numbers().empty());
}

void FloatingTextLayer::Add(engine::DrawList& list, const engine::Sprite& picture, engine::Rect area, float alpha) {
  // A batch has one texture, so what was gathered must go out before page_ changes.
  if (picture.texture != page_) Flush(list);
  page_ = picture.texture;
  // Opaque quads go to index 1 and see-through ones to 0. Flush sends index 0 first, so within a
  // batch faded pictures lie beneath opaque ones, whatever order they were added in.
  quads_[alpha >= 1].push_back({area,
                                {picture.x, picture.y + picture.height},
                                {picture.width, 0},
                                {0, -picture.height},
                                list.Tinted({Faded({}, alpha)}, false)});
}

void FloatingTextLayer::Flush(engine::DrawList& list) {
  for (auto& quads : quads_) {
    list.Quads(page_, quads);
    quads.clear();
  }
}

void FloatingTextLayer::Paint(engine::DrawList& list, const engine::Camera& camera) {
  const auto* shown = Object().Get<FloatingTextManager>();
  if (!shown) return;
  const engine::Projection project(camera);
  // The pixels that one unit of the board covers, so everything below grows and shrinks with the
  // camera's view.
  const float unit = project.x.Length(), rim = unit * kRingRim;
  const FloatingTextConfig &letters = FloatingTextManager::floatingTextConfig,
                           &bars = FloatingTextManager::floatingTextBgConfig;

  for (const auto& ring : shown->Rings()) {
    const EntityBase* building = ring.target.Get();
    if (!building || !building->Stands()) continue;
    const Vec2 middle = project(building->Place() + Vec3{-0.62f, 0.1f, 0.25f});
    const engine::Sprite& picture = pictures_.Of(
        {unit * kRingRadius, unit * kRingWidth, rim, ring.progress > 0.01f ? ring.progress : 0, kBack, kMine});
    Add(list, picture,
        {std::round(middle.x) - picture.width / 2, std::round(middle.y) - picture.height / 2, picture.width,
         picture.height},
        1);
  }

  for (const auto& bar : shown->Bars()) {
    const float alpha = bar.Alpha();
    if (alpha <= 0.01f) continue;
    // In whole pixels, so that all rims are alike.
    const Vec2 middle = project(bar.place) + Vec2{0, (bars.extraOffsetY + bars.fontSize / 2) / kParts * unit};
    // At 80 pixels a unit, a size of 100 by 50 becomes 80 by 20 pixels, as only half the height is
    // used. Height and outline keep at least one pixel, however small the view.
    const auto pixels = [unit](float parts) { return static_cast<int>(std::lround(parts / kParts * unit)); };
    const engine::Sprite& picture =
        pictures_.Of({pixels(bars.backgroundSize.x), std::max(1, pixels(bars.backgroundSize.y / 2)),
                      std::max(1, pixels(bars.outlineWidth)), bar.progress, bar.ghost, bar.isEnemy},
                     bars);
    const Vec2 low{std::round(middle.x - picture.width / 2), std::round(middle.y) - picture.height / 2};
    Add(list, picture, {low.x, low.y, picture.width, picture.height}, alpha);
  }
  // Empties the batch, so that a faded number cannot be sorted beneath an opaque bar.
  Flush(list);

  numbers_.Begin(unit * (letters.fontSize / kParts) / NumberPictures::kLetters);
  for (const auto& number : shown->Numbers()) {
    const float alpha = number.Alpha(), scale = numbers_.Enlarged() * number.Scale();
    if (alpha <= 0.01f || scale <= 0) continue;
    const engine::Sprite& picture = numbers_.Of(number.text, Legible(number.colour), list);
    const Vec2 size{picture.width * scale, picture.height * scale},
        middle = project(number.place + number.Offset()) + Vec2{0, letters.extraOffsetY / kParts * unit},
        low = middle - size / 2;
    Add(list, picture, {low.x, low.y, size.x, size.y}, alpha);
  }
  // Without this the last numbers would stay in the batch until the next Paint.
  Flush(list);
}

}  // namespace GameModule

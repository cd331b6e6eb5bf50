/*
 * Lays text out once at a fixed letter size and fits it to the world when painting. Size and turn
 * come from the object's x axis as the camera projects it, so the layout need not change when the
 * camera or the object moves.
 */
#include "game/presentation/WorldText.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiSources.h"

using engine::Vec2;

namespace GameModule {
namespace {

// Letters are laid out at this size and drawn smaller.
constexpr float kLetters = 48;
constexpr float kSmallest = 28;
constexpr Vec2 kBox{600, 80};

}  // namespace

WorldText::WorldText(float size, float room) : size_(size) {
  // The room is converted from world units to layout units: a room of 3 at size 0.6 gives a box
  // 240 wide. Without a room the letters have no smaller size to shrink to.
  text_.Set("",
            {.font = engine::UiSources::FindFont(""),
             .size = kLetters,
             .smallest = room > 0 ? kSmallest : 0,
             .cut = true,
             .outline = 5,
             .outlineColour = engine::Colour::Rgb(0x4a2f1c),
             .wrap = false,
             .markup = false},
            room > 0 ? Vec2{room / size * kLetters, kBox.y} : kBox);
}

void WorldText::SetSize(float size) {
  size_ = size;
}

void WorldText::SetInk(engine::Colour fill, engine::Colour outline) {
  engine::TextStyle style = text_.Style();
  style.colour = fill;
  style.outlineColour = outline;
  text_.SetStyle(style);
}

void WorldText::Paint(engine::DrawList& list, const engine::Camera& camera) {
  if (text_.Content().empty() || !text_.Style().font) return;
  const engine::Affine& place = Object().World();
  const engine::Projection project(camera, place.t);
  const Vec2 middle = project(place.t), along = project(place.t + place.x) - middle;
  // Projected pixels for one unit, times the letter height in units, over the layout size: 100
  // pixels at size 0.6 give 60 / 48 = 1.25.
  const float scale = along.Length() * size_ / kLetters;
  const engine::Transform2 before = list.CurrentTransform();
  list.SetTransform(engine::Transform2::Move(middle) *
                    engine::Transform2::Turn(std::atan2(along.y, along.x) / engine::kDegrees) *
                    engine::Transform2::Scale({scale, scale}));
  // Half the box back puts its middle on the origin, which the transform has moved to the object.
  text_.Draw(list, text_.Box() * -0.5f, {colour});
  // The list is shared with whatever paints next, so its transform must be put back.
  list.SetTransform(before);
}

}  // namespace GameModule

/*
 * Turns target rectangles into a material with round-cornered holes. Both SetMask overloads widen
 * targets through Opening, store them in openings_ and let SetProperties build a new material from
 * that list. OpenMask only stores the roundness, so it belongs before SetMask.
 */
#include "game/ui/lobby/TutorialMaskProperties.h"

#include <algorithm>

namespace Wayfinch {

using engine::Rect;
using engine::Vec2;
using engine::Vec4;

static constexpr std::size_t kMaxCenterSize = 10;
static constexpr float kSoftness = 10;

void TutorialMaskProperties::OnCreated() {
  SetProperties();
}

// Rounder corners cut off more, so the opening grows with them around the same centre. At full
// roundness (0.7 stored) a 90 by 190 target is padded to 100 by 200 and grows by 40 to 140 by 240.
Rect TutorialMaskProperties::Opening(Rect target) const {
  const Vec2 padded{target.width + kSoftness, target.height + kSoftness};
  const float grown = _radianRatio * std::min(padded.x, padded.y) * 0.4f / 0.7f;
  const Vec2 size{padded.x + grown, padded.y + grown}, centre = target.Centre();
  return {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y};
}

void TutorialMaskProperties::SetMask(const std::vector<Rect>& targets) {
  std::vector<Rect> openings;
  for (const Rect& target : targets) {
    if (openings.size() < kMaxCenterSize) openings.push_back(Opening(target));
  }
  // Unchanged openings keep their material, which makes it cheap to call this in every frame.
  if (openings == openings_) return;
  openings_ = std::move(openings);
  SetProperties();
}

void TutorialMaskProperties::SetMask(Rect target, float progress) {
  constexpr float kBeyond = 140;
  const Rect end = Opening(target), screen = Object().LocalRect();
  const Vec2 centre = end.Centre();
  // The distance to the farther edge counts. On a screen from -500 to 500 with the centre at 200,
  // dx is 700 and the width starts at 1540, reaching from -570 to 970.
  const float dx = std::max(centre.x - screen.x, screen.x + screen.width - centre.x);
  const float dy = std::max(centre.y - screen.y, screen.y + screen.height - centre.y);
  const Vec2 size = Lerp(Vec2{kBeyond + 2 * dx, kBeyond + 2 * dy}, Vec2{end.width, end.height}, progress);
  openings_ = {{centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y}};
  SetProperties();
}

void TutorialMaskProperties::SetProperties() {
  const auto material = std::make_shared<engine::Material>();
  material->kind = engine::Material::Kind::Holes;
  std::vector<Vec4> centres, sizes;
  std::vector<float> radii;
  for (const Rect& opening : openings_) {
    centres.push_back({opening.Centre().x, opening.Centre().y, 0, 0});
    sizes.push_back({opening.width, opening.height, 0, 0});
    // At full roundness this is half of the shorter side: 0.7 * 140 / 2 / 0.7 = 70.
    radii.push_back(_radianRatio * std::min(opening.width, opening.height) / 2 / 0.7f);
  }
  material->Set("_NumRegions", static_cast<float>(openings_.size()));
  material->Set("_CenterArray", centres);
  material->Set("_RectSizeArray", sizes);
  material->Set("_CornerRadiusArray", radii);
  material->Set("_Softness", kSoftness);
  SetMaterial(material);
}

}  // namespace Wayfinch

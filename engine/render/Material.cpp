/*
 * Stores values under names and, when drawing, reads them back with fallbacks to paint an area as
 * a sprite, a flat fill, a fill with holes or a rim.
 */
#include "engine/render/Material.h"

#include "engine/render/DrawList.h"

namespace engine {

void Material::Set(std::string_view property, Value value) {
  values_.insert_or_assign(std::string(property), std::move(value));
}

void Material::Draw(DrawList& list, Rect area, const Paint& paint) const {
  Paint own = paint;
  own.colour = paint.colour * Get("_BaseColor", Colour{});
  switch (kind) {
    case Kind::Plain:
      if (sprite) {
        list.DrawFrame(sprite, area, own);
      } else {
        list.Fill(area, own.colour);
      }
      break;
    case Kind::Holes: {
      const auto centres = Get("_CenterArray", std::vector<Vec4>{}), sizes = Get("_RectSizeArray", std::vector<Vec4>{});
      const auto radii = Get("_CornerRadiusArray", std::vector<float>{});
      // Turning a negative float into an unsigned number is undefined, so it is raised to 0 first.
      const float wanted = std::max(0.f, Get("_NumRegions", 0.f));
      // The shortest list sets the limit, so the loop never reads past an end: 3 regions with only
      // 2 centres give at most 2 holes.
      const std::size_t count = std::min({std::size_t(wanted), centres.size(), sizes.size(), radii.size()});
      std::vector<DrawList::Hole> holes;
      for (std::size_t i = 0; i < count; ++i) {
        holes.push_back({{centres[i].x, centres[i].y}, {sizes[i].x, sizes[i].y}, radii[i]});
      }
      list.FillWithHoles(area, holes, Get("_Softness", 10.f), own.colour);
      break;
    }
    case Kind::Frame: {
      const Vec4 size = Get("_RectSize", Vec4{area.width, area.height});
      const Rect rim{area.Centre().x - size.x / 2, area.Centre().y - size.y / 2, size.x, size.y};
      // The ratio is taken of half the shorter side: 200 by 100 at 0.2 gives a radius of 10.
      const float radius = Get("_CornerRadiusRatio", 0.2f) * std::min(size.x, size.y) / 2;
      list.RoundRim(rim, radius, Get("_Width", 8.f), own.colour);
      break;
    }
  }
}

}  // namespace engine

#include "engine/render/Material.h"

namespace engine {

void Properties::Set(std::string_view name, Value value) {
  const auto found = values_.find(name);
  if (found != values_.end()) {
    found->second = std::move(value);
  } else {
    values_.emplace(name, std::move(value));
  }
}

void Properties::Unset(std::string_view name) {
  const auto found = values_.find(name);
  if (found != values_.end()) values_.erase(found);
}

void Material::Draw(DrawList& list, Rect area, const Paint& paint, const Properties* over) const {
  const auto get = [&]<class T>(std::string_view property, T fallback) {
    return over && over->Has(property) ? over->Get<T>(property, fallback) : Get<T>(property, fallback);
  };
  Paint own = paint;
  own.colour = paint.colour * get("_BaseColor", Colour{});
  switch (kind) {
    case Kind::Plain:
      if (sprite) {
        list.DrawFrame(sprite, area, own);
      } else {
        list.Fill(area, own.colour);
      }
      break;
    case Kind::Holes: {
      const auto centres = get("_CenterArray", std::vector<Vec4>{}), sizes = get("_RectSizeArray", std::vector<Vec4>{});
      const auto radii = get("_CornerRadiusArray", std::vector<float>{});
      const float wanted = std::max(0.f, get("_NumRegions", 0.f));
      const std::size_t count = std::min({std::size_t(wanted), centres.size(), sizes.size(), radii.size()});
      std::vector<DrawList::Hole> holes;
      for (std::size_t i = 0; i < count; ++i) {
        holes.push_back({{centres[i].x, centres[i].y}, {sizes[i].x, sizes[i].y}, radii[i]});
      }
      list.FillWithHoles(area, holes, get("_Softness", 10.f), own.colour);
      break;
    }
    case Kind::Frame: {
      const Vec4 size = get("_RectSize", Vec4{area.width, area.height});
      const Rect rim{area.Centre().x - size.x / 2, area.Centre().y - size.y / 2, size.x, size.y};
      const float radius = get("_CornerRadiusRatio", 0.2f) * std::min(size.x, size.y) / 2;
      list.RoundRim(rim, radius, get("_Width", 8.f), own.colour);
      break;
    }
  }
}

}  // namespace engine

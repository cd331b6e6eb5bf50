#pragma once

#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Vec.h"
#include "engine/render/Sprite.h"

namespace engine {

class DrawList;
struct Paint;

// How a surface is painted. Materials are shared; copy one to change it for a single object.
class Material {
 public:
  // Plain: the sprite in "_BaseColor". Holes: an even tint with openings, told by "_NumRegions", "_CenterArray",
  // "_RectSizeArray", "_CornerRadiusArray" and "_Softness". Frame: a rounded rim with "_RectSize" (the area's size
  // otherwise), "_CornerRadiusRatio" (1 makes the short sides round) and "_Width".
  enum class Kind { Plain, Holes, Frame };

  std::string name;
  Kind kind = Kind::Plain;
  Sprite sprite;
  // The other face, for what turns over; `sprite` when there is none.
  Sprite back;

  using Value = std::variant<float, Colour, Vec4, std::vector<float>, std::vector<Vec4>>;
  void Set(std::string_view property, Value value);
  // The fallback also where the value is of another kind.
  template <class T>
  T Get(std::string_view property, T fallback = {}) const {
    const auto found = values_.find(property);
    const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
  }

  // Over an area in the list's units; openings count in the same units.
  void Draw(DrawList& list, Rect area, const Paint& paint) const;

 private:
  std::map<std::string, Value, std::less<>> values_;
};

}  // namespace engine

#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Vec.h"
#include "engine/render/DrawList.h"

namespace engine {

// Named values, such as "_BaseColor": those of a material, or those that one object sets over them.
class Properties {
 public:
  using Value = std::variant<float, Colour, Vec4, std::vector<float>, std::vector<Vec4>>;

  void Set(std::string_view name, Value value);
  bool Has(std::string_view name) const { return values_.find(name) != values_.end(); }
  // The fallback also where the value is of another kind.
  template <class T>
  T Get(std::string_view name, T fallback = {}) const {
    const auto found = values_.find(name);
    const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
  }
  void Unset(std::string_view name);
  bool Empty() const { return values_.empty(); }

 private:
  std::map<std::string, Value, std::less<>> values_;
};

// How a surface is painted. Materials are shared; copy one to change it for a single object.
class Material : public Properties {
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

  void Enable(std::string_view keyword) { keywords_.emplace(keyword); }
  void Disable(std::string_view keyword) { keywords_.erase(std::string(keyword)); }
  bool IsEnabled(std::string_view keyword) const { return keywords_.contains(std::string(keyword)); }

  // Over an area in the list's units; openings count in the same units. Values in `over` come before the material's
  // own.
  void Draw(DrawList& list, Rect area, const Paint& paint = {}, const Properties* over = nullptr) const;

 private:
  std::set<std::string> keywords_;
};

}  // namespace engine

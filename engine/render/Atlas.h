#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"
#include "engine/render/Sprite.h"

namespace engine {

// Many sprites on a few pages. The file NAME.atlas lists one sprite a line:
//   name page x y width height border-left border-top border-right border-bottom pivot-x pivot-y
// in pixels (y from the top; the pivot from the lower left, in parts of the size); lines that begin with # are remarks.
// The pages lie beside it as NAME-0.png, NAME-1.png, … with straight alpha, at most 4096 pixels a side, and four clear
// pixels between sprites.
class Atlas {
 public:
  // Only the index is read now; a page is read when one of its sprites is first drawn. Failures name file and line.
  static Result<std::unique_ptr<Atlas>> Load(const std::string& path);

  // Nothing when there is no such sprite. Sprites live as long as the atlas.
  const Sprite* Find(std::string_view name) const;
  const std::map<std::string, Sprite, std::less<>>& Sprites() const { return sprites_; }

 private:
  std::map<std::string, Sprite, std::less<>> sprites_;
};

}  // namespace engine

#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Catalogue.h"
#include "engine/assets/Skeletal.h"
#include "engine/render/Atlas.h"

namespace engine {

// All pictures that the build has drawn, found by their own names ("icon/shop") or by asset keys.
class Pictures {
 public:
  // From the folder with the atlases, the catalogue and the rigs.
  static Result<std::unique_ptr<Pictures>> Load(const std::string& folder);

  // Empty when there is no such picture.
  Sprite Find(std::string_view nameOrKey) const;
  // The moving picture behind a key; none when the key stands for something else.
  std::shared_ptr<const SkeletalData> FindSkeletal(std::string_view key) const;

  const Catalogue& Keys() const { return *keys_; }

 private:
  std::unique_ptr<Catalogue> keys_;
  std::vector<std::unique_ptr<Atlas>> atlases_;
  std::unordered_map<std::string_view, const Sprite*> sprites_;
  SkeletalData::Rigs rigs_;
};

}  // namespace engine

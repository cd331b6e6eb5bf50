/*
 * Loads the catalogue, the atlases of a folder and its rigs, then answers names with sprites or
 * skeletons. A name is looked up among the atlas sprites first, then as an asset key whose source
 * leads on. The first part that cannot be loaded ends Load with its message.
 */
#include "engine/assets/Pictures.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace engine {

Result<std::unique_ptr<Pictures>> Pictures::Load(const std::string& folder) {
  auto pictures = std::make_unique<Pictures>();
  Result<std::unique_ptr<Catalogue>> keys = Catalogue::Load(folder + "/catalogue");
  if (!keys) return Failure{keys.Error()};
  pictures->keys_ = *std::move(keys);
  std::error_code missing;
  for (const auto& file : std::filesystem::directory_iterator(folder, missing)) {
    if (file.path().extension() == ".atlas") {
      Result<std::unique_ptr<Atlas>> atlas = Atlas::Load(file.path().generic_string());
      if (!atlas) return Failure{atlas.Error()};
      // Keys and values point into the atlas, which atlases_ keeps at a fixed address. Of two
      // sprites with one name the first stays.
      for (const auto& [name, sprite] : (*atlas)->Sprites()) pictures->sprites_.emplace(name, &sprite);
      pictures->atlases_.push_back(*std::move(atlas));
    }
  }
  std::ifstream in(folder + "/rigs");
  std::ostringstream rigs;
  rigs << in.rdbuf();
  std::string problems = in ? pictures->rigs_.Add(folder + "/rigs", rigs.view()) : folder + "/rigs: cannot be read";
  if (!problems.empty()) return Failure{std::move(problems)};
  return pictures;
}

Sprite Pictures::Find(std::string_view name) const {
  if (const auto sprite = sprites_.find(name); sprite != sprites_.end()) return *sprite->second;
  const Asset* asset = keys_->Find(name);
  // An asset that names itself as its source ends here, as it would ask for itself for ever.
  return asset && asset->kind == AssetKind::Sprite && asset->source != name ? Find(asset->source) : Sprite{};
}

std::shared_ptr<const SkeletalData> Pictures::FindSkeletal(std::string_view key) const {
  const Asset* asset = keys_->Find(key);
  return asset && asset->kind == AssetKind::Skeleton ? rigs_.Make(asset->source, asset->properties) : nullptr;
}

}  // namespace engine

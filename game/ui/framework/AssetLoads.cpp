/*
 * Loads sprites and skeletal data by path through AssetsManager, and sets pictures on images.
 * ShowPicture keeps one LoadedPicture on the image's object, and its AssetLoads starts a new life
 * for each picture asked for.
 */
#include "game/ui/framework/AssetLoads.h"

#include "engine/assets/Skeletal.h"
#include "engine/base/Text.h"
#include "engine/ui/Image.h"
#include "game/presentation/AssetsManager.h"

namespace UIFramework {

using AssetsModule::AssetsManager;

namespace {

// On images whose pictures are loaded.
class LoadedPicture : public engine::Component {
 public:
  engine::Task<> Show(std::string path) {
    // Must come before the wait: it ends a Show that still waits for an earlier path, which could
    // otherwise finish late and replace the newer picture.
    loads_.Begin();
    engine::Sprite sprite = co_await loads_.Picture(std::move(path));
    Object().Get<engine::Image>()->SetSprite(std::move(sprite));
  }

 private:
  AssetLoads loads_;
};

}  // namespace

engine::Task<engine::Sprite> AssetLoads::Picture(std::string path) {
  if (engine::IsBlank(path)) co_return engine::Sprite();
  co_return *co_await AssetsManager::Instance().LoadAssetAsync<engine::Sprite>(std::move(path));
}

engine::Task<std::shared_ptr<const engine::SkeletalData>> AssetLoads::Moving(std::string path) {
  if (engine::IsBlank(path)) co_return nullptr;
  co_return co_await AssetsManager::Instance().LoadAssetAsync<engine::SkeletalData>(std::move(path));
}

engine::Task<> ShowPicture(engine::Image* image, std::string path) {
  // The component is reused from call to call, because only a shared loads_ can end the earlier
  // request.
  if (image) co_await image->Object().GetOrAdd<LoadedPicture>()->Show(std::move(path));
}

}  // namespace UIFramework

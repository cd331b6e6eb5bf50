/*
 * Turns a key into a loaded object by looking up its catalogue entry and branching on the entry's
 * kind. Pictures, skeletons and materials come from the open picture catalogue, while sounds and
 * texts are read from shipped files. Whatever goes wrong is thrown as an ArgumentError, which
 * AssetsManager passes on to those who wait.
 */
#include "game/presentation/AssetStore.h"

#include "engine/assets/Pictures.h"
#include "engine/audio/AudioClip.h"
#include "engine/render/Material.h"
#include "engine/storage/Shipped.h"
#include "engine/task/Waits.h"
#include "engine/ui/UiSources.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/SceneTemplates.h"

using namespace engine;

namespace AssetsModule {
namespace {

// The name is the key's last part without its file type: "a/b/wood.mat" gives "wood", and a name
// without a dot stays whole.
std::shared_ptr<const Material> MakeMaterial(const std::string& key, const Asset& asset, const Pictures& pictures) {
  auto material = std::make_shared<Material>();
  material->name = key.substr(key.rfind('/') + 1);
  material->name.resize(std::min(material->name.rfind('.'), material->name.size()));
  material->sprite = pictures.Find(asset.Get("closed"));
  material->back = pictures.Find(asset.Get("picture"));
  // Without a "closed" picture the ordinary one moves to the front, and the back is left empty.
  if (!material->sprite) material->sprite = std::exchange(material->back, {});
  if (const auto sky = Colour::Parse(asset.Get("sky"))) material->Set("_BaseColor", *sky);
  return material;
}

template <class T>
LoadedAsset Taken(Result<T> result) {
  if (!result) throw ArgumentError(result.Error());
  return LoadedAsset::Of(*std::move(result));
}

}  // namespace

Task<LoadedAsset> AssetStore::Load(std::string key) {
  // Holding the pointer keeps the pictures and the catalogue entry alive while the coroutine is
  // suspended.
  const std::shared_ptr<const Pictures> pictures = UiSources::Shared().pictures;
  if (!pictures) throw ArgumentError("no assets are open");
  if (const Result<std::string>& whole = pictures->Keys().Whole(key); !whole) throw ArgumentError(whole.Error());
  const Asset& asset = *pictures->Keys().Find(key);
  switch (asset.kind) {
    case AssetKind::Template:
      co_return LoadedAsset::Of(SceneTemplates::Make(key, asset, pictures));
    case AssetKind::Sprite: {
      const Sprite sprite = pictures->Find(key);
      // A missing sprite gives a null object, not an exception; AssetsManager::Start counts that
      // as a failure.
      co_return LoadedAsset::Of(sprite ? std::make_shared<const Sprite>(sprite) : nullptr);
    }
    case AssetKind::Material:
      co_return LoadedAsset::Of(MakeMaterial(key, asset, *pictures));
    case AssetKind::Clip: {
      const std::string file = Shipped::Path("sound/" + asset.source + ".ogg");
      // The lambda owns a copy of the path, as it runs on a worker.
      auto clip = co_await OnWorker([file] { return AudioClip::Load(file); });
      co_return Taken(std::move(clip));
    }
    case AssetKind::Skeleton:
      co_return LoadedAsset::Of(pictures->FindSkeletal(key));
    case AssetKind::Text:
    case AssetKind::Settings:
    case AssetKind::Table: {
      Result<std::string> text = Shipped::Read(key);
      if (!text) throw ArgumentError(text.Error());
      co_return LoadedAsset::Of(std::make_shared<const std::string>(*std::move(text)));
    }
    case AssetKind::Font:
      break;
  }
  throw ArgumentError("fonts are chosen by language, not by key");
}

}  // namespace AssetsModule

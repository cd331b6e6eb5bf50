#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/task/Completion.h"
#include "game/core/startup/ManagerBase.h"

namespace AssetsModule {

// What a key stands for once it is loaded, whatever its type.
struct LoadedAsset {
  std::shared_ptr<const void> object;
  std::type_index type = typeid(void);

  template <class T>
  static LoadedAsset Of(std::shared_ptr<T> object) {
    return {std::move(object), typeid(std::remove_const_t<T>)};
  }
};

// The one door to everything that asset keys stand for: engine::SceneTemplate, Sprite, Material, AudioClip,
// SkeletalData, and std::string for tables and texts. Each is loaded once and then shared.
class AssetsManager : public ToolModule::ManagerBase<AssetsManager> {
 public:
  struct MemoryInfo {
    std::string AssetName;
    std::int64_t MemorySize = 0;
    std::string Group;
  };

  engine::Task<> Init() override;
  bool initcomplete = false;
  // From 0 to 1.
  float BundleLoadingProgress = 0;

  // The one way to write a key, whichever form it comes in: with or without its file type, or just its last part. Ask
  // for it before keeping anything by key. What is no key comes back as it is.
  static std::string_view KeyOf(std::string_view assetPath);

  // Raises an ArgumentError for what is no key and for what cannot be loaded, to all that wait for it alike, and an
  // InvalidCast where the key stands for something else. Inline when it is loaded already.
  template <class T>
  engine::Task<std::shared_ptr<const T>> LoadAssetAsync(std::string assetPath) {
    LoadedAsset loaded = co_await Load(assetPath);
    if (loaded.type != typeid(T))
      throw engine::InvalidCast(assetPath + " is no " + std::string(engine::ClassName<T>()));
    co_return std::static_pointer_cast<const T>(std::move(loaded.object));
  }
  // For callers that have something else to show: the failure is logged, and there is nothing.
  template <class T>
  engine::Task<std::shared_ptr<const T>> LoadAssetOrNone(std::string assetPath) {
    try {
      co_return co_await LoadAssetAsync<T>(std::move(assetPath));
    } catch (const engine::InvalidCast& error) {
      engine::Log::Error(error.what());
    } catch (const engine::ArgumentError&) {
      // The manager has logged it.
    }
    co_return nullptr;
  }
  // A table, a settings asset or another text.
  engine::Task<std::string> LoadText(std::string assetPath);

  // Gives back one load. After the last one the asset is let go; who still holds it keeps it.
  void UnloadAsset(std::string_view assetPath);
  // Gives back one load of each asset of the group, which is a key's first folder.
  void UnloadGroup(const std::string& groupName);
  // Whatever the count.
  void ForceUnloadAsset(std::string_view assetPath);
  // All that nobody holds any more, whatever their counts.
  void ForceUnloadUnusedAssets();
  // 0 when it is not loaded.
  int RefCount(std::string_view assetPath) const;
  // Estimates, by key.
  std::vector<MemoryInfo> GetMemoryUsageDetails() const;

  // Where assets come from; AssetStore when empty.
  using Source = std::function<engine::Task<LoadedAsset>(std::string key)>;
  void SetSource(Source source) { source_ = std::move(source); }

 private:
  struct AssetHandleInfo {
    int RefCount = 0;
    LoadedAsset Result;
    engine::Completion<> WaitSource;
  };
  using Handle = std::shared_ptr<AssetHandleInfo>;

  engine::Task<LoadedAsset> Load(std::string assetPath);
  engine::Task<> Start(std::string key, Handle handle);
  void Release(const std::string& key);

  Source source_;
  std::unordered_map<std::string, Handle> _assetHandleMap;
  std::map<std::string, std::int64_t> _assetMemoryUsage;
  // The keys that are loaded or loading.
  std::map<std::string, std::vector<std::string>> _assetGroupDict;
};

}  // namespace AssetsModule

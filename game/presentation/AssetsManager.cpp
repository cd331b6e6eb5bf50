/*
 * Shares loaded assets by key and counts how many loads are still to be given back. The first
 * request for a key makes a handle and starts the loading; later ones wait on the same handle, so
 * the source is asked once. Handles, group lists and memory estimates are all kept under the form
 * of key that KeyOf returns, and Release clears all three together.
 */
#include "game/presentation/AssetsManager.h"

#include <algorithm>

#include "engine/assets/Pictures.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/ui/UiSources.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/presentation/AssetStore.h"
#include "game/presentation/ObjPoolManager.h"

using namespace engine;
using ToolModule::DebugExtend;

namespace AssetsModule {
namespace {

std::string GroupOf(const std::string& key) {
  return key.substr(0, key.find('/'));
}

// Four bytes a pixel and two a sample for each channel, so a 256 by 128 sprite counts as 131072.
// Other types get a flat 1024.
std::int64_t EstimateMemoryUsage(const LoadedAsset& asset) {
  if (asset.type == typeid(Sprite)) {
    const auto& sprite = *static_cast<const Sprite*>(asset.object.get());
    return std::int64_t(sprite.width) * std::int64_t(sprite.height) * 4;
  }
  if (asset.type == typeid(AudioClip)) {
    const auto& clip = *static_cast<const AudioClip*>(asset.object.get());
    return std::int64_t(clip.Samples()) * clip.Channels() * 2;
  }
  return 1024;
}

}  // namespace

Task<> AssetsManager::Init() {
  _assetGroupDict.clear();
  if (const auto& pictures = UiSources::Shared().pictures) {
    // Indexing alone creates the group with an empty list, so UnloadGroup knows it before anything
    // is loaded.
    for (const std::string& key : pictures->Keys().Known()) _assetGroupDict[GroupOf(key)];
  }
  BundleLoadingProgress = 1;
  ObjPoolManager::Instance().Init().Forget();
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::AssetsManagerInitComplete);
  initcomplete = true;
  co_return;
}

// The view points into the catalogue or at the caller's own text, so the callers here copy it into
// a string before keeping it.
std::string_view AssetsManager::KeyOf(std::string_view assetPath) {
  const auto& pictures = UiSources::Shared().pictures;
  if (!pictures) return assetPath;
  const Result<std::string>& whole = pictures->Keys().Whole(assetPath);
  return whole ? std::string_view(*whole) : assetPath;
}

Task<LoadedAsset> AssetsManager::Load(std::string assetPath) {
  std::string key(KeyOf(assetPath));
  Handle& known = _assetHandleMap[key];
  const bool first = !known;
  if (first) known = std::make_shared<AssetHandleInfo>();
  // An own copy of the pointer: the map entry may be released while this waits, and the result
  // must outlive it.
  const Handle handle = known;
  // Counted before the loading ends, so callers that are still waiting count too.
  ++handle->RefCount;
  if (first) {
    _assetGroupDict[GroupOf(key)].push_back(key);
    Start(std::move(key), handle).Forget();
  }
  co_await handle->WaitSource;
  co_return handle->Result;
}

Task<> AssetsManager::Start(std::string key, Handle handle) {
  std::string failure;
  try {
    handle->Result = co_await (source_ ? source_(key) : AssetStore::Load(key));
    if (!handle->Result.object) failure = "there is nothing behind it";
  } catch (const std::exception& error) {
    failure = error.what();
  }
  // It may have been given back meanwhile, and even asked for anew.
  const auto entry = _assetHandleMap.find(key);
  // Comparing handles, not just keys, keeps a late result from recording its size under a newer
  // load, or a late failure from releasing that load.
  const bool current = entry != _assetHandleMap.end() && entry->second == handle;
  if (failure.empty()) {
    if (current) _assetMemoryUsage[key] = EstimateMemoryUsage(handle->Result);
    handle->WaitSource.Set();
    co_return;
  }
  // The entry goes before the waiters hear of the failure, so the next request starts afresh.
  // Their counts vanish with it, leaving them nothing to give back.
  if (current) Release(key);
  failure = "The asset " + key + " cannot be loaded: " + failure;
  Log::Error(failure);
  handle->WaitSource.Fail(std::make_exception_ptr(ArgumentError(failure)));
}

Task<std::string> AssetsManager::LoadText(std::string assetPath) {
  const auto text = co_await LoadAssetAsync<std::string>(std::move(assetPath));
  co_return *text;
}

// The key must not be a reference into the group list or the handle map, since both are changed
// here while it is still in use.
void AssetsManager::Release(const std::string& key) {
  std::erase(_assetGroupDict[GroupOf(key)], key);
  _assetMemoryUsage.erase(key);
  _assetHandleMap.erase(key);
}

void AssetsManager::UnloadAsset(std::string_view assetPath) {
  const std::string key(KeyOf(assetPath));
  const auto entry = _assetHandleMap.find(key);
  if (entry == _assetHandleMap.end()) return;
  // After two loads the first call leaves 1 and the asset stays; the second reaches 0 and releases
  // it.
  if (--entry->second->RefCount > 0) {
    DebugExtend::Log(key + " 有引用, 不卸载");
    return;
  }
  DebugExtend::Log("卸载" + key);
  Release(key);
}

void AssetsManager::UnloadGroup(const std::string& groupName) {
  const auto group = _assetGroupDict.find(groupName);
  if (group == _assetGroupDict.end()) {
    DebugExtend::LogError("[AssetsManager.UnloadGroup] 未知分组或列表为空: groupName=" + groupName);
    return;
  }
  // A copy, because releasing an asset removes its key from the list being walked.
  const std::vector<std::string> keys = group->second;
  for (const std::string& key : keys) UnloadAsset(key);
}

void AssetsManager::ForceUnloadAsset(std::string_view assetPath) {
  const std::string key(KeyOf(assetPath));
  if (_assetHandleMap.contains(key)) Release(key);
}

void AssetsManager::ForceUnloadUnusedAssets() {
  std::vector<std::string> unused;
  for (const auto& [key, handle] : _assetHandleMap) {
    // A count of 1 means that only the handle holds the object. One still loading has no object
    // and a count of 0, so it is left alone.
    if (handle->Result.object.use_count() == 1) unused.push_back(key);
  }
  for (const std::string& key : unused) Release(key);
}

int AssetsManager::RefCount(std::string_view assetPath) const {
  const auto entry = _assetHandleMap.find(std::string(KeyOf(assetPath)));
  return entry == _assetHandleMap.end() ? 0 : entry->second->RefCount;
}

std::vector<AssetsManager::MemoryInfo> AssetsManager::GetMemoryUsageDetails() const {
  std::vector<MemoryInfo> details;
  // Assets still loading are absent, as a size is noted only on success.
  for (const auto& [key, size] : _assetMemoryUsage) details.push_back({key, size, {}});
  return details;
}

}  // namespace AssetsModule

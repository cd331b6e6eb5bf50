/*
 * Loads the pictures of anything that can be given to a player. The public getters ask the virtual
 * path methods of the row and hand the result to LoadSprite or LoadSpine, so a row type only needs
 * to override paths. An empty path runs through as no picture, not as a failure.
 */
#include "game/data/tables/IGlobalAssetsInfo.h"

#include "engine/assets/Skeletal.h"
#include "engine/base/Text.h"
#include "engine/render/Sprite.h"
#include "game/presentation/AssetsManager.h"

namespace DataModule {

using AssetsModule::AssetsManager;

// The path is a value, kept by the coroutine while it waits; this is why the row may go before the
// task ends.
IGlobalAssetsInfo::SpriteTask IGlobalAssetsInfo::LoadSprite(std::string path) {
  if (engine::IsBlank(path)) co_return nullptr;
  co_return co_await AssetsManager::Instance().LoadAssetAsync<engine::Sprite>(std::move(path));
}

IGlobalAssetsInfo::SpineTask IGlobalAssetsInfo::LoadSpine(std::string path) {
  if (engine::IsBlank(path)) co_return nullptr;
  co_return co_await AssetsManager::Instance().LoadAssetAsync<engine::SkeletalData>(std::move(path));
}

IGlobalAssetsInfo::SpriteTask IGlobalAssetsInfo::GetIconSprite(int level) const {
  return LoadSprite(IconSpritePath(level));
}

IGlobalAssetsInfo::SpineTask IGlobalAssetsInfo::GetIconSpine(int level) const {
  return LoadSpine(IconSpinePath(level));
}

IGlobalAssetsInfo::SpriteTask IGlobalAssetsInfo::GetBgIcon() const {
  return LoadSprite(BgIconPath());
}

IGlobalAssetsInfo::SpriteTask IGlobalAssetsInfo::GetTypeIcon() const {
  return LoadSprite(TypeIconPath());
}

IGlobalAssetsInfo::SpriteTask IGlobalAssetsInfo::GetBg2Icon() const {
  return LoadSprite(Bg2IconPath());
}

int IGlobalAssetsInfo::RareLevel() const {
  return static_cast<int>(engine::ParseEnum<DataModule::RareLevel>(RarityText()).value_or(DataModule::RareLevel::R));
}

// One lasting empty string, as the text getters return references.
const std::string& IGlobalAssetsInfo::NoText() {
  static const std::string none;
  return none;
}

std::string IGlobalAssetsInfo::ThingFrame(int rareLevel) {
  if (rareLevel < 0 || rareLevel > 3) return {};
  // File numbers start at 1: rarity 0 gives "_1.png", 3 gives "_4.png".
  return "SpritesBundle/Brackenfall/bmp_BF_js_djk_" + std::to_string(rareLevel + 1) + ".png";
}

std::string IGlobalAssetsInfo::CardFrame(int rareLevel) {
  // Indexed by rarity: 0 takes file 9, 1 to 3 take files 3 to 5.
  static constexpr int numbers[] = {9, 3, 4, 5};
  if (rareLevel < 0 || rareLevel > 3) return {};
  return "02CoreGameBundle/Sprites/HeroCardPanel/bmp_BF_kp_wzd_" + std::to_string(numbers[rareLevel]) + ".png";
}

}  // namespace DataModule

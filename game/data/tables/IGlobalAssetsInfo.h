#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Vec.h"
#include "engine/task/Task.h"
#include "game/data/tables/Enums.h"

namespace engine {
class SkeletalData;
struct Sprite;
}  // namespace engine

namespace DataModule {

// Whatever can be given to a player: a resource, a card, a voucher, a chest, an artifact, a banner, an emote. Reward
// screens treat all alike.
class IGlobalAssetsInfo {
 public:
  virtual ~IGlobalAssetsInfo() = default;

  virtual const std::string& Id() const = 0;
  virtual float IconScale() const { return 1; }
  virtual engine::Vec2 IconArchPosition() const { return {0, 4}; }
  // Text keys.
  virtual const std::string& Name() const = 0;
  virtual const std::string& Des() const = 0;
  virtual const std::string& Explain() const { return NoText(); }
  const std::string& UseClass() const { return NoText(); }
  // One of the seven appliers of rewards, by name.
  virtual std::string_view RewardClass() const = 0;
  // A value of the enumeration; what is no rarity counts as R.
  virtual int RareLevel() const;
  virtual GlobalAssetsType Type() const = 0;

  // None, and at once, where there is no such picture. A picture that cannot be loaded fails for whoever waits. The row
  // need not outlive the task.
  using SpriteTask = engine::Task<std::shared_ptr<const engine::Sprite>>;
  using SpineTask = engine::Task<std::shared_ptr<const engine::SkeletalData>>;
  SpriteTask GetIconSprite(int level) const;
  SpineTask GetIconSpine(int level) const;
  SpriteTask GetBgIcon() const;
  SpriteTask GetTypeIcon() const;
  SpriteTask GetBg2Icon() const;

  // Where these pictures lie.
  virtual std::string IconSpritePath(int level) const = 0;
  virtual std::string IconSpinePath(int level) const { return {}; }
  virtual std::string BgIconPath() const { return CardFrame(RareLevel()); }
  virtual std::string TypeIconPath() const { return {}; }
  virtual std::string Bg2IconPath() const { return {}; }
  // Frames by rarity, for cards and the artifacts beside them. Blank for what is no rarity.
  static std::string CardFrame(int rareLevel);
  virtual bool ShowBGImage() const { return true; }
  virtual bool ShowTypeImage() const { return false; }
  static constexpr bool ShowBG2Image() { return false; }

 protected:
  virtual const std::string& RarityText() const { return NoText(); }

  static const std::string& NoText();
  static SpriteTask LoadSprite(std::string path);
  static SpineTask LoadSpine(std::string path);
  static std::string ThingFrame(int rareLevel);
};

}  // namespace DataModule

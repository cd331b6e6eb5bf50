#pragma once

#include <string>
#include <string_view>

#include "engine/base/Vec.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

// Whatever can be given to a player: a resource, a card, a voucher, a chest, an artifact, a banner, an emote. Reward
// screens treat all alike. A path is blank where there is no such picture.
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

  virtual std::string IconSpritePath(int level) const = 0;
  virtual std::string IconSpinePath(int level) const { return {}; }
  virtual std::string BgIconPath() const { return CardFrame(RareLevel()); }
  virtual std::string TypeIconPath() const { return {}; }
  virtual std::string Bg2IconPath() const { return {}; }
  virtual bool ShowBGImage() const { return true; }
  virtual bool ShowTypeImage() const { return false; }
  static constexpr bool ShowBG2Image() { return false; }

 protected:
  virtual const std::string& RarityText() const { return NoText(); }

  static const std::string& NoText();
  // Frames by rarity: for things, and for cards. Blank for what is no rarity.
  static std::string ThingFrame(int rareLevel);
  static std::string CardFrame(int rareLevel);
};

}  // namespace DataModule

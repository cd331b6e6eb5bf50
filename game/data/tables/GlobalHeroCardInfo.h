/*
 * Presents a hero card through the common reward interface. The base loads whatever paths these
 * overrides give, and BgIconPath is left to the base, which takes the card frame by rarity.
 */
#pragma once

#include "game/data/tables/GlobalHeroCardInfoColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"

namespace DataModule {

struct GlobalHeroCardInfo : GlobalHeroCardInfoColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  float IconScale() const override { return 1.7f; }
  // Centred, where the base shifts the icon by 4.
  engine::Vec2 IconArchPosition() const override { return {0, 0}; }
  const std::string& Name() const override { return name; }
  const std::string& Des() const override { return des; }
  std::string_view RewardClass() const override { return "ApplyRewardHeroCard"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::Card; }
  std::string IconSpritePath(int level) const override { return GetIconPath(level); }
  // The badge of the building's kind.
  std::string TypeIconPath() const override;
  std::string Bg2IconPath() const override { return ThingFrame(RareLevel()); }
  // The base hides the type picture; cards show theirs, the badge from TypeIconPath.
  bool ShowTypeImage() const override { return true; }

  // The icon of a level from 1; level -1 gives the whole column, -2 the portrait.
  std::string GetIconPath(int level) const;

 protected:
  // The base parses this text in RareLevel, which in turn picks both frames.
  const std::string& RarityText() const override { return rareLevel; }
};

}  // namespace DataModule

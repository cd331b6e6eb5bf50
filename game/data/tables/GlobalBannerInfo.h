/*
 * Presents a banner row through the common reward interface. The picture is the banner itself,
 * chosen by the art flag whatever the level, and one text column serves as both name and
 * description.
 */
#pragma once

#include "game/data/tables/GlobalBannerInfoColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

struct GlobalBannerInfo : GlobalBannerInfoColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  float IconScale() const override { return 0.6f; }
  const std::string& Name() const override { return des; }
  const std::string& Des() const override { return des; }
  std::string_view RewardClass() const override { return "ApplyRewardBanner"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::Banner; }
  std::string IconSpritePath(int) const override { return BannerPath(); }
  // Replaces the card frame that the base would pick by rarity; an empty path makes GetBgIcon
  // yield no picture.
  std::string BgIconPath() const override { return {}; }
  bool ShowBGImage() const override { return false; }

  const std::string& BannerPath() const { return IsOn(TableFlag::ArtVisualV1IsBTest) ? NewBannerPath : OldBannerPath; }
};

}  // namespace DataModule

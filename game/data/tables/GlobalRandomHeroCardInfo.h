/*
 * Presents a random card voucher through the common reward interface. The second background comes
 * from the row's own column, while the first is inherited and follows the rarity.
 */
#pragma once

#include "engine/base/Text.h"
#include "game/data/tables/GlobalRandomHeroCardInfoColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

struct GlobalRandomHeroCardInfo : GlobalRandomHeroCardInfoColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  const std::string& Name() const override { return name; }
  const std::string& Des() const override { return des; }
  std::string_view RewardClass() const override { return "ApplyRewardRandomHeroCard"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::RandomCard; }
  std::string IconSpritePath(int level) const override { return GetIconPath(level); }
  std::string Bg2IconPath() const override { return bgIconPath; }

  const std::string& GetIconPath(int) const {
    // The new icon needs both the flag and a filled column, so a row without new art keeps its
    // iconPath even while the flag is on.
    return IsOn(TableFlag::ArtVisualV1IsBTest) && !engine::IsBlank(newIconPath) ? newIconPath : iconPath;
  }

 protected:
  const std::string& RarityText() const override { return rareLevel; }
};

}  // namespace DataModule

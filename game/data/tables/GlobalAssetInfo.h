#pragma once

#include "game/data/tables/GlobalAssetInfoColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"

namespace DataModule {

struct GlobalAssetInfo : GlobalAssetInfoColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  const std::string& Name() const override { return name; }
  const std::string& Des() const override { return des; }
  std::string_view RewardClass() const override { return "ApplyRewardResources"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::Resource; }
  // Old art: one icon for each level, from 0; level -1 stands for the default icon. New art has one icon.
  std::string IconSpritePath(int level) const override;
  std::string IconSpinePath(int level) const override;
  std::string BgIconPath() const override;
  std::string Bg2IconPath() const override { return iconBGPath; }

  const std::string& GetIconPath(int level) const { return iconPath; }
  // A sprite, or the data of an animation.
  const std::string& DefaultIconPath() const;
  SpriteTask GetDefaultIconSprite() const { return LoadSprite(DefaultIconPath()); }
  SpineTask GetDefaultIconSpine() const { return LoadSpine(DefaultIconPath()); }

 protected:
  const std::string& RarityText() const override { return rareLevel; }
};

}  // namespace DataModule

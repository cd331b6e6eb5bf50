#pragma once

#include <optional>

#include "game/data/tables/GlobalBoxInfoColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

// Chest records name their row by its position in the list, not by its id.
struct GlobalBoxInfo : GlobalBoxInfoColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  const std::string& Name() const override { return boxName; }
  const std::string& Des() const override { return des; }
  std::string_view RewardClass() const override { return "ApplyRewardBox"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::Chest; }
  std::string IconSpritePath(int) const override { return iconPath; }
  std::string TypeIconPath() const override { return iconPath; }
  std::string Bg2IconPath() const override { return ThingFrame(3); }

  const std::string& SpinePath() const { return IsOn(TableFlag::ArtVisualV1IsBTest) ? SpineBPath : SpineAPath; }
  const std::string& CloseSpinePath() const {
    return IsOn(TableFlag::ArtVisualV1IsBTest) ? CloseSpineBPath : CloseSpineAPath;
  }
  // None for a text that is no rarity, where RareLevel gives R.
  std::optional<DataModule::RareLevel> GetRareLevel() const {
    return engine::ParseEnum<DataModule::RareLevel>(rareLevel);
  }

 protected:
  const std::string& RarityText() const override { return rareLevel; }
};

}  // namespace DataModule

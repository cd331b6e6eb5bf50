/*
 * Presents an artifact through the common reward interface. Its icon is the same at any level, and
 * both backgrounds use the frame that ThingFrame gives for the rarity, instead of the card frame
 * of the base.
 */
#pragma once

#include "game/data/tables/GlobalPropInfoColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

// An artifact.
struct GlobalPropInfo : GlobalPropInfoColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  const std::string& Name() const override { return name; }
  const std::string& Des() const override {
    // The rules need both flags: with only one of them on, the text is still des, not des3.
    const bool newRules = IsOn(TableFlag::NewArtifactsPlayIsBTest) && IsOn(TableFlag::NewArtifactsPlayV2IsBTest);
    return newRules ? des3 : des;
  }
  const std::string& Explain() const override { return explain; }
  std::string_view RewardClass() const override { return "ApplyRewardProp"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::Artifact; }
  std::string IconSpritePath(int) const override { return iconPath; }
  std::string BgIconPath() const override { return ThingFrame(RareLevel()); }
  std::string Bg2IconPath() const override { return ThingFrame(RareLevel()); }

 protected:
  const std::string& RarityText() const override { return rareLevel; }
};

}  // namespace DataModule

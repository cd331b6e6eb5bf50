/*
 * Presents an emote through the common reward interface. Its picture is an animation, so
 * GetIconSpine has a path to load while GetIconSprite yields nothing.
 */
#pragma once

#include "game/data/tables/GlobalExpressionColumns.h"
#include "game/data/tables/IGlobalAssetsInfo.h"

namespace DataModule {

// An emote.
struct GlobalExpression : GlobalExpressionColumns, IGlobalAssetsInfo {
  const std::string& Id() const override { return id; }
  const std::string& Name() const override { return name; }
  const std::string& Des() const override { return NoText(); }
  std::string_view RewardClass() const override { return "ApplyRewardExpression"; }
  GlobalAssetsType Type() const override { return GlobalAssetsType::Expression; }
  std::string IconSpritePath(int) const override { return {}; }
  std::string IconSpinePath(int) const override { return SpinePath; }
  // One fixed background for emotes, where the base would choose a card frame by rarity.
  std::string BgIconPath() const override {
    return "SpritesBundle/UIPanel/CollectPanel/ExpressionView/bmp_BF_bqtj_5.png";
  }
};

}  // namespace DataModule

#pragma once

#include "game/core/startup/ManagerBase.h"

namespace engine {
class Image;
}

namespace GameModule {

// The banners and the emotes that the player owns and shows.
class SkinManager : public ToolModule::ManagerBase<SkinManager> {
 public:
  // New players get theirs.
  engine::Task<> Init() override;
  void InitPlayerSkinData();
  void InitPlayerExpressionData();
  // Whoever has claimed the tenth level of the season's pass has its banner.
  engine::Task<> FixSeasonPassLevel10BannerAsync();

  // Gives the image the player's banner.
  void LoadBanner(engine::Image* image) const;
  // Or one that an opponent may have: there are more of them the more arenas are open.
  void LoadEnemyBanner(engine::Image* image) const;

  // For developers: all emotes.
  void GMGetExpression();
};

}  // namespace GameModule

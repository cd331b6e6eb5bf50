#pragma once

#include "game/core/startup/ManagerBase.h"

namespace engine {
class Image;
}

namespace GameModule {

// The banners that the player owns and shows.
class SkinManager : public ToolModule::ManagerBase<SkinManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Gives the image the player's banner.
  void LoadBanner(engine::Image* image) const;
};

}  // namespace GameModule

#include "game/meta/progression/SkinManager.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/ui/framework/AssetLoads.h"

namespace GameModule {

void SkinManager::LoadBanner(engine::Image* image) const {
  const auto& skin = DataModule::DataManager::newUserData->playerCustomizationData->playerSkinData;
  const auto* row = skin ? DataModule::DataManager::GlobalInfo->GlobalBannerInfos.Find(skin->UseBanner) : nullptr;
  if (row) UIFramework::ShowPicture(image, row->BannerPath()).Forget();
}

}  // namespace GameModule

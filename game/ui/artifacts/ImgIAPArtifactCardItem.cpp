/*
 * Shows an artifact offered in a pack, with the number of copies the pack gives and how far the
 * player's own copies reach.
 */
#include "game/ui/artifacts/ImgIAPArtifactCardItem.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ImgIAPArtifactCardItem);

namespace UIModule {

void ImgIAPArtifactCardItem::Init(std::string_view rewardCofig) {
  // "Prop:3005,3" gives the id 3005 and the number 3. Without a colon, find returns npos, which
  // wraps to 0 when 1 is added, so the whole text is read.
  const auto parts = engine::Split(rewardCofig.substr(rewardCofig.find(':') + 1), ',');
  cardId = parts[0];
  rewardNum = parts.size() > 1 ? parts[1] : "";
  UpdateUI();
}

void ImgIAPArtifactCardItem::UpdateUI() {
  constexpr int kCopiesPerLevel = 10;
  const auto artifact = GameModule::PropManager::Instance().GetPropData(cardId);
  // An unknown id is only logged, and the cell keeps what it showed before.
  if (!artifact) return engine::Log::Error("ImgIAPCardItem.ShowCardName() =>不存在id为" + cardId + "的卡牌");
  LabelTxtNum()->SetText("+" + rewardNum);
  // The need grows with the level: at level 4 the player's copies are measured against 40.
  ArtifactLook::ShowShare(ImageImgProgress(), LabelTxtProgress(), artifact->Count(), artifact->level * kCopiesPerLevel,
                          false);
  const auto& row = artifact->GetInfo();
  ShowPicture(ImageImgCardIcon(), row.iconPath).Forget();
  ShowPicture(ImageImgBg(), DataModule::IGlobalAssetsInfo::CardFrame(row.RareLevel())).Forget();
}

}  // namespace UIModule

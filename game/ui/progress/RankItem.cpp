/*
 * Fills one card of the list of ranks, or empties it when there is no row. Visibility is set both
 * ways on each call, so a card can go from filled to empty and back. The player's own card differs
 * in its box and its text colours.
 */
#include "game/ui/progress/RankItem.h"

#include "game/data/DataManager.h"
#include "game/data/records/RankItemData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"

PANEL_CLASS(UIModule, RankItem);

namespace UIModule {

void RankItem::InitInfo(const DataModule::RankItemData* info, int rank) {
  constexpr int kMedals = 3;
  constexpr engine::Colour kOwn = engine::Colour::Rgb(0xfeef23), kOwnText = engine::Colour::Rgb(0xfffed6),
                           kOther = engine::Colour::Rgb(0x80dbfd), kOtherText = engine::Colour::Rgb(0xd9e8ff);
  for (engine::SceneObject* part : {ObjectImgTrophyIcon(), ObjectTxtTrophyNum(), ObjectAvatarItem(), ObjectTxtName()}) {
    part->SetActive(info);
  }
  // Ranks 1 to 3 show their background image, from 4 on the number.
  ObjectTxtRankNum()->SetActive(info && rank > kMedals);
  ObjectImgRankBg()->SetActive(info && rank <= kMedals);
  const bool own = info && info->isPlayer;
  // Set before the return for an empty place, which keeps the plain box.
  ShowPicture(ImageImageLabelBox(), own ? "SpritesBundle/Dynamic/Rank/bmp_rank_BF_phb_5.png"
                                        : "SpritesBundle/Dynamic/Rank/bmp_rank_BF_phb_3.png")
      .Forget();
  if (!info) return;
  const auto& cards = DataModule::DataManager::GlobalInfo->heroCardDic;
  const auto* card = cards.Find(info->iconPath);
  // An icon id that the hero table does not hold is replaced by "1007".
  AvatarItemAvatarItem()->InitAvatarItem(card ? info->iconPath : "1007", false);
  LabelTxtName()->SetText(info->name);
  LabelTxtRankNum()->SetText("#" + std::to_string(rank));
  LabelTxtTrophyNum()->SetText(std::to_string(info->trophyNum));
  LabelTxtRankNum()->SetColour(own ? kOwn : kOther);
  LabelTxtName()->SetColour(own ? kOwnText : kOtherText);
  LabelTxtTrophyNum()->SetColour(own ? kOwnText : kOtherText);
}

}  // namespace UIModule

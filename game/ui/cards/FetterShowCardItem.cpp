/*
 * Draws a card cell from its table row and the player's record, in one of two layouts told apart
 * by whether the cell has ObjectTxtNotHave. With it, cards outside the battle deck are grey;
 * without it, a mask covers what is not unlocked.
 */
#include "game/ui/cards/FetterShowCardItem.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/ui/framework/CellLook.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, FetterShowCardItem);

namespace UIModule {

void FetterShowCardItem::Init(const std::string& id) {
  auto& cards = *DataModule::DataManager::newUserData->playerCardData;
  const auto* row = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(id);
  const auto card = cards.userHeroCardDataDic.Get(id);
  // An unknown id leaves the cell as it was. A missing record does so only in the layout with
  // ObjectTxtNotHave; the other goes on and draws the card locked.
  if (!row || (!card && ObjectTxtNotHave())) return;
  const bool isOwned = card && card->IsUnlock();
  engine::Image* frame = Object().Get<engine::Image>();
  UIFramework::ShowRarity(nullptr, ImagePips(), row->RareLevel());
  if (ObjectTxtNotHave()) {
    const std::vector<int>& deck = cards.GetBattleCardIDList();
    const bool isInDeck = std::ranges::find(deck, ToInt(id)) != deck.end();
    const engine::Colour tint = isInDeck ? engine::Colour{1, 1, 1, 1} : engine::Colour{0.5f, 0.5f, 0.5f, 1};
    frame->SetColour(tint);
    ImageImgIcon()->SetColour(tint);
    ObjectTxtNotHave()->SetActive(!isOwned);
    ShowPicture(ImageImgIcon(), row->GetIconPath(1)).Forget();
    ShowPicture(ImageImgType(), row->TypeIconPath()).Forget();
    ShowPicture(frame, row->BgIconPath()).Forget();
    return;
  }
  // The pictures count from one: level 0 takes HexCard_1.png and CardMask_1.png.
  const std::string grade = std::to_string(row->RareLevel() + 1) + ".png";
  ShowPicture(frame, "SpritesBundleNew/Common/Quality/HexCard_" + grade).Forget();
  ShowPicture(ImageMask(), "SpritesBundleNew/Common/Quality/CardMask_" + grade).Forget();
  if (!engine::IsBlank(row->showModelPath)) ShowPicture(ImageIcon(), row->showModelPath).Forget();
  ObjectLockedMask()->SetActive(!isOwned);
}

}  // namespace UIModule

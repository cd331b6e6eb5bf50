/*
 * Shows the number of the player's selected deck with the picture of one SSSR card from it, and
 * opens the deck change screen on a click. Show paints from the stored index; afterwards the
 * ChangeCardDeckCofig event drives the same UpdateCardDeckUI. The stored index counts from 0 and
 * the label from 1, so Show adds one.
 */
#include "game/ui/events/BtnShowCardDeck.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/ui/cards/CardItem.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, BtnShowCardDeck);

namespace UIModule {

using GameModule::HeroCardManager;

static DataModule::PlayerCardData& Cards() {
  return *DataModule::DataManager::newUserData->playerCardData;
}

void BtnShowCardDeck::OnCreated() {
  EventManager::Instance().StartListening(Events::ChangeCardDeckCofig, this, &BtnShowCardDeck::UpdateCardDeckUI);
}

engine::Task<> BtnShowCardDeck::Show(PanelArgs args) {
  co_await BtnShowCardDeckComponents::Show(args);
  UpdateCardDeckUI(Cards().cardDeckIndex + 1);
}

// Its face is its first legendary card, in the old art only the portrait. Without one the picture stays as it is.
void BtnShowCardDeck::UpdateCardDeckUI(int deck) {
  LabelTxtCardDeck()->SetText(std::to_string(deck));
  // The deck argument feeds the label alone. The cards are whatever the player's data gives at
  // this moment, so that data has to be switched before the event is sent.
  for (const int id : Cards().GetBattleCardIDList()) {
    const auto card = HeroCardManager::Instance().GetCardInfo(std::to_string(id));
    if (!card || card->GetRareLevel() != DataModule::RareLevel::SSSR) continue;
    if (!IsNewArt()) return ShowPicture(ImageImgIcon(), card->GetInfo()->iconPath).Forget();
    // In the new art a whole card stands in for the plain icon, which is therefore hidden.
    CardItem* face = CardItemNewHeroCardItem();
    face->UpdateDisplayOnlyInfo(card);
    face->ObjectImgProcessBG()->SetActive(false);
    face->Object().SetActive(true);
    ObjectImgIcon()->SetActive(false);
    return;
  }
}

void BtnShowCardDeck::OnButtonExtendBtnShowCardDeckClicked() {
  BtnShowCardDeckComponents::OnButtonExtendBtnShowCardDeckClicked();
  OpenScreen(PathInArt(PanelPaths::CardDeckChangePanel, PanelPaths::NewCardDeckChangePanel),
             {HeroCardManager::Instance().GetUserCardDataList(Cards().cardDeckIndex), false});
}

}  // namespace UIModule

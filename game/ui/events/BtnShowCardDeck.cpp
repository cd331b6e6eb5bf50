#include "game/ui/events/BtnShowCardDeck.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/HeroCardManager.h"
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

// Its face is its first legendary card. Without one the picture stays as it is.
void BtnShowCardDeck::UpdateCardDeckUI(int deck) {
  LabelTxtCardDeck()->SetText(std::to_string(deck));
  for (const int id : Cards().GetBattleCardIDList()) {
    const std::string card = std::to_string(id);
    if (HeroCardManager::GetCardRare(card) != DataModule::RareLevel::SSSR) continue;
    const auto* row = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(card);
    if (row) ShowPicture(ImageImgIcon(), row->iconPath).Forget();
    return;
  }
}

void BtnShowCardDeck::OnButtonExtendBtnShowCardDeckClicked() {
  BtnShowCardDeckComponents::OnButtonExtendBtnShowCardDeckClicked();
  OpenScreen(PathInArt(PanelPaths::CardDeckChangePanel, PanelPaths::NewCardDeckChangePanel),
             {HeroCardManager::Instance().GetUserCardDataList(Cards().cardDeckIndex), false});
}

}  // namespace UIModule

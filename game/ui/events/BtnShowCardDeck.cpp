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

// The first legendary card, or else the first of the highest rarity that the deck has.
void BtnShowCardDeck::UpdateCardDeckUI(int deck) {
  LabelTxtCardDeck()->SetText(std::to_string(deck));
  std::string face;
  int highest = -1;
  for (const int id : Cards().GetBattleCardIDList()) {
    const int rarity = static_cast<int>(HeroCardManager::GetCardRare(std::to_string(id)));
    if (rarity <= highest) continue;
    highest = rarity;
    face = std::to_string(id);
  }
  const auto* row = DataModule::DataManager::GlobalInfo->heroCardInfos.Find(face);
  if (row) ShowPicture(ImageImgIcon(), row->iconPath).Forget();
}

void BtnShowCardDeck::OnButtonExtendBtnShowCardDeckClicked() {
  BtnShowCardDeckComponents::OnButtonExtendBtnShowCardDeckClicked();
  OpenScreen(PathInArt(PanelPaths::CardDeckChangePanel, PanelPaths::NewCardDeckChangePanel),
             {HeroCardManager::Instance().GetUserCardDataList(Cards().cardDeckIndex), false});
}

}  // namespace UIModule

/*
 * Lists the cards or artifacts of one rarity, with a cell for each id. Show reads the rarity and
 * the kind from its arguments, AllOf collects the matching ids from the player's records, and the
 * art decides which cell type is filled. The panel does not handle the chosen id itself: a choice
 * event closes it, and other listeners can use the id.
 */
#include "game/ui/offers/CustomSelectCardPanel.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/BtnChooseCard.h"
#include "game/ui/offers/Choice.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/shop/ImgIAPCardItem.h"

PANEL_CLASS(UIModule, CustomSelectCardPanel);

namespace UIModule {

using DataModule::DataManager;
using DataModule::RareLevel;

void CustomSelectCardPanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
  // The rarity is not known until Show, so the panel listens for all three events. Whichever comes
  // closes it.
  for (const Choice& choice : Choice::kAll) {
    EventManager::Instance().StartListening(choice.event, this, [this] { OfferParts::Close(*this); });
  }
}

// Also those that the player does not have yet.
static std::vector<std::string> AllOf(RareLevel rare, bool isCard) {
  const auto& player = *DataManager::newUserData;
  std::vector<std::string> ids;
  const auto add = [&](const auto* row) {
    // Rows keep their rarity as text, so it is compared with the enumerator's name: RareLevel::SSR
    // matches "SSR". A null row is skipped.
    if (row && row->rareLevel == engine::EnumName(rare)) ids.push_back(row->id);
  };
  if (isCard) {
    for (const auto& card : player.playerCardData->userHeroCardDataList) add(card->GetInfo());
  } else {
    for (const auto& artifact : player.playerArtifactData->userPropDataList) {
      // An artifact record is resolved to its row through infoId, whereas a card supplies its row
      // directly.
      add(DataManager::GlobalInfo->propInfoList.Find(artifact->infoId));
    }
  }
  return ids;
}

engine::Task<> CustomSelectCardPanel::Show(PanelArgs args) {
  co_await CustomSelectCardPanelComponents::Show(args);
  // The base has already shown the panel here; with fewer than two arguments its title and cells
  // stay as they were.
  if (args.Count() < 2) co_return;
  const auto rare = static_cast<RareLevel>(args.Get<int>(0));
  const bool isCard = args.Get<bool>(1);
  // The count depends on rarity and kind alone, so all cells show the same number.
  const int count = GameModule::ShopManager::GetNum(rare, isCard);
  LabelTxtGiftName()->SetTerm(isCard ? "PushGiftPack_CardSelection" : "PushGiftPack_ArtifactsSelection");
  const std::vector<std::string> ids = AllOf(rare, isCard);
  if (IsNewArt()) {
    UIFramework::FillCells<BtnChooseCard>(ObjectRewardRoot(), ids, [&](BtnChooseCard& cell, const std::string& id) {
      cell.Init(id, count, rare, isCard);
    });
    co_return;
  }
  UIFramework::FillCells<ImgIAPCardItem>(ObjectRewardRoot(), ids, [&](ImgIAPCardItem& cell, const std::string& id) {
    // False makes a tap choose this card instead of opening the selection again.
    Choice::Show(cell, id, count, isCard, false);
  });
}

}  // namespace UIModule

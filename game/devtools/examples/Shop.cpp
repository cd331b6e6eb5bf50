// How the shop looks in play.
#include <algorithm>

#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/devtools/Examples.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/shop/BenefitValueItem.h"
#include "game/ui/shop/BtnBuyCardItem.h"
#include "game/ui/shop/BtnBuyCoinItem.h"
#include "game/ui/shop/BtnBuyDiamondItem.h"
#include "game/ui/shop/BtnBuyUniversalCardItem.h"
#include "game/ui/shop/BtnHumanPackItem.h"
#include "game/ui/shop/BtnWeeklyActivityThroughItem.h"
#include "game/ui/shop/ImgIAPCardItem.h"
#include "game/ui/shop/ShopPanel.h"

namespace GameModule {

using DataModule::DataManager;
using StrConstants::IApId;
using UIFramework::PanelArgs;

// Finds a shop row by its id and gives a pointer into the table, not a copy. The entries below
// that dereference the result need their id to stand in the table; others hand the pointer on as
// it is.
static const DataModule::GlobalShopInfo* Row(std::string_view id) {
  return DataManager::GlobalInfo->shopInfoList.Find(id);
}
// Searches the rows in order by priceValue instead of by id, so the first row that carries the
// product is the one shown. The product must stand in the table. Taking the address of the found
// row makes a pointer of the iterator, and the row still belongs to the table.
static const DataModule::GlobalShopInfo* Sells(std::string_view product) {
  const auto& rows = DataManager::GlobalInfo->shopInfoList;
  return &*std::ranges::find(rows, product, &DataModule::GlobalShopInfo::priceValue);
}

// The tables are read inside the lambdas and functions given to the entries, so building these
// statics at start-up doesn't touch DataManager::GlobalInfo.
static const Examples::Entry kSupplies("ShopPanel/Supplies", [](UIModule::ShopPanel& page) { page.ShowPrimary(); });
static const Examples::Entry kSuppliesEnd("ShopPanel/SuppliesEnd", [](UIModule::ShopPanel& page) {
  page.ShowPrimary();
  // Calls the click handler directly, so the example reaches this state without a tap.
  page.OnSecondClick(3);
});

// --- Cells
static const Examples::Entry kOffer("BtnBuyCardItem", [](UIModule::BtnBuyCardItem& cell) {
  // Needs a player whose daily list has an element at index 1. The card's confirmation below pairs
  // the same row and element.
  cell.Init(*Row("102"), DataManager::newUserData->playerShopData->daliyShopCardDataList[1]);
});
// With the id as a template argument each use is a plain function without captures: Resource<401>
// looks up Row("401"). Coins, wood and stones share one cell class this way.
template <int id>
static void Resource(UIModule::BtnBuyCoinItem& cell) {
  cell.Init(Row(std::to_string(id)), false);
}
static const Examples::Entry kCoins("BtnBuyCoinItem", Resource<401>);
static const Examples::Entry kWood("BtnBuyWoodItem", Resource<502>);
static const Examples::Entry kStones("BtnBuyAbilityStoneItem", Resource<603>);
// Init takes its row by pointer here, so this example can pass none.
static const Examples::Entry kFree("BtnBuyCoinItem/Free",
                                   [](UIModule::BtnBuyCoinItem& cell) { cell.Init(nullptr, false); });
static const Examples::Entry kGems("BtnBuyDiamondItem",
                                   [](UIModule::BtnBuyDiamondItem& cell) { cell.Init(*Row("306")); });
static const Examples::Entry kWildCards("BtnBuyUniversalCardItem",
                                        [](UIModule::BtnBuyUniversalCardItem& cell) { cell.Init(*Row("203")); });
static const Examples::Entry kTile("ImgIAPCardItem", [](UIModule::ImgIAPCardItem& cell) {
  cell.Init("Card:1013,10", false);
  cell.ShowCardName(false);
  cell.ShowRareLevel();
});
static const Examples::Entry kWorth("BenefitValueItem", [](UIModule::BenefitValueItem& badge) { badge.Init(230); });

// --- Packs
#define PACK(layout, product) \
  static const Examples::Entry k##layout(#layout, [](UIModule::BtnHumanPackItem& cell) { cell.Init(*Sells(product)); })
// The first argument serves twice, as the end of the variable's name and as the entry's text, so
// each layout can stand here once.
PACK(BtnHumanPackItem, IApId::HumanPack);
PACK(BtnFetterGiftPackItem, IApId::OrcPack);
PACK(BtnCommonCardPackItem, IApId::CommonCardPack);
PACK(BtnAllFetterGiftPackItem, IApId::AllFetterGiftPack);
PACK(BtnArtifactPackItem, IApId::ArtifactPack);
// Sells the same product as the line before in another layout.
PACK(BtnArtifactPackItemB, IApId::ArtifactPack);
PACK(BtnAbilityStonePackItem, IApId::RuneStonePack1);
PACK(BtnAbilityStonePackItemB, IApId::RuneStonePack2);
#undef PACK
// Written out because its text has a slash, which the macro couldn't paste into a variable's name.
static const Examples::Entry kNewcomers("BtnHumanPackItem/Newcomers", [](UIModule::BtnHumanPackItem& cell) {
  cell.Init(*Sells(IApId::NewbiewPack));
});
static const Examples::Entry kHero("BtnWeeklyActivityThroughItem",
                                   [](UIModule::BtnWeeklyActivityThroughItem& cell) { cell.UpdateInfo({}); });

// --- What is asked before
static const Examples::Entry kConfirm("ConfirmPurchasePanel", [] {
  return PanelArgs{"20006", "240", RewardConfig("20005:5000", {})};
});
static const Examples::Entry kConfirmOld("BuyResCardTwoSurePanel", [] {
  // The flag is false and the third argument a text; the card's entry below passes true and a card
  // record in these places.
  return PanelArgs{false, Row("402"), "Resources:20005,5000;3"};
});
static const Examples::Entry kConfirmCard("BuyResCardTwoSurePanel/Card", [] {
  return PanelArgs{true, Row("102"), DataManager::newUserData->playerShopData->daliyShopCardDataList[1]};
});
static const Examples::Entry kPack("BuyGiftPackTwoSurePanel", [] {
  return PanelArgs{Sells(IApId::AllFetterGiftPack), "shop"};
});
static const Examples::Entry kArtifacts("BuyArtifactGiftTwoSurePanel", [] {
  return PanelArgs{Sells(IApId::ArtifactPack), "shop"};
});
static const Examples::Entry kGot("CongratulationsGetGiftPackPanel", [] { return PanelArgs{"Card:1013,10"}; });

static const Examples::Entry kGotPack("CongratulationsGetGiftPackPanel/Pack", [] {
  // The first argument is a shop row here, where the entry above gives the same panel a reward
  // text.
  return PanelArgs{Sells(IApId::NewbiewPack), true, false, true, false};
});

}  // namespace GameModule

/*
 * Draws one pack's cell in the shop and reacts to taps on it. Init hands a shop row to offer_, and
 * the later steps read contents, price and remaining count from there, so a refused row ends the
 * set-up before anything is drawn. Refresh redraws goods and limit together, and also runs on the
 * purchase events and the weekly change listed in kBought. Many widgets are optional: the code
 * tests whether a layout has them and so serves several layouts. A tap either buys at once or
 * opens a confirmation panel that receives the row.
 */
#include "game/ui/shop/BtnHumanPackItem.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/Timer.h"
#include "game/ui/artifacts/ImgIAPArtifactCardItem.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/shop/BenefitValueItem.h"
#include "game/ui/shop/ImgIAPCardItem.h"
#include "game/ui/shop/OfferShownTracker.h"

PANEL_CLASS(UIModule, BtnHumanPackItem);

namespace UIModule {

using DataModule::DataManager;
using StrConstants::IApId;

namespace {

// In the older art: the pack's ground and its people's sign.
constexpr struct {
  // Compared with the row's priceValue, which for packs holds the product id and not an amount.
  std::string_view product;
  const char *ground, *sign;
} kPeoples[] = {{IApId::HumanPack, "6", "1"},
                {IApId::OrcPack, "7", "2"},
                {IApId::UndeadPack, "8", "3"},
                {IApId::MachinePack, "15", "16"}};

// Whatever can alter a pack's contents or its remaining count while the cell is on screen. A new
// kind of pack needs its purchase event here, or a visible cell keeps its old numbers after
// buying.
constexpr std::string_view kBought[] = {
    Events::BuyHumanGiftPack,      Events::BuyOrcGiftPack,       Events::BuyUndeadGiftPack, Events::BuyMachineGiftPack,
    Events::BuyCommonCardGiftPack, Events::BuyAllFetterGiftPack, Events::BuyArtifactPack,   Events::TimeToMonDayZero};

}  // namespace

// May be called again with another row. The offer is set first because the steps below, Refresh
// included, read from it.
void BtnHumanPackItem::Init(const DataModule::GlobalShopInfo& info) {
  // What cannot be sold has no place.
  if (!offer_.Set(&info)) return Object().SetActive(false);
  // The exchange makes the cell subscribe once, however often Init runs; a second round would make
  // Refresh run twice for each event. It comes after the offer check, so a cell that never got a
  // sellable row does not listen.
  if (!std::exchange(listens_, true)) {
    for (const std::string_view event : kBought) {
      EventManager::Instance().StartListening(event, this, &BtnHumanPackItem::Refresh);
    }
  }
  LabelTxtGiftPackName()->SetTerm(info.name);
  // Layouts carry the badge under one of two names, so both are tried.
  if (auto* badge = BenefitValueItemBenefitValueItem()) badge->Init(info.priceValue);
  if (auto* badge = BenefitValueItemNewBenefitValueItem()) badge->Init(info.priceValue);
  const std::string folder = "SpritesBundle/Dynamic/FetterGiftPack/bmp_BF_kplb_";
  // Hidden first and shown again by the loop on a match, so a cell reused for a pack of no single
  // people does not keep the former sign.
  if (ObjectImgFetterIcon()) ObjectImgFetterIcon()->SetActive(false);
  for (const auto& people : kPeoples) {
    // A layout without the sign keeps its own ground too, even if the product matches.
    if (people.product != info.priceValue || !ImageImgFetterIcon()) continue;
    ObjectImgFetterIcon()->SetActive(true);
    ShowPicture(ImageBackground(), folder + people.ground + ".png").Forget();
    ShowPicture(ImageImgFetterIcon(), folder + people.sign + ".png").Forget();
  }
  OfferShownTracker::Track(&Object(), offer_.ProductId(), "shop");
  Refresh();
  ShowTimeLeft();
}

// Finds the row whose priceValue equals the id in the first argument and goes on as Init. Without
// arguments the cell stays as it is; an unknown id is logged and also changes nothing.
void BtnHumanPackItem::UpdateInfo(const PanelArgs& args) {
  BtnHumanPackItemComponents::UpdateInfo(args);
  if (args.Count() == 0) return;
  const std::string id = args.Text(0);
  const auto& rows = DataManager::GlobalInfo->shopInfoList;
  // The row is taken by reference from the shared table, not from a local copy, so Init gets the
  // address of the table's own entry.
  const auto row = std::ranges::find(rows, id, &DataModule::GlobalShopInfo::priceValue);
  if (row == rows.end()) return engine::Log::Error("未找到对应商店配置: " + id);
  Init(*row);
}

void BtnHumanPackItem::Refresh() {
  ShowContents();
  ShowLimit();
}

// --- What is in it

// The first thing is the best one: it is the large picture. Without a place for them nothing is told.
void BtnHumanPackItem::ShowContents() {
  if (!ObjectRewardRoot()) return;
  auto goods = offer_.Contents().RewardAssetList;
  // The first card picture marks a layout with separate places for common cards; other layouts
  // have one large picture for the first thing.
  if (ObjectImgCardIcon1()) {
    ShowCommonCards(goods);
  } else {
    ShowHero(goods.empty() ? nullptr : goods[0].get());
  }
  // With tiles nothing is taken out beforehand, so the large first card gets a tile as well.
  if (ObjectTile()) return ShowTiles(goods);
  // It is told there.
  if (offer_.IsArtifacts() && !goods.empty()) goods.erase(goods.begin());
  if (ObjectArtifactRoot()) TakeArtifacts(&goods);
  constexpr std::size_t kOfAllPeoples = 16;
  const bool ofAll = offer_.Row().priceValue == IApId::AllFetterGiftPack;
  // As many goods as the root has children, read before the cells are filled. Six goods with four
  // children show the first four; the pack of all peoples may show 16 whatever the layout holds.
  const std::size_t places = ofAll ? kOfAllPeoples : ObjectRewardRoot()->Children().size();
  // A rotation by one keeps the others in order: A, B, C becomes B, C, A. It follows the cut, so A
  // is still among those shown. An empty list has no first element to rotate past and is left out.
  if (goods.size() > places) goods.resize(places);
  // The first of the common cards stands last.
  if (offer_.Row().priceValue == IApId::CommonCardPack && !goods.empty()) std::ranges::rotate(goods, goods.begin() + 1);
  UIFramework::FillCells<RewardItemUI>(ObjectRewardRoot(), goods, [](RewardItemUI& cell, const auto& one) {
    cell.showPropDetails = false;
    cell.UpdateInfo(one);
  });
}

// Each tells what the player has of it, and hears when that changes.
void BtnHumanPackItem::ShowTiles(std::vector<GameModule::RewardConfig::Entry> goods) {
  std::erase_if(goods, [](const auto& one) { return one->Info->Type() != DataModule::GlobalAssetsType::Card; });
  UIFramework::FillCells<ImgIAPCardItem>(ObjectRewardRoot(), goods, [](ImgIAPCardItem& tile, const auto& one) {
    // The tile takes a text of kind, id and number: five of card X become "Card:X,5".
    tile.Init("Card:" + one->Info->Id() + "," + one->Num, false);
  });
}

// Null means the pack holds nothing: the three parts are hidden and no picture is loaded.
// Otherwise they are shown again, which a cell that was empty before needs.
void BtnHumanPackItem::ShowHero(const GameModule::RewardConfigSingle* hero) {
  for (engine::SceneObject* part : {ObjectImgBoxIcon(), ObjectTxtArtifactName(), ObjectTxtArtifactNumber()}) {
    if (part) part->SetActive(hero);
  }
  if (!hero) return;
  ShowPicture(ImageImgBoxIcon(), hero->Info->IconSpritePath(-2)).Forget();
  // Name and number are taken to come together, so testing the name's label covers both.
  if (!LabelTxtArtifactName()) return;
  LabelTxtArtifactName()->SetTerm(hero->Info->Name());
  LabelTxtArtifactNumber()->SetText("x" + hero->Num);
}

// In the older art they are all large.
void BtnHumanPackItem::ShowCommonCards(const std::vector<GameModule::RewardConfig::Entry>& cards) {
  engine::Image* const pictures[] = {ImageImgCardIcon1(), ImageImgCardIcon2(), ImageImgCardIcon3()};
  // Bounded by the shorter side: two cards fill two pictures, five cards fill three.
  for (std::size_t i = 0; i < std::min(cards.size(), std::size(pictures)); ++i) {
    ShowPicture(pictures[i], cards[i]->Info->IconSpritePath(-1)).Forget();
  }
}

// The older art tells how many of each the player has.
void BtnHumanPackItem::TakeArtifacts(std::vector<GameModule::RewardConfig::Entry>* goods) {
  // Stable, because the order of the goods carries meaning. Stone, A, B, with A and B artifacts,
  // becomes A, B, stone, and the returned range begins at the stone.
  const auto others = std::ranges::stable_partition(
      *goods, [](const auto& one) { return one->Info->Type() == DataModule::GlobalAssetsType::Artifact; });
  // Copied before the erase, which shifts the elements and makes these iterators invalid.
  const std::vector artifacts(goods->begin(), others.begin());
  goods->erase(goods->begin(), others.begin());
  UIFramework::FillCells<ImgIAPArtifactCardItem>(
      ObjectArtifactRoot(), artifacts,
      [](ImgIAPArtifactCardItem& cell, const auto& one) { cell.Init("Prop:" + one->Info->Id() + "," + one->Num); });
}

// --- How many are left, and until when

void BtnHumanPackItem::ShowLimit() {
  const bool any = offer_.Left() > 0;
  for (engine::Label* label : {LabelTxtBuyPackCount(), LabelTxtAvailableNumber()}) {
    if (label) label->SetText(offer_.LeftText());
  }
  if (ObjectTxtAvailable()) ObjectTxtAvailable()->SetActive(!offer_.IsRuneStones());
  // In the old art the tick takes its place.
  if (ObjectBuyGiftLimitRoot()) ObjectBuyGiftLimitRoot()->SetActive(any && !offer_.IsRuneStones());
  LabelTxtPrice()->SetText(offer_.PriceText());
  ObjectImgBuyLimitDuiHao()->SetActive(!any);
  engine::Layouts::ApplyStyle(*ObjectFoot(), any ? "foot.confirm" : "foot.calm");
}

// Prefers the label for the weekly countdown and falls back to the plain time label. With no
// running timer the text is left untouched.
void BtnHumanPackItem::ShowTimeLeft() {
  engine::Label* label = LabelTxtToMonDayCutDown() ? LabelTxtToMonDayCutDown() : LabelTxtTime();
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(StrConstants::TimerKeys::TimeToWeekKey);
  if (label && timer && !timer->IsCompleted()) label->SetText(timer->GetFormattedRemainingTime(5));
}

// --- Taps

void BtnHumanPackItem::OnButtonExtendBtnHumanPackItemClicked() {
  // Asked again at the tap, since the last pack may have been bought since the cell was drawn.
  if (!offer_ || !offer_.CanBuy()) return;
  BtnHumanPackItemComponents::OnButtonExtendBtnHumanPackItemClicked();
  // This one layout buys without asking, as does the new art; the rest go through a confirmation
  // panel.
  const bool asksNothing = Twin() == TwinNumber("BtnAbilityStonePackItemB");
  if (asksNothing || IsNewArt()) return offer_.Buy("shop");
  UIManager::Instance()
      .ShowPanel(offer_.IsArtifacts() ? PanelPaths::BuyArtifactGiftTwoSurePanel : PanelPaths::BuyGiftPackTwoSurePanel,
                 {&offer_.Row(), "shop"})
      .Forget();
}

void BtnHumanPackItem::OnButtonExtendImgTipIconClicked() {
  BtnHumanPackItemComponents::OnButtonExtendImgTipIconClicked();
  if (!offer_) return;
  // Read at the tap rather than kept from the last drawing, so the details show what the pack
  // holds now. An empty pack opens no panel.
  const GameModule::RewardConfig contents = offer_.Contents();
  if (contents.RewardAssetList.empty()) return;
  const std::string name = GetLocalization(offer_.Row().name);
  const bool asBox = offer_.Row().priceValue == IApId::AllFetterGiftPack;
  UIManager::Instance()
      .ShowPanel(PanelPaths::RewardDetailsPanel, asBox ? PanelArgs{name, contents, true} : PanelArgs{name, contents})
      .Forget();
}

}  // namespace UIModule

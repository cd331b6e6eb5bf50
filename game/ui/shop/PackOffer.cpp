/*
 * Works out what a pack of the shop holds, how many are left this week and which price to show,
 * and passes a purchase on to BFIAPManager. Set has to succeed first, since the getters read row_
 * and product_ without checking them. Contents and Left read the player's records at each call, so
 * their answers can change while the offer stays the same.
 */
#include "game/ui/shop/PackOffer.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/TipManager.h"

namespace UIModule {

using GameModule::CurrencyTransactionSceneType;
using GameModule::RewardConfig;
using SDKModule::BFIAPManager;
using StrConstants::IApId;
using ToolModule::StringTool::GetLocalization;

// What was drawn for a pack; none for one whose row tells what it holds.
static const DataModule::PackConfig* DrawnFor(std::string_view product) {
  using Shop = DataModule::PlayerShopData;
  // Each product is paired with the member of the player's shop record that keeps its draw. A
  // drawn pack without an entry here would show what its row tells instead.
  constexpr std::pair<std::string_view, DataModule::PackConfig Shop::*> kPacks[] = {
      {IApId::HumanPack, &Shop::userHumanPackCofig},
      {IApId::OrcPack, &Shop::userOrcPackCofig},
      {IApId::UndeadPack, &Shop::userUndeadPackCofig},
      {IApId::MachinePack, &Shop::userMachinePackCofig},
      {IApId::CommonCardPack, &Shop::userCommonCardPackCofig},
      {IApId::AllFetterGiftPack, &Shop::userAllFetterPackCofig},
      {IApId::ArtifactPack, &Shop::userArtifactPackCofig}};
  const auto found = std::ranges::find(kPacks, product, [](const auto& pack) { return pack.first; });
  if (found == std::end(kPacks)) return nullptr;
  return &((*DataModule::DataManager::newUserData->playerShopData).*found->second);
}

bool PackOffer::Set(const DataModule::GlobalShopInfo* row) {
  row_ = row;
  // On failure row_ keeps the new row while product_ becomes null, so the offer tests as false.
  product_ = row ? BFIAPManager::GetProduct(row->priceValue) : nullptr;
  if (!product_) engine::Log::Error("未找到IAP产品信息: " + (row ? row->priceValue : std::string()));
  return product_;
}

const std::string& PackOffer::ProductId() const {
  return product_->googleProductId;
}
bool PackOffer::IsArtifacts() const {
  return row_->priceValue == IApId::ArtifactPack;
}
bool PackOffer::IsRuneStones() const {
  return IApId::IsRuneStonePack(row_->priceValue);
}

// Rune stones take the product's reward. Other packs take what was drawn for the player, then what
// the row tells, and the product's reward if the row gives no text.
RewardConfig PackOffer::Contents() const {
  if (IsRuneStones()) return {product_->reward(), CurrencyTransactionSceneType::runeStonePack};
  const auto* drawn = DrawnFor(row_->priceValue);
  // An empty draw is treated like none, so the pack still shows something before it has been
  // drawn.
  if (!drawn || drawn->empty()) {
    const std::string told = GameModule::ShopManager::BuildRewardStringFromPartsSegments(row_->reward());
    return {told.empty() ? product_->reward() : told, CurrencyTransactionSceneType::shop_related};
  }
  std::vector<std::string> goods;
  for (const auto& [id, count] : *drawn) {
    if (!engine::IsBlank(id)) goods.push_back(id + ":" + std::to_string(count));
  }
  RewardConfig contents(engine::Join(goods, ";"), CurrencyTransactionSceneType::shop_related);
  // It may have been drawn when there were other things.
  std::erase_if(contents.RewardAssetList, [](const auto& one) { return !one->Info; });
  return contents;
}

int PackOffer::Left() const {
  const int limit = row_->EffectiveWeeklyLimitCount();
  // Here 1 only means that the pack can be bought; it is no count of copies.
  if (IsRuneStones() || limit < 1) return 1;
  const int* bought =
      DataModule::DataManager::newUserData->playerShopData->cardPackBuyCountNowWeek.Find(product_->googleProductId);
  // A limit of 3 with 1 bought leaves 2. The result falls below zero if more were bought than the
  // limit allows, so callers test for more than zero.
  return limit - (bought ? *bought : 0);
}

std::string PackOffer::LeftText() const {
  if (row_->EffectiveWeeklyLimitCount() < 1) return {};
  // The clamp keeps a negative rest from showing: 4 bought of 3 gives "0/3".
  return std::to_string(std::clamp(Left(), 0, 100)) + "/" + std::to_string(row_->EffectiveWeeklyLimitCount());
}

std::string PackOffer::PriceText() const {
  return Left() > 0 ? BFIAPManager::Instance().GetLocalizedPrice(ProductId()) : GetLocalization("ShopPanel_Purchased");
}

bool PackOffer::CanBuy() const {
  // The product is tested first because Left reads it. A refusal shows a tip, so this belongs to a
  // tap and not to the drawing of a cell.
  if (product_ && Left() > 0) return true;
  TipManager::ShowTip(GetLocalization("ShopPanel_BuyGiftPackToLimit"));
  return false;
}

void PackOffer::Buy(std::string_view placement) const {
  // Asked again at the moment of buying, so a cell drawn before the last pack was bought cannot
  // start another purchase.
  if (CanBuy()) BFIAPManager::Instance().PurchaseProduct(ProductId(), placement);
}

}  // namespace UIModule

// What comes to a player and leaves him, with what it was paid.
#include <algorithm>

#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/publisher/BFSDKManager.h"

namespace SDKModule {

using GameModule::CurrencyTransactionSceneType;
using GameModule::CurrencyType;

namespace {

// Added to what was earned by a store purchase, whatever currency the player really paid in.
constexpr const char* kStoreCurrency = "USD";

// How something that came was paid.
struct Source {
  // Money is reported as iap and Gems as gems; Nothing leaves the currency out. AsTold takes the
  // currency that the caller of ItemTransaction passes.
  enum Paid { Nothing, Money, Gems, AsTold };
  // For resources, and for copies of cards if the caller doesn't tell.
  Paid resources = Nothing;
  // Only a fallback: a currency given by the caller of ShardsItemTransaction comes first.
  CurrencyType copies = CurrencyType::none;
  // Where copies come from; empty for the name of the source.
  const char* placement = "";
};

// The one table that says how a scene's goods were paid. Resources and copies of cards are looked
// up apart, since one scene can differ for the two: in coins_shop resources cost gems but copies
// cost coins. A new scene type that isn't entered here counts as unpaid and goes by its own name.
Source SourceOf(CurrencyTransactionSceneType type) {
  using enum CurrencyTransactionSceneType;
  constexpr Source kStore{Source::Money, CurrencyType::iap, "shop_iap"};
  // Differs from kStore only for resources, whose currency is the caller's to tell.
  constexpr Source kToldStore{Source::AsTold, CurrencyType::iap, "shop_iap"};
  constexpr Source kGems{Source::Gems, CurrencyType::gems, "shop_gems"};
  constexpr Source kTrophyRoad{.placement = "trophy_road_free"}, kChest{.placement = "daily_chest_free"},
      kPass{.placement = "season_pass_free"};
  switch (type) {
    case shop_related:
      // No placement here, because PlacementOfCopies handles this scene itself and picks one by
      // currency.
      return {.resources = Source::Money};
    case fetter_giftpack:
    case allfetter_giftpack:
    case card_custom_pack:
    case artifact_custom_pack:
    case resources_luxurypack:
    case commoncard_giftpack:
      return kToldStore;
    case gamefinish_ad_packs:
      return {.placement = "win_game_rv"};
    case arena_finish:
    case arena_arrive:
    case arena_progress:
    case trophy_progress:
      return kTrophyRoad;
    case open_cheast_fund:
    case open_cheast_battle:
    case open_cheast_cardfund:
    case open_cheast_level_up:
      return kChest;
    case chest_queue:
      return {Source::Money, CurrencyType::none, "daily_chest_free"};
    case daily_offer_shop:
      return {Source::Nothing, CurrencyType::gems, "shop_gems"};
    case coins_shop:
      return {Source::Gems, CurrencyType::coins, "shop_coins"};
    case chest_shop:
    case wood_shop:
    case abilitystone_shop:
    case shop_lottery:
    case daily_Bless:
    case mysteriousStore_Item_buy:
      return kGems;
    case artifacts_forge:
    case artifacts_giftpack:
      // With no placement set, copies from these scenes are reported under the scene's name.
      return {.resources = Source::AsTold};
    case season_leaderboard:
    case weeklyClash_leaderboard:
    case weeklyClashpvp:
    case weeklycards_task_claim:
    case weekly_line_rewards:
      return kPass;
    case open_cheast_shop:
    case daily_ResourcesPack:
    case gems_packs:
    case newbie_packs:
    case prop_packs:
    case GitfChain:
    case GitfChain2:
    case ArenaPackInfos:
    case special_offer:
    case elite_pack:
    case runeStonePack:
    case runestone_pack:
    case weeklyhero_pack:
    case multistage_Newcomer_Package_reward:
      return kStore;
    default:
      return {};
  }
}

std::string NameOf(CurrencyTransactionSceneType type) {
  const std::string_view name = engine::EnumName(type);
  // A value without a name is sent as its number, so the placement is never empty.
  return name.empty() ? std::to_string(static_cast<int>(type)) : std::string(name);
}

// Upgrades and the shop serve several currencies, so what is earned there is placed by the
// currency paid; no currency gives "card_upgrade_free" or "shop_free". Other earnings use the
// table in SourceOf. Whatever is spent goes by its scene: arena_finish gives "trophy_road_free"
// when earned, but its own name when spent.
std::string PlacementOfCopies(bool earn, CurrencyTransactionSceneType type, CurrencyType paid) {
  if (type == CurrencyTransactionSceneType::card_upgrade && earn) {
    return paid == CurrencyType::gems ? "shop_gems" : "card_upgrade_free";
  }
  if (type == CurrencyTransactionSceneType::shop_related && earn) {
    return paid == CurrencyType::gems    ? "shop_gems"
           : paid == CurrencyType::coins ? "shop_coins"
           : paid == CurrencyType::iap   ? "shop_iap"
                                         : "shop_free";
  }
  // The view outlives the temporary Source, because placement points to a string literal.
  const std::string_view placement = earn ? SourceOf(type).placement : "";
  return placement.empty() ? NameOf(type) : std::string(placement);
}

// Common end of both kinds of transaction. The balance is taken as given, so it has to be read by
// the caller.
void Send(std::string_view item, std::string_view kind, bool earn, int num, double balance, std::string placement,
          CurrencyType paid, bool inTheStore) {
  engine::JsonValue::Object values{{"item", item},
                                   {"kind", kind},
                                   {"nbUnits", static_cast<double>(num)},
                                   {"transactionType", earn ? "In" : "Out"},
                                   {"level", std::to_string(GameModule::UserResourcesManager::Instance().ExpLevel())},
                                   {"balance", balance},
                                   {"placement", std::move(placement)}};
  // The currency tells what was paid for something that came in, so it is left out for what goes
  // out, even if the caller passed one.
  if (earn && paid != CurrencyType::none) values.Set("currencyUsed", engine::EnumName(paid));
  if (earn && inTheStore) values.Set("iapLocalCurrency", kStoreCurrency);
  BFSDKManager::Instance().OnItemTransaction(std::move(values));
}

}  // namespace

// The resource id picks the item's name; an id outside the five pairs matches nothing and sends
// nothing. Unlike copies of cards, resources are placed by the scene's name and not by the
// placement in SourceOf: wood earned in wood_shop is sent with currency gems and placement
// "wood_shop".
void ReportEventsManager::ItemTransaction(std::string_view resId, bool earn, SceneType type, int num,
                                          CurrencyType currencyUsedType) {
  using StrConstants::ResourcesId;
  for (const auto& [id, currency] :
       {std::pair(ResourcesId::OutSideCoin, CurrencyType::coins), std::pair(ResourcesId::Diamond, CurrencyType::gems),
        std::pair(ResourcesId::Wood, CurrencyType::woods), std::pair(ResourcesId::Crystal, CurrencyType::crystals),
        std::pair(ResourcesId::AbilityStone, CurrencyType::skillstones)}) {
    if (resId != id) continue;
    TryReport([&, item = currency] {
      const Source::Paid told = SourceOf(type).resources;
      const CurrencyType paid = told == Source::Money    ? CurrencyType::iap
                                : told == Source::Gems   ? CurrencyType::gems
                                : told == Source::AsTold ? currencyUsedType
                                                         : CurrencyType::none;
      // Only gems count as hard currency; the other four are soft.
      Send(engine::EnumName(item), item == CurrencyType::gems ? "hard_currency" : "soft_currency", earn, num,
           GameModule::UserResourcesManager::Instance().GetResourceCount(resId), NameOf(type), paid,
           told == Source::Money);
    });
  }
}

void ReportEventsManager::ShardsItemTransaction(bool earn, SceneType type, int num, CurrencyType currencyUsedType,
                                                std::string_view placementOverride) {
  // Negative numbers are dropped too: the direction is told by earn, not by a sign.
  if (num < 1) return;
  TryReport([&] {
    double balance = 0;
    if (const auto& player = DataModule::DataManager::newUserData) {
      // The balance covers the copies of all cards in the player's list together, not those of the
      // card that changed.
      for (const auto& card : player->playerCardData->userHeroCardDataList) balance += card->Count();
    }
    // For daily_offer_shop without a currency, the table supplies gems. If the caller says coins,
    // coins are sent, yet the placement stays "shop_gems", as it comes from the scene.
    const CurrencyType paid = currencyUsedType != CurrencyType::none ? currencyUsedType : SourceOf(type).copies;
    Send("shards", "consumable", earn, num, balance,
         placementOverride.empty() ? PlacementOfCopies(earn, type, currencyUsedType) : std::string(placementOverride),
         paid, paid == CurrencyType::iap);
  });
}

}  // namespace SDKModule

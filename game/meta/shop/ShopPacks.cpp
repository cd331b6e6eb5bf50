// The packs of cards and artifacts: what they hold, and what a purchase gives.
#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/PackDraw.h"
#include "game/meta/shop/ShopManager.h"

namespace GameModule {

using DataModule::ArtifactPackConfigHelper;
using DataModule::DataManager;
using DataModule::PackConfig;
using DataModule::PlayerShopData;
using DataModule::RareLevel;
using StrConstants::Events;
using StrConstants::IApId;
using Scene = CurrencyTransactionSceneType;

// One row of the table below, by which FillPack and the listeners handle each pack alike. The
// content is a pointer to a member, so the row names a field of the record and Record() supplies
// the object at the moment of use.
struct ShopManager::Pack {
  std::string_view product, event;
  PackConfig PlayerShopData::*content;
  Scene scene;
  // Draws when nothing is stored yet, from the reward text of the shop's row alone.
  PackConfig (*first)(std::string_view reward);
  // Draws when something is stored. It gets the old content as well, so that the new draw can
  // depend on it.
  PackConfig (*next)(const PackConfig& old, std::string_view reward);
};

namespace {

// The people is a template argument and not a parameter, so that each instance is a plain function
// that fits Pack::next. The reward text plays no part here.
template <DataModule::CardFettersType people>
PackConfig NextOfPeople(const PackConfig& old, std::string_view) {
  return PackDraw::OfPeople(old, static_cast<int>(people));
}

// Asked anew at each draw and not kept, and by both functions below, so the first and the later
// draws choose their rules by the same test.
bool HasNewArtifacts() {
  return SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
}
PackConfig FirstArtifacts(std::string_view reward) {
  return HasNewArtifacts()
             ? ArtifactPackConfigHelper::BuildInitialBGroupConfig(reward, DataManager::GlobalInfo->propInfoList)
             : ArtifactPackConfigHelper::BuildConfigFromRewardTemplate(reward);
}
// Same choice as in FirstArtifacts, but both branches also take the old content.
PackConfig NextArtifacts(const PackConfig& old, std::string_view reward) {
  return HasNewArtifacts() ? ArtifactPackConfigHelper::BuildRefreshedArtifactConfig(
                                 old, reward, DataManager::GlobalInfo->propInfoList)
                           : PackDraw::OfArtifacts(old, reward);
}

// An empty reward is dropped here, so that no panel opens with nothing in it.
void Give(const std::string& reward, Scene scene) {
  if (!reward.empty()) RewardManager::Instance().RewardUserAndShowPanel({reward, scene});
}

}  // namespace

using People = DataModule::CardFettersType;
// The order of the values is that of Pack's fields. The lambdas capture nothing, which lets them
// stand as function pointers; they drop the reward text, because these two packs are redrawn from
// their old content alone.
const ShopManager::Pack ShopManager::kPacks[] = {
    {IApId::HumanPack, Events::BuyHumanGiftPack, &PlayerShopData::userHumanPackCofig, Scene::fetter_giftpack,
     ArtifactPackConfigHelper::BuildConfigFromRewardTemplate, NextOfPeople<People::Terran>},
    {IApId::OrcPack, Events::BuyOrcGiftPack, &PlayerShopData::userOrcPackCofig, Scene::fetter_giftpack,
     ArtifactPackConfigHelper::BuildConfigFromRewardTemplate, NextOfPeople<People::Orcs>},
    {IApId::MachinePack, Events::BuyMachineGiftPack, &PlayerShopData::userMachinePackCofig, Scene::fetter_giftpack,
     ArtifactPackConfigHelper::BuildConfigFromRewardTemplate, NextOfPeople<People::Machine>},
    {IApId::UndeadPack, Events::BuyUndeadGiftPack, &PlayerShopData::userUndeadPackCofig, Scene::fetter_giftpack,
     ArtifactPackConfigHelper::BuildConfigFromRewardTemplate, NextOfPeople<People::Undead>},
    {IApId::ArtifactPack, Events::BuyArtifactPack, &PlayerShopData::userArtifactPackCofig, Scene::artifacts_giftpack,
     FirstArtifacts, NextArtifacts},
    {IApId::CommonCardPack, Events::BuyCommonCardGiftPack, &PlayerShopData::userCommonCardPackCofig,
     Scene::commoncard_giftpack, PackDraw::Read,
     [](const PackConfig& old, std::string_view) { return PackDraw::OfCommonCards(old); }},
    {IApId::AllFetterGiftPack, Events::BuyAllFetterGiftPack, &PlayerShopData::userAllFetterPackCofig,
     Scene::allfetter_giftpack, PackDraw::Read,
     [](const PackConfig& old, std::string_view) { return PackDraw::OfAllPeoples(old); }}};

void ShopManager::ListenToPacks() {
  auto& events = EventModule::EventManager::Instance();
  for (const Pack& pack : kPacks) {
    // Fills the packs that hold nothing yet. With false, a pack that was drawn in an earlier
    // session keeps its content, and the player finds what he saw before.
    ToolModule::Attempt(pack.product, [&] { FillPack(pack, false); });
    // The reference leads into the static table and not to something of the loop, so it still
    // holds when the event comes long after this method has returned.
    events.StartListening(pack.event, this, [&pack] {
      // What it held is given, then something else is drawn for it.
      ToolModule::Attempt(pack.product, [&] { Give(PackDraw::Write(Record().*pack.content), pack.scene); });
      // Must follow the giving: FillPack overwrites the very field from which the reward was just
      // written. The other way round, the player would get the next content and not the one he
      // paid for.
      FillPack(pack, true);
    });
  }
  // One event serves all pushed products; its text is the product's id, by which SellPushPack
  // tells them apart.
  events.StartListening(Events::BuyPushGiftPack, this,
                        [this](const engine::EventArgument& product) { SellPushPack(product.Text()); });
}

// Draws a pack's content and saves it. Without anew it fills an empty pack only; with anew it
// replaces what is there. A product without a row in the shop keeps what it has.
void ShopManager::FillPack(const Pack& pack, bool anew) {
  PackConfig& content = Record().*pack.content;
  const DataModule::GlobalShopInfo* row = GetShopInfo(pack.product);
  if (!row || (!anew && !content.empty())) return;
  // An empty pack takes the first draw even when anew is set, since there is no old content to go
  // by.
  PackConfig drawn = content.empty() ? pack.first(row->reward()) : pack.next(content, row->reward());
  // A draw that brings nothing leaves the old content in place, unsaved and unchanged, so the pack
  // does not become empty through it.
  if (drawn.empty()) return;
  // content is a reference into the record, so this assignment changes the record itself, and the
  // save after it must come second.
  content = std::move(drawn);
  PlayerShopData::Save();
}

// --- The packs that are pushed: a choice of cards, one of artifacts, or a load of resources

int ShopManager::GetNum(RareLevel rare, bool isCard) {
  // The rarer the entry, the fewer pieces, and of artifacts fewer than of cards. Any other rarity
  // gives 0; ChosenReward asks for these three alone.
  switch (rare) {
    case RareLevel::SSSR:
      return isCard ? 30 : 15;
    case RareLevel::SSR:
      return isCard ? 60 : 30;
    case RareLevel::SR:
      return isCard ? 120 : 80;
    default:
      return 0;
  }
}

// While a purchase is under way the choice is frozen: ChosenReward reads it when the purchase is
// done, and a later tap must not change what was paid for.
void ShopManager::RecordCustomRewardParts(std::string customReward) {
  if (!SDKModule::BFIAPManager::Instance().IsPurchasing()) rewardPartsCustom = std::move(customReward);
}

// Turns segments of the form kind:id,count into id:count. From "A:x,5;B:y,10,z" comes "x:5;y:10":
// the kind before the colon and what follows the second comma part are dropped. Segments of
// another shape are skipped without a word.
std::string ShopManager::BuildRewardStringFromPartsSegments(std::string_view parts) {
  std::string text;
  for (const std::string_view segment : engine::Split(parts, ';')) {
    const auto pieces = engine::Split(segment, ':');
    // Exactly one colon is allowed; a segment with none or with two is passed over.
    if (pieces.size() != 2) continue;
    const auto goods = engine::Split(pieces[1], ',');
    if (goods.size() < 2 || goods[0].empty() || goods[1].empty()) continue;
    // The separator goes before every entry but the first, so none is left at the end.
    if (!text.empty()) text += ';';
    text.append(goods[0]).append(":").append(goods[1]);
  }
  return text;
}

// Whatever the text says: one of each rarity, of the kind that was bought, as many as the pack promises.
std::string ShopManager::ChosenReward(bool isCard) const {
  const PackConfig chosen = PackDraw::Read(BuildRewardStringFromPartsSegments(rewardPartsCustom));
  // Looks in the table of the bought kind alone. An artifact's id in a purchase of cards has
  // therefore no rarity, matches none of the three below and is not given.
  const auto rarityOf = [&](const std::string& id) -> std::string_view {
    const auto* card = isCard ? DataManager::GlobalInfo->heroCardInfos.Find(id) : nullptr;
    const auto* artifact = isCard ? nullptr : DataManager::GlobalInfo->propInfoList.Find(id);
    return card ? std::string_view(card->rareLevel) : artifact ? std::string_view(artifact->rareLevel) : "";
  };
  PackConfig reward;
  // For each rarity the first match counts and further ones are ignored, as are the counts in the
  // text. A full choice of cards gives 30, 60 and 120 pieces. Where a rarity is missing, that is
  // logged and the others are still given.
  for (const RareLevel rare : {RareLevel::SSSR, RareLevel::SSR, RareLevel::SR}) {
    const auto pick = std::ranges::find_if(
        chosen, [&](const auto& entry) { return rarityOf(entry.first) == engine::EnumName(rare); });
    if (pick != chosen.end()) {
      reward.TryAdd(pick->first, GetNum(rare, isCard));
    } else {
      engine::Log::Error("a pack was bought without a choice of " + std::string(engine::EnumName(rare)));
    }
  }
  return PackDraw::Write(reward);
}

// The pack of resources has its content in the shop's row and leaves the player's choice
// untouched. Both other packs are built from that choice; whatever is not the pack of cards is
// treated as the one of artifacts.
void ShopManager::SellPushPack(std::string_view productId) {
  if (productId == IApId::ResourcesLuxuryPack) {
    const DataModule::GlobalShopInfo* row = GetShopInfo(productId);
    if (row) Give(BuildRewardStringFromPartsSegments(row->reward()), Scene::resources_luxurypack);
    return;
  }
  const bool isCard = productId == IApId::CardCustomPack;
  // The reward must be worked out before the choice is cleared, because ChosenReward reads the
  // same field. Clearing comes before giving, so a used choice is gone when the panel opens.
  const std::string reward = ChosenReward(isCard);
  rewardPartsCustom.clear();
  Give(reward, isCard ? Scene::card_custom_pack : Scene::artifact_custom_pack);
}

}  // namespace GameModule

/*
 * Fills and keeps a weekly list of offers in the player's shop record, which Offers() hands out by
 * reference so that edits land in what is saved. A draw picks config rows by weight, then
 * CreateStoreDataFromConfig rolls a count, a discount and an asset for each row. Init draws if the
 * list is empty, then repairs offers whose row or asset the tables no longer know, and asks to be
 * called when a week has passed. Buying marks an offer and saves. Artifact rows stay out of draws
 * and repairs until ArenaProgressManager reports artifacts unlocked.
 */
#include "game/meta/shop/MysteriousStoreManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalMysteriousStore.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/RewardManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::MysteriousStoreData;
using StrConstants::MysteriousStoreType;

namespace {

constexpr int kOffers = 9;

DataModule::SharedList<MysteriousStoreData>& Offers() {
  return DataManager::newUserData->playerShopData->mysteriousStoreData;
}

// The list must hold something, since the roll is an index from 0 up to, but not including, its
// size. Callers check for an empty list first. The result refers into the list, so it lives no
// longer than that.
template <class T>
const T& Draw(const std::vector<T>& from) {
  return from[static_cast<std::size_t>(engine::Dice::Seen().Range(0, static_cast<int>(from.size())))];
}

// The ends of the names of kinds, by rarity.
constexpr std::pair<std::string_view, std::string_view> kRarities[] = {
    {"_Green", "R"}, {"_Blue", "SR"}, {"_Purple", "SSR"}, {"_Golden", "SSSR"}};

// Matches the end of the name, so cards and artifacts share one table: Card_Purple and
// Artifact_Purple both give SSR. A name with none of these endings gives an empty rarity, which
// callers take as no such kind.
std::string_view RarityOf(std::string_view type) {
  for (const auto& [end, rarity] : kRarities) {
    if (type.ends_with(end)) return rarity;
  }
  return {};
}

// One of them, another one than before if there is any; none, with an error, where there is nothing to draw.
std::string DrawAsset(std::vector<std::string> candidates, std::string_view exclude, std::string_view failure,
                      std::string_view rarity) {
  // The excluded id is dropped only while there are others, so a lone candidate is repeated rather
  // than leaving nothing to draw. With A and B and A excluded, B is drawn; with A alone, A comes
  // again.
  if (candidates.size() > 1) std::erase(candidates, exclude);
  if (!candidates.empty()) return Draw(candidates);
  engine::Log::Error(engine::Format("[MysteriousStore] {0} failed. rareLevel={1}, exclude={2}", failure, rarity,
                                    std::string(exclude)));
  return {};
}

// Draws among the player's unlocked cards of this rarity. When there are none, the first row of
// the card table stands in, whatever its rarity, so the offer still gets an id unless that table
// is empty.
std::string RandomHeroCard(std::string_view rarity, std::string_view exclude) {
  std::vector<std::string> candidates;
  for (const auto& card : DataManager::newUserData->playerCardData->userHeroCardDataList) {
    // A locked card gets a null row and is passed over, as is a card without info, before the row
    // is read.
    const auto* row = card->IsUnlock() ? card->GetInfo() : nullptr;
    if (row && row->rareLevel == rarity && row->id != StrConstants::HeroCardIds::JinKuang)
      candidates.push_back(row->id);
  }
  const std::string drawn = DrawAsset(std::move(candidates), exclude, "RandomHeroCard", rarity);
  const auto& table = DataManager::GlobalInfo->heroCardInfos;
  return drawn.empty() && !table.empty() ? table[0].id : drawn;
}

// Unlike cards, artifacts are drawn from the whole table, whether the player has them or not. The
// caller checks first that artifacts are unlocked.
std::string RandomArtifact(std::string_view rarity, std::string_view exclude) {
  const auto& table = DataManager::GlobalInfo->propInfoList;
  std::vector<std::string> candidates;
  for (const auto& row : table) {
    if (row.rareLevel == rarity) candidates.push_back(row.id);
  }
  const std::string drawn = DrawAsset(std::move(candidates), exclude, "RandomArtifact", rarity);
  return drawn.empty() && !table.empty() ? table[0].id : drawn;
}

bool CanRefreshArtifactMerchandise() {
  return ArenaProgressManager::Instance().ArtifactsIsUnLock();
}

// Empty where there is nothing of this kind.
std::string GenerateAssetInfoIdByMerchandiseType(std::string_view type, std::string_view exclude) {
  // A card or artifact kind with an unknown ending passes both tests below, fails the stone check
  // and ends empty. Artifact kinds also give an empty id while artifacts are locked.
  const std::string_view rarity = RarityOf(type);
  if (MysteriousStoreManager::IsCardMerchandiseType(type) && !rarity.empty()) return RandomHeroCard(rarity, exclude);
  if (MysteriousStoreManager::IsArtifactMerchandiseType(type) && !rarity.empty()) {
    return CanRefreshArtifactMerchandise() ? RandomArtifact(rarity, exclude) : std::string();
  }
  // The stone must stand in the asset table as well; its name alone would give an id that cannot
  // be looked up.
  const bool isStone = type == MysteriousStoreType::SkillStone &&
                       DataManager::GlobalInfo->baseAssetInfos.Find(StrConstants::ResourcesId::AbilityStone);
  return isStone ? std::string(StrConstants::ResourcesId::AbilityStone) : std::string();
}

// Empty for what no kind sells.
std::string InferMerchandiseTypeFromAsset(std::string_view assetInfoId) {
  // Works back from an asset to a kind, for offers whose config row is gone: a card with rareLevel
  // SSR gives Card_Purple. A rarity that kRarities lacks is taken as _Green.
  if (!RewardManager::TryFindAssetsInfo(assetInfoId)) return {};
  if (assetInfoId == StrConstants::ResourcesId::AbilityStone) return MysteriousStoreType::SkillStone;
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(assetInfoId);
  const auto* artifact = DataManager::GlobalInfo->propInfoList.Find(assetInfoId);
  if (!card && !artifact) return {};
  const std::string& rarity = card ? card->rareLevel : artifact->rareLevel;
  const auto* known =
      std::ranges::find(kRarities, std::string_view(rarity), &std::pair<std::string_view, std::string_view>::second);
  return (card ? "Card" : "Artifact") + std::string(known == std::end(kRarities) ? kRarities[0].first : known->first);
}

// The pointers lead into the loaded config table, so they hold only while that table stays as it
// is. Both the weekly draw and the fallback start from this list.
std::vector<const DataModule::GlobalMysteriousStore*> GetAvailableMysteriousStoreConfigs() {
  std::vector<const DataModule::GlobalMysteriousStore*> rows;
  const bool artifacts = CanRefreshArtifactMerchandise();
  for (const auto& row : DataManager::GlobalInfo->globalMysteriousStoreInfos) {
    if (artifacts || !MysteriousStoreManager::IsArtifactMerchandiseType(row.TypeOfMerchandise)) rows.push_back(&row);
  }
  return rows;
}

}  // namespace

engine::Task<> MysteriousStoreManager::Init() {
  // The order matters: an empty list is filled first, then the offers are checked.
  // CraterShopCommodity saves and tells listeners itself, so the save and event below are needed
  // only after a repair.
  EnsureStoreFresh(false);
  if (ValidateAndRepairCurrentStoreItems()) {
    DataModule::PlayerShopData::Save();
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::MysteriousStoreRefresh);
  }
  TimeModule::TimeManager::Instance().RegisterOnWeekPassed(this, &MysteriousStoreManager::OnWeekPassedRefreshCheck);
  co_return;
}

void MysteriousStoreManager::OnWeekPassedRefreshCheck() {
  CraterShopCommodity();
}

bool MysteriousStoreManager::WhetherUnlockedShop() const {
  return ArenaManager::Instance().GetArenaIsUnLock(StrConstants::ArenaID::Arena1003);
}

std::vector<MysteriousStoreManager::Offer> MysteriousStoreManager::GetDisplayStoreData() const {
  return Offers();
}

void MysteriousStoreManager::EnsureStoreFresh(bool forceRefresh) {
  if (forceRefresh || Offers().empty()) CraterShopCommodity();
}

std::string MysteriousStoreManager::GetMysteriousStoreRefreshTime() {
  constexpr int kStyle = 5;
  EnsureStoreFresh(false);
  return ToolModule::TimeSpanExtend::GetFormattedRemainingTime(TimeModule::TimeManager::Instance().GetTimeSpanToWeek(),
                                                               kStyle);
}

// The discount is the share that is paid. The product is taken in 64 bits, so a large count times
// price does not overflow before the share is applied. The result is rounded down: 3 at 50 with
// 0.85 make 127.5, so 127.
int MysteriousStoreManager::CalculateTheTotalValue(int num, int price, double discount) {
  return engine::TruncateToInt(std::floor(static_cast<double>(std::int64_t{num} * price) * discount));
}

void MysteriousStoreManager::BuyMysteriousStoreItem(const Offer& offer) {
  // Compares pointers, not contents: an offer kept from before a redraw is no longer in the list
  // and is left alone.
  if (!offer || std::ranges::find(Offers(), offer) == Offers().end()) return;
  offer->IsGet = true;
  DataModule::PlayerShopData::Save();
}

void MysteriousStoreManager::BuyMysteriousStoreItem(int index) {
  // The list is filled before the index is checked, since an empty one would turn down any index.
  EnsureStoreFresh(false);
  if (index >= 0 && index < static_cast<int>(Offers().size())) {
    BuyMysteriousStoreItem(Offers()[static_cast<std::size_t>(index)]);
  }
}

// --- Drawing

std::vector<const MysteriousStoreManager::Row*> MysteriousStoreManager::RandomConfigData(int count) {
  // Each draw starts from the full list again, so one row can fill several offers.
  const auto rows = GetAvailableMysteriousStoreConfigs();
  int total = 0;
  for (const Row* row : rows) total += row->Weight;
  std::vector<const Row*> drawn;
  for (int i = 0; i < count; ++i) {
    // Walks down the weights: with 5, 3 and 2 the roll is 0 to 9, and a 6 goes 6 - 5 = 1, then 1 -
    // 3 = -2, which picks the second row. Rolls 0 to 4 pick the first, 8 and 9 the third. A row of
    // weight 0 is not picked.
    int left = engine::Dice::Seen().Range(0, total);
    for (const Row* row : rows) {
      left -= row->Weight;
      if (left >= 0) continue;
      drawn.push_back(row);
      break;
    }
  }
  return drawn;
}

void MysteriousStoreManager::CraterShopCommodity() {
  // The new list is built aside and then replaces the old one whole, so Offer pointers held
  // elsewhere now name offers that are no longer listed. The size before adding serves as Index,
  // counting from 0. Saving comes before the event, so listeners find the stored list.
  DataModule::SharedList<MysteriousStoreData> offers;
  for (const Row* row : RandomConfigData(kOffers)) {
    offers.push_back(CreateStoreDataFromConfig(*row, static_cast<int>(offers.size()), {}));
  }
  Offers() = std::move(offers);
  DataModule::PlayerShopData::Save();
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::MysteriousStoreRefresh);
}

MysteriousStoreManager::Offer MysteriousStoreManager::CreateStoreDataFromConfig(const Row& row, int index,
                                                                                std::string_view excludeAssetInfoId) {
  constexpr double kCents = 100;
  engine::Dice& dice = engine::Dice::Seen();
  const auto offer = std::make_shared<MysteriousStoreData>();
  offer->Index = index;
  offer->ConfigId = row.id;
  // A maximum below the minimum is raised to it, so a row with 5 and 3 gives 5 instead of a
  // reversed range.
  offer->Count = dice.RangeInclusive(row.MinCommodityCount, std::max(row.MinCommodityCount, row.MaxCommodityCount));
  const float factor =
      std::clamp(dice.Range(static_cast<float>(row.MinDiscount), static_cast<float>(row.MaxDiscount)), 0.f, 1.f);
  // Kept to two decimals: a factor of 0.8567 becomes 85.67, rounds to 86 and is stored as 0.86.
  // The clamp above holds it between nothing and the full price, whatever the row says.
  offer->Discount = static_cast<float>(engine::RoundHalfEven(static_cast<double>(factor) * kCents) / kCents);
  offer->AssetsInfoId = GenerateAssetInfoIdByMerchandiseType(row.TypeOfMerchandise, excludeAssetInfoId);
  return offer;
}

// --- Offers that the tables have left behind

bool MysteriousStoreManager::ValidateAndRepairCurrentStoreItems() {
  // True tells Init that an offer was changed or filled in and the list has to be saved.
  bool changed = false;
  auto& offers = Offers();
  for (std::size_t i = 0; i < offers.size(); ++i) {
    const int index = static_cast<int>(i);
    if (offers[i]) {
      // The index is set to the place in the list before the repair, because a replacement takes
      // it over from the offer. A new index alone does not count as a change.
      offers[i]->Index = index;
      // With |= the repair runs for each offer, even once changed is true; a short-circuiting ||
      // would skip the rest.
      changed |= TryRepairStoreData(*offers[i]);
    } else if (const Row* row = GetFallbackConfig({}, {})) {
      offers[i] = CreateStoreDataFromConfig(*row, index, {});
      changed = true;
    }
  }
  // A place is still null here only if no row was available to fill it.
  std::erase(offers, nullptr);
  return changed;
}

// Returns false so that a repair can log and report an unchanged offer in one step.
static bool Fails(std::string_view what, const MysteriousStoreData& offer) {
  engine::Log::Error(engine::Format("[MysteriousStore] Failed to {0}. index={1}, configId={2}, assetId={3}", what,
                                    offer.Index, offer.ConfigId, offer.AssetsInfoId));
  return false;
}

bool MysteriousStoreManager::TryRepairStoreData(MysteriousStoreData& offer) {
  // There are two degrees of repair. If the row is gone, or sells artifacts while they are locked,
  // the whole offer is replaced. If only the asset is unknown, another is drawn while count and
  // discount stay. False means the offer was left as it was, whether it needed nothing or could
  // not be repaired.
  const Row* row = DataManager::GlobalInfo->globalMysteriousStoreInfos.Find(offer.ConfigId);
  if (!row || (IsArtifactMerchandiseType(row->TypeOfMerchandise) && !CanRefreshArtifactMerchandise())) {
    return TryReplaceStoreDataWithFallback(offer);
  }
  if (RewardManager::TryFindAssetsInfo(offer.AssetsInfoId)) return false;
  std::string asset = GenerateAssetInfoIdByMerchandiseType(row->TypeOfMerchandise, offer.AssetsInfoId);
  if (asset.empty()) return Fails("reroll asset", offer);
  offer.AssetsInfoId = std::move(asset);
  return true;
}

// Whether it was bought stays.
bool MysteriousStoreManager::TryReplaceStoreDataWithFallback(MysteriousStoreData& offer) {
  const Row* row = GetFallbackConfig(offer.ConfigId, offer.AssetsInfoId);
  if (!row) return Fails("repair item", offer);
  // Built aside first, since the excluded id is read from the offer that is overwritten below. The
  // copy goes into the same object, so whoever holds the Offer sees the new contents.
  const Offer other = CreateStoreDataFromConfig(*row, offer.Index, offer.AssetsInfoId);
  other->IsGet = offer.IsGet;
  offer = *other;
  return true;
}

const MysteriousStoreManager::Row* MysteriousStoreManager::GetFallbackConfig(std::string_view configId,
                                                                             std::string_view assetInfoId) {
  const auto available = GetAvailableMysteriousStoreConfigs();
  if (available.empty()) return nullptr;
  // The old row tells the kind; only without it is the kind inferred from the asset.
  const Row* old = DataManager::GlobalInfo->globalMysteriousStoreInfos.Find(configId);
  const std::string wanted = old ? old->TypeOfMerchandise : InferMerchandiseTypeFromAsset(assetInfoId);
  const auto of = [&](const auto& isKind) {
    std::vector<const Row*> rows;
    std::ranges::copy_if(available, std::back_inserter(rows),
                         [&](const Row* row) { return isKind(row->TypeOfMerchandise); });
    return rows;
  };
  std::vector<const Row*> rows;
  // Only the prefix counts, so a Card_Purple offer may come back as another card kind. An artifact
  // offer turns to card rows when no artifact row is available, as while artifacts are locked.
  if (IsArtifactMerchandiseType(wanted)) rows = of(IsArtifactMerchandiseType);
  if (IsCardMerchandiseType(wanted) || (IsArtifactMerchandiseType(wanted) && rows.empty()))
    rows = of(IsCardMerchandiseType);
  if (wanted == MysteriousStoreType::SkillStone) rows = of([&](const std::string& type) { return type == wanted; });
  // If the kind is unknown or has no rows, any available row will do. Weight plays no part here.
  return Draw(rows.empty() ? available : rows);
}

}  // namespace GameModule

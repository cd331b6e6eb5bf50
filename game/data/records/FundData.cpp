/*
 * Keeps a fund's tracks in step with the product table by place, and reads a new copy without
 * replacing the track objects.
 */
#include "game/data/records/FundData.h"

#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/tables/FundIAPInfo.h"

namespace DataModule {

RECORD_TABLES(FundItem, FundData);

void FundData::Init() {
  if (const FundIAPInfo* info = DataManager::GlobalInfo->fundIAPInfos.Find(engine::EnumName(fundType))) {
    const std::vector<std::string> products = info->GetAllIAPID();
    for (std::size_t i = 0; i < products.size(); ++i) {
      // Track i takes product i, so the order of GetAllIAPID decides which purchase belongs to
      // which product.
      if (i < fundItem.size()) {
        fundItem[i]->key = products[i];
      } else {
        fundItem.push_back(std::make_shared<FundItem>(products[i]));
      }
    }
  }
  // Only ever opens a track: a bought one stays bought, whatever its key is now.
  for (const auto& track : fundItem) track->hadBuy |= track->key == FundItem::kFree;
}

void FundData::TakeOver(FundData&& other) {
  // Has to be made before the assignment; its destructor puts the old objects back afterwards,
  // matched by key.
  const KeepKnown tracks(fundItem, &FundItem::key);
  *this = std::move(other);
}

std::shared_ptr<FundItem> FundData::GetFundItem(std::string_view key) const {
  const auto found = std::ranges::find(fundItem, key, [](const auto& track) { return std::string_view(track->key); });
  return found == fundItem.end() ? nullptr : *found;
}

}  // namespace DataModule

/*
 * Looks a product up in the table and writes its price with two decimals: 5 becomes "$5.00", an
 * unknown id an empty text.
 */
#include "game/publisher/BFIAPManager.h"

#include "engine/base/Format.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalIAPInfo.h"

namespace SDKModule {

std::string BFIAPManager::GetLocalizedPrice(std::string_view productId) const {
  // A product's id is its row's.
  const auto* product = DataModule::DataManager::GlobalInfo->iapInfoList.Find(productId);
  return product ? engine::Format("${0:0.00}", product->price) : std::string();
}

}  // namespace SDKModule

/*
 * Gathers what is needed to show an arena pack and answers questions about its rewards, title and
 * time. Of resolves the record to its config row and then to the product; a missing link leaves
 * null pointers, which Known reports. Rewards and Title dereference those pointers without a
 * check, so ask Known first, while TimeLeft and IsOver cope with a missing record.
 */
#include "game/ui/offers/ArenaPackView.h"

#include "game/core/tools/StringTool.h"
#include "game/data/records/ShopOffers.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/BFIAPManager.h"

namespace UIModule {

ArenaPackView ArenaPackView::Of(std::shared_ptr<DataModule::ArenaPackageData> data) {
  // The config is fetched before the record is moved into the result, because data is empty
  // afterwards.
  const auto* config = data ? data->GetArenaPackageConfig() : nullptr;
  return {std::move(data), config, config ? SDKModule::BFIAPManager::GetProduct(config->purchaseId) : nullptr};
}

OfferParts::Rewards ArenaPackView::Rewards() const {
  constexpr std::size_t kCards = 2;
  OfferParts::Rewards shown;
  std::shared_ptr<const GameModule::RewardConfigSingle> resource;
  // Ids are sorted by their first character, and other kinds are left out. With 1013, 1020, 1031
  // and 2001 the result is 1013, 1020, 2001: the third card no longer fits. Of several resources
  // the last one read is kept, and it goes behind the cards wherever it was listed.
  for (const auto& reward : OfferParts::Read(iapInfo->reward())) {
    const std::string id = reward->Info ? reward->Info->Id() : std::string();
    if (id.starts_with('1') && shown.size() < kCards) shown.push_back(reward);
    if (id.starts_with('2')) resource = reward;
  }
  if (resource) shown.push_back(resource);
  return shown;
}

std::string ArenaPackView::Title() const {
  return ToolModule::StringTool::GetLocalization("ArenaGiftPackPanel_Title", data->Id);
}

static std::shared_ptr<TimeModule::Timer> TimerOf(const DataModule::ArenaPackageData& data) {
  return TimeModule::TimeManager::Instance().GetTimer(data.TimeKey);
}

std::string ArenaPackView::TimeLeft() const {
  constexpr int kStyle = 5;
  const auto timer = data ? TimerOf(*data) : nullptr;
  return timer && !timer->IsCompleted() ? timer->GetFormattedRemainingTime(kStyle) : std::string();
}

bool ArenaPackView::IsOver() const {
  const auto timer = data ? TimerOf(*data) : nullptr;
  // Without a timer this is false, so such a pack does not count as over, although TimeLeft is
  // empty for it too.
  return timer && timer->IsCompleted();
}

}  // namespace UIModule

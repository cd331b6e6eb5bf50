/*
 * Draws one day's rewards, with a mask and a different text once they are taken.
 */
#include "game/ui/offers/DayAwardItem.h"

#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/OfferParts.h"

PANEL_CLASS(UIModule, DayAwardItem);

namespace UIModule {

void DayAwardItem::Init(int day, bool isGetAward, const std::string& dataDayRewards, bool canClaim) {
  LabelDayText()->SetText(isGetAward ? GetLocalization("MultistageNewcomerPackagePanel_Get")
                                     : GetLocalization("MultistageNewcomerPackagePanel_Day", day));
  ObjectPurchaseMask()->SetActive(isGetAward);
  // The light may be absent, hence the null check. A day already taken stays dark even if canClaim
  // is true.
  if (ObjectCanClaimLight()) ObjectCanClaimLight()->SetActive(canClaim && !isGetAward);
  OfferParts::Show(ObjectRewards(), OfferParts::Read(dataDayRewards));
}

}  // namespace UIModule

/*
 * Fills a shop cell from one arena pack's record and keeps its countdown current. Init turns the
 * record into an ArenaPackView, and the tick and both tap handlers do nothing until that view is
 * complete. Prices, rewards, pictures and the countdown come through the view, so the cell keeps
 * no copies of them. When the timer has run out, the cell reports this to ShopManager and leaves
 * its own visibility alone.
 */
#include "game/ui/offers/ArenaPackItem.h"

#include "game/data/records/ShopOffers.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/BenefitValueItem.h"

PANEL_CLASS(UIModule, ArenaPackItem);

namespace UIModule {

using StrConstants::IAPPlacement;

void ArenaPackItem::UpdateInfo(const PanelArgs& args) {
  ArenaPackItemComponents::UpdateInfo(args);
  Init(args.Get<std::shared_ptr<DataModule::ArenaPackageData>>(0));
}

void ArenaPackItem::Init(std::shared_ptr<DataModule::ArenaPackageData> data) {
  pack_ = ArenaPackView::Of(std::move(data));
  // A pack without its record, config row or product row hides the cell. The lines below
  // dereference all three, so the return has to stay ahead of them.
  Object().SetActive(pack_.Known());
  if (!pack_.Known()) return;
  second_.Reset();
  const std::string& product = pack_.iapInfo->googleProductId;
  OfferParts::Either(LabelPriceValue(), LabelpriceValue())
      ->SetText(SDKModule::BFIAPManager::Instance().GetLocalizedPrice(product));
  // The old art appends the raw id to a localized prefix, while the new art uses a localized title
  // that takes the id as its argument.
  LabelArenaText()->SetText(IsNewArt() ? pack_.Title() : GetLocalization("MainReadyPanel_Arena") + pack_.data->Id);
  LabelCardName()->SetTerm("BattleBanner_NewBanner");
  OfferParts::Either(BenefitValueItemBenefitValueItem(), BenefitValueItemNewBenefitValueItem())->Init(product);
  OfferParts::Show(ObjectrwardsRoot(), pack_.Rewards());
  if (!IsNewArt()) ShowPicture(ImageBackground(), pack_.config->backgroundPath).Forget();
  ShowPicture(ImageCardIcon(), pack_.config->businessCardPath).Forget();
  ShowPicture(ImageArenaIcon(), pack_.config->ArenaPath).Forget();
}

void ArenaPackItem::OnTick() {
  if (!pack_.Known() || !second_.Passed()) return;
  LabeltimerText()->SetText(pack_.TimeLeft());
  // This runs again on later seconds for as long as the cell holds a pack whose timer is
  // completed.
  if (pack_.IsOver()) GameModule::ShopManager::Instance().TellArenaPackIsOver(pack_.data);
}

void ArenaPackItem::OnButtonExtendBackgroundClicked() {
  if (!pack_.Known()) return;
  ArenaPackItemComponents::OnButtonExtendBackgroundClicked();
  if (IsNewArt()) {
    SDKModule::BFIAPManager::Instance().PurchaseProduct(pack_.iapInfo->googleProductId, IAPPlacement::Shop);
    return;
  }
  UIManager::Instance()
      .ShowPanel(std::string(PanelPaths::ArenaGiftPackPanel),
                 {pack_.data, pack_.config, pack_.iapInfo, IAPPlacement::Shop})
      .Forget();
}

void ArenaPackItem::OnButtonExtendImgTipIconClicked() {
  ArenaPackItemComponents::OnButtonExtendImgTipIconClicked();
  if (!pack_.Known()) return;
  const GameModule::RewardConfig rewards(pack_.iapInfo->reward(), {});
  if (rewards.RewardAssetList.empty()) return;
  // The title is taken from the label, so the details carry the same heading as the cell in either
  // art. Packs without rewards have returned above and open nothing.
  UIManager::Instance()
      .ShowPanel(std::string(PanelPaths::RewardDetailsPanel), {LabelArenaText()->GetText(), rewards})
      .Forget();
}

}  // namespace UIModule

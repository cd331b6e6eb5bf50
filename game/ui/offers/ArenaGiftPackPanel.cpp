/*
 * Sells one arena pack: Show reads the pack from the arguments and fills in title, price button,
 * rewards and picture, and OnTick keeps the remaining time current until the pack ends. Both rely
 * on pack_, which also tells a late purchase answer whether it still concerns the pack on view.
 */
#include "game/ui/offers/ArenaGiftPackPanel.h"

#include "engine/base/Log.h"
#include "game/data/records/ShopOffers.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/ShopArenaPackInfos.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/BFIAPButton.h"
#include "game/ui/shop/BenefitValueItem.h"

PANEL_CLASS(UIModule, ArenaGiftPackPanel);

namespace UIModule {

using OfferParts::Either;

engine::Task<> ArenaGiftPackPanel::Show(PanelArgs args) {
  co_await ArenaGiftPackPanelComponents::Show(args);
  using Record = std::shared_ptr<DataModule::ArenaPackageData>;
  pack_ = ArenaPackView::Of(args.Has<Record>(0) ? args.Get<Record>(0) : nullptr);
  // Without a known pack nothing is filled in, and OnTick stays idle for the same reason.
  if (!pack_.Known()) {
    engine::Log::Error("NewArenaGiftPackPanel Show failed: args invalid");
    co_return;
  }
  second_.Reset();
  LabelTitle()->SetText(pack_.Title());
  const std::string& product = pack_.iapInfo->googleProductId;
  // Whoever buys something else meanwhile has another pack before him when the answer comes.
  BFIAPButtonBFIAPButton()->Init(
      product,
      [panel = engine::Ref<ArenaGiftPackPanel>(this), data = pack_.data](bool result) {
        // A failed purchase leaves the panel open for another try.
        if (result && panel && panel->pack_.data == data) OfferParts::Close(*panel);
      },
      OfferParts::PlacementOf(args, 3));
  OfferParts::Either(BenefitValueItemBenefitValueItem(), BenefitValueItemNewBenefitValueItem())->Init(product);
  OfferParts::Show(ObjectRewards(), pack_.Rewards());
  ShowPicture(ImagebusinessCard(), pack_.config->businessCardPath).Forget();
}

void ArenaGiftPackPanel::OnTick() {
  if (!pack_.Known() || !second_.Passed()) return;
  Either(LabeltimerText(), LabelTxtTime())->SetText(pack_.TimeLeft());
  // The last time is written before the panel closes. The shop is told afterwards, once for this
  // pack's end.
  if (!pack_.IsOver()) return;
  OfferParts::Close(*this);
  GameModule::ShopManager::Instance().TellArenaPackIsOver(pack_.data);
}

}  // namespace UIModule

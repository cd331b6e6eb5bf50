/*
 * Runs one panel for two offers that differ just in a row of constants, reached through the kind_
 * pointer. OnCreated picks that row from the object's name, so it has to run before the methods
 * that read through it. Show keeps the product's row for UpdateInfo, which fills the benefit and
 * the rewards, while OnTick rewrites the remaining time.
 */
#include "game/ui/offers/SpecialOfferGiftPackPanel.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/shop/UserLablePushPackManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/BFIAPButton.h"
#include "game/ui/shop/BenefitValueItem.h"

PANEL_CLASS(UIModule, SpecialOfferGiftPackPanel);

namespace UIModule {

using DataModule::PlayerShopData;
using GameModule::UserLablePushPackManager;
using OfferParts::Either;

// The last two are pointers to members: they name which flag and which getter to use, and are
// applied to the live shop data and manager at each call.
struct SpecialOfferGiftPackPanel::Kind {
  std::string_view product, title, changed;
  bool PlayerShopData::*isOpen;
  std::string (UserLablePushPackManager::*timeLeft)() const;
};
const SpecialOfferGiftPackPanel::Kind SpecialOfferGiftPackPanel::kSpecial{
    StrConstants::IApId::SpecialOffer, "SpecialOffer_Title", Events::RefreshSpecialOfferBtnActive,
    &PlayerShopData::hasSpecialOffer, &UserLablePushPackManager::GetSpecialOfferCutDown};
const SpecialOfferGiftPackPanel::Kind SpecialOfferGiftPackPanel::kElite{
    StrConstants::IApId::ElitePack, "ElitePack_Title", Events::RefreshElitePackBtnActive, &PlayerShopData::hasElitePack,
    &UserLablePushPackManager::GetElitePackCutDown};

void SpecialOfferGiftPackPanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
  // A name without "Elite" falls to the special offer, so renaming the layout's object also
  // switches product, event and flag.
  kind_ = Object().Name().find("Elite") == std::string::npos ? &kSpecial : &kElite;
  EventManager::Instance().StartListening(kind_->changed, this, &SpecialOfferGiftPackPanel::HidePanel);
}

// It has ended: bought, or its time is over.
void SpecialOfferGiftPackPanel::HidePanel() {
  // The event tells of a change, not of its direction, so the flag is read again: while it is set
  // the panel stays.
  if (!((*DataModule::DataManager::newUserData->playerShopData).*kind_->isOpen)) OfferParts::Close(*this);
}

engine::Task<> SpecialOfferGiftPackPanel::Show(PanelArgs args) {
  co_await SpecialOfferGiftPackPanelComponents::Show(args);
  LabelTxtGiftName()->SetTerm(std::string(kind_->title));
  iapInfo = args.Has<const DataModule::GlobalIAPInfo*>(0) ? args.Get<const DataModule::GlobalIAPInfo*>(0) : nullptr;
  // The next tick then writes the time at once, not up to a second later.
  second_.Reset();
  if (iapInfo) BFIAPButtonBFIAPButton()->Init(iapInfo->googleProductId, {}, OfferParts::PlacementOf(args, 1));
  UpdateInfo({});
}

void SpecialOfferGiftPackPanel::UpdateInfo(const PanelArgs& args) {
  SpecialOfferGiftPackPanelComponents::UpdateInfo(args);
  // Without a row, title and countdown still work, as they come from kind_.
  if (!iapInfo) return;
  OfferParts::Either(BenefitValueItemBenefitValueItem(), BenefitValueItemNewBenefitValueItem())->Init(kind_->product);
  OfferParts::Show(ObjectRewardRoot(), OfferParts::Read(iapInfo->reward()));
}

void SpecialOfferGiftPackPanel::OnTick() {
  if (!second_.Passed()) return;
  Either(LabelTxtCutDown(), LabelTxtTime())->SetText((UserLablePushPackManager::Instance().*kind_->timeLeft)());
}

}  // namespace UIModule

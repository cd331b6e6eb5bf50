/*
 * Asks for confirmation of an artifact pack, shows its first artifact large with name, number and
 * effect, and starts the purchase. Show takes the row and the placement from its arguments, fills
 * the labels and sets the picture floating; OnTick renews the countdown. Buying does not close the
 * panel by itself: that happens when the purchase event arrives. The endless floating tween is
 * kept in a field so that it can be stopped on hiding and before a restart.
 */
#include "game/ui/shop/BuyArtifactGiftTwoSurePanel.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/Timer.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/shop/BenefitValueItem.h"
#include "game/ui/shop/OfferShownTracker.h"

PANEL_CLASS(UIModule, BuyArtifactGiftTwoSurePanel);

namespace UIModule {

using OfferParts::Either;

void BuyArtifactGiftTwoSurePanel::OnCreated() {
  SetTweenRoot(ObjectImgBg());
  // Remembered before any floating has moved the picture; ArtifactAnime starts from this place at
  // every showing.
  originalPos = ObjectImgArtifact()->RectPosition();
  EventManager::Instance().StartListening(Events::BuyGiftPackSuccess, this,
                                          &BuyArtifactGiftTwoSurePanel::BuyGiftPackSuccess);
}

engine::Task<> BuyArtifactGiftTwoSurePanel::Show(PanelArgs args) {
  co_await BuyArtifactGiftTwoSurePanelComponents::Show(args);
  using Row = const DataModule::GlobalShopInfo*;
  _placement = OfferParts::PlacementOf(args, 1, "shop");
  // Without a valid row the rest is skipped, and the tap handler checks the offer again before
  // buying.
  if (!offer_.Set(args.Has<Row>(0) ? args.Get<Row>(0) : nullptr)) co_return;
  LabelTxtBuy()->SetText(offer_.PriceText());
  OfferShownTracker::Track(&Object(), offer_.ProductId(), _placement);
  Either(BenefitValueItemBenefitValueItem(), BenefitValueItemNewBenefitValueItem())->Init(offer_.Row().priceValue);
  Either(LabelTxtOthers(), LabelTxtOther())->SetTerm("BuyArtifactPanel_Others");
  if (LabelTxtAvailableNumber()) LabelTxtAvailableNumber()->SetText(offer_.LeftText());
  ShowTimeLeft();
  ShowContents();
  ArtifactAnime();
}

// The best one first, then the others, then what comes on top.
void BuyArtifactGiftTwoSurePanel::ShowContents() {
  auto goods = offer_.Contents().RewardAssetList;
  // The large picture is for artifacts, so a first thing of another kind stays in the list below.
  const bool any = !goods.empty() && goods[0]->Info->Type() == DataModule::GlobalAssetsType::Artifact;
  // Must come before the erase, which takes the element this pointer comes from out of the list.
  ShowArtifact(any ? goods[0].get() : nullptr);
  if (any) goods.erase(goods.begin());
  OfferParts::Show(Either(ObjectImgDailyRewardBg(), ObjectImgRewardBg()), goods);
}

// Null hides the picture and clears the texts, so nothing remains of a pack shown earlier.
void BuyArtifactGiftTwoSurePanel::ShowArtifact(const GameModule::RewardConfigSingle* artifact) {
  ObjectImgArtifact()->SetActive(artifact);
  const std::string name = artifact ? GetLocalization(artifact->Info->Name()) : "";
  const std::string number = artifact ? "x" + artifact->Num : "";
  // One art has separate labels for name and number, the other a single one for both.
  if (LabelTxtArtifactName()) {
    LabelTxtArtifactName()->SetText(name);
    LabelTxtArtifactNumber()->SetText(number);
  } else {
    LabelTxtArtifactNum()->SetText(name + " " + number);
  }
  if (artifact) ShowPicture(ImageImgArtifact(), artifact->Info->IconSpritePath(-1)).Forget();
  if (!LabelTxtEffDes()) return;
  // The effect text needs the full artifact row, which the common asset interface does not give.
  // If the cast fails, the text is cleared.
  const auto* row = artifact ? dynamic_cast<const DataModule::GlobalPropInfo*>(artifact->Info) : nullptr;
  if (!row) return LabelTxtEffDes()->SetText("");
  const auto& own = DataModule::DataManager::newUserData->playerArtifactData->userPropDataList;
  const auto found = std::ranges::find(own, row->id, [](const auto& each) { return each->infoId; });
  // The effect is told for the player's own level, and for level 1 if he does not have the
  // artifact. A stored level of 0 also counts as 1.
  const int level = found == own.end() ? 1 : std::max((*found)->level, 1);
  LabelTxtEffDes()->SetText(GameModule::PropManager::Instance().GetPropDes(*row, level, 0));
}

void BuyArtifactGiftTwoSurePanel::OnTick() {
  if (second_.Passed()) ShowTimeLeft();
}

void BuyArtifactGiftTwoSurePanel::ShowTimeLeft() {
  if (!LabelTxtTime()) return;
  const auto week = TimeModule::TimeManager::Instance().GetTimer(StrConstants::TimerKeys::TimeToWeekKey);
  // Emptied when the timer is missing or has run out, so no old time stays on the panel.
  LabelTxtTime()->SetText(week && !week->IsCompleted() ? week->GetFormattedRemainingTime(5) : "");
}

void BuyArtifactGiftTwoSurePanel::ArtifactAnime() {
  constexpr float kRise = 17;
  // The running tween is stopped and the picture put back first. Started halfway, at 8 of 17, the
  // swing would go between 8 and 17 instead of the full way.
  floating_.Kill();
  ObjectImgArtifact()->SetRectPosition(originalPos);
  floating_ = engine::MoveRectTo(ObjectImgArtifact(), originalPos + engine::Vec2{0, kRise}, 1);
  // Endless, back and forth: it does not finish by itself and needs the Kill in Hide.
  floating_.SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void BuyArtifactGiftTwoSurePanel::Hide() {
  // While the panel's own tween runs the call is ignored, and the floating goes on with it. The
  // floating is stopped only once the panel really hides.
  if (IsPlayTween()) return;
  BuyArtifactGiftTwoSurePanelComponents::Hide();
  floating_.Kill();
}

void BuyArtifactGiftTwoSurePanel::OnButtonExtendBtnBuyClicked() {
  if (!offer_ || !offer_.CanBuy()) return;
  BuyArtifactGiftTwoSurePanelComponents::OnButtonExtendBtnBuyClicked();
  // The panel stays open meanwhile; BuyGiftPackSuccess closes it, so a purchase that does not come
  // about leaves it standing.
  offer_.Buy(_placement);
}

}  // namespace UIModule

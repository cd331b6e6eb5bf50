#include "game/ui/offers/GiftChainItem.h"

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/shop/BFIAPButton.h"

PANEL_CLASS(UIModule, GiftChainItem);

namespace UIModule {

void GiftChainItem::UpdateInfo(const Gift& gift, int ahead, const std::string& placement) {
  // What comes later stays a secret.
  constexpr int kSeen = 3;
  gift_ = gift;
  const bool isFree = gift.iapId == StrConstants::GiftChainIds::Free, isNext = ahead == 0;
  const bool isSecret = gift.chain.empty() && ahead > kSeen;
  const auto rewards = OfferParts::Read(gift.rewards);
  const auto* first = rewards.empty() ? nullptr : rewards.front()->Info;
  LabelName()->SetTerm(gift.name.empty() && first ? first->Name() : gift.name);
  OfferParts::Show(ObjectH(), isSecret ? OfferParts::Rewards() : rewards);
  ObjectName()->SetActive(!isSecret);
  ObjectImgUnKnow()->SetActive(isSecret);
  ObjectFirstMask()->SetActive(isNext);
  ObjectLockBg()->SetActive(ahead > 0);
  ObjectLock()->SetRectPosition({});
  ObjectLock()->SetLocalEuler({});
  ObjectHasBuy()->SetActive(ahead < 0);
  ObjectRedDot_UI()->SetActive(isNext && isFree);
  ObjectBuy()->SetActive(ahead > 0 || (isNext && isFree));
  ObjectBFIAPButton()->SetActive(isNext && !isFree);
  for (engine::SceneObject* button : {ObjectBuy(), ObjectBFIAPButton(), ObjectHasBuy()}) button->SetLocalScale(1);
  LabelCost()->SetText(isFree ? GetLocalization("GiftChainPanel_Free")
                              : SDKModule::BFIAPManager::Instance().GetLocalizedPrice(gift.iapId));
  if (isNext && !isFree) BFIAPButtonBFIAPButton()->Init(gift.iapId, {}, placement);
}

void GiftChainItem::PlayTaken() {
  constexpr float kGo = 0.2f, kCome = 0.3f;
  for (engine::SceneObject* button : {ObjectBuy(), ObjectBFIAPButton()}) engine::ScaleTo(button, 0, kGo);
  ObjectHasBuy()->SetActive(true);
  ObjectHasBuy()->SetLocalScale(0);
  engine::ScaleTo(ObjectHasBuy(), 1, kCome).SetDelay(kGo).SetEase(engine::Ease::OutBack);
}

void GiftChainItem::PlayUnlock() {
  constexpr float kSeconds = 0.4f, kFall = 1600, kTurn = -100;
  engine::MoveRectTo(ObjectLock(), {40, -kFall}, kSeconds).SetEase(engine::Ease::InBack);
  engine::TurnLocalTo(ObjectLock(), {0, 0, kTurn}, kSeconds);
}

void GiftChainItem::OnButtonExtendBuyClicked() {
  GiftChainItemComponents::OnButtonExtendBuyClicked();
  EventManager& events = EventManager::Instance();
  if (gift_.chain.empty()) return events.TriggerEvent(Events::GiftChain2Buy, std::to_string(gift_.level));
  events.TriggerEvent(Events::GiftChainBuy, GameModule::GiftChainManager::Tap{gift_.chain, gift_.level});
}

}  // namespace UIModule

/*
 * Draws one gift of a chain by its distance from the gift that is next, and supplies the animation
 * steps for moving the chain on. In ahead, a negative value means taken, 0 means next and a
 * positive one means still locked. The Append methods add steps to the caller's sequence but also
 * change some parts at once, so call them when the animation is about to run. UpdateInfo puts back
 * the scales, alphas and lock placement that they change.
 */
#include "game/ui/offers/GiftChainItem.h"

#include "engine/tween/SceneTweens.h"
#include "engine/ui/TweenAnimation.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/shop/BFIAPButton.h"

PANEL_CLASS(UIModule, GiftChainItem);

namespace UIModule {

static constexpr engine::Vec2 kLock{0, 18};

void GiftChainItem::UpdateInfo(const Gift& gift, int ahead, const std::string& placement) {
  // What comes later stays a secret.
  constexpr int kSeen = 3;
  gift_ = gift;
  const bool isFree = gift.iapId == StrConstants::GiftChainIds::Free, isNext = ahead == 0;
  // An empty chain id marks the weekend kind, and only there are gifts hidden: ahead 3 is still
  // visible, ahead 4 is secret.
  const bool isWeekend = gift.chain.empty(), isSecret = isWeekend && ahead > kSeen;
  const auto rewards = OfferParts::Read(gift.rewards);
  const auto* first = rewards.empty() ? nullptr : rewards.front()->Info;
  // A gift without a name takes that of its first reward, if that reward has Info.
  LabelName()->SetTerm(gift.name.empty() && first ? first->Name() : gift.name);
  UIFramework::FillCells<RewardItemUI>(ObjectH(), rewards, [](RewardItemUI& cell, const auto& reward) {
    cell.showPropDetails = cell.cardShowType = false;
    cell.UpdateInfo(reward);
  });
  ObjectH()->SetActive(!isSecret);
  ObjectName()->SetActive(!isSecret);
  ObjectImgUnKnow()->SetActive(isSecret);
  CanvasGroupFirstMask()->SetAlpha(isNext ? 1 : 0);
  CanvasGroupLockBg()->SetAlpha(1);
  ObjectLockBg()->SetActive(ahead > 0);
  // The unlock animation leaves the lock turned and far below, so both its position and its angle
  // are reset for the next use of this cell.
  ObjectLock()->SetRectPosition(kLock);
  ObjectLock()->SetLocalEuler({});
  ObjectHasBuy()->SetActive(ahead < 0);
  ObjectRedDot_UI()->SetActive(isWeekend && isNext && isFree);
  // Locked gifts show this button too, with their price or the free text on it. A paid gift that
  // is next uses the purchase button instead, and a taken one shows neither.
  ObjectBuy()->SetActive(ahead > 0 || (isNext && isFree));
  ObjectBFIAPButton()->SetActive(isNext && !isFree);
  // The pulses stop before the scales are reset, so an animation left from the previous gift does
  // not disturb them.
  StopPulse();
  for (engine::SceneObject* part : {&Object(), ObjectBuy(), ObjectBFIAPButton(), ObjectHasBuy()}) {
    part->SetLocalScale(1);
  }
  if (isWeekend && isNext) (isFree ? TweenAnimationBuy() : TweenAnimationBFIAPButton())->Play();
  LabelCost()->SetText(isFree ? GetLocalization("GiftChainPanel_Free")
                              : SDKModule::BFIAPManager::Instance().GetLocalizedPrice(gift.iapId));
  if (isNext && !isFree) BFIAPButtonBFIAPButton()->Init(gift.iapId, {}, placement);
}

void GiftChainItem::StopPulse() {
  TweenAnimationBuy()->Stop();
  TweenAnimationBFIAPButton()->Stop();
}

void GiftChainItem::AppendTaken(engine::Sequence& steps) {
  constexpr float kGo = 0.2f, kCome = 0.3f;
  StopPulse();
  ObjectHasBuy()->SetActive(true);
  ObjectHasBuy()->SetLocalScale(0);
  // Either button may be the visible one, so both shrink together in 0.2 seconds. The mark then
  // grows for 0.3 seconds from the zero scale set above.
  steps.Append(engine::ScaleTo(ObjectBuy(), 0, kGo)).Join(engine::ScaleTo(ObjectBFIAPButton(), 0, kGo));
  steps.Append(engine::ScaleTo(ObjectHasBuy(), 1, kCome));
}

static engine::Tween Fade(engine::CanvasGroup* group, float alpha, float seconds) {
  return engine::Tween::To(group, engine::CanvasGroup::kAlpha, {alpha}, seconds);
}

void GiftChainItem::AppendFade(engine::Sequence& steps) {
  steps.Append(Fade(CanvasGroupFirstMask(), 0, 0.3f));
}

void GiftChainItem::AppendUnlock(engine::Sequence& steps) {
  // From its rest at (0, 18) the lock goes to (0, 48), then (40, 48), then down to (40, -1552).
  // The moves take 0.1, 0.3 and 0.4 seconds, and the joined steps fit within them, so the whole
  // takes 0.8 seconds.
  constexpr engine::Vec2 kUp = kLock + engine::Vec2{0, 30}, kAside = kUp + engine::Vec2{40, 0};
  constexpr engine::Vec2 kDown = kAside - engine::Vec2{0, 1600};
  // This changes the order of the parent's children, so code that finds cells by child position
  // must not rely on the old order afterwards.
  Object().SetAsLastSibling();
  CanvasGroupFirstMask()->SetAlpha(0);
  steps.Append(engine::MoveRectTo(ObjectLock(), kUp, 0.1f));
  steps.Append(engine::MoveRectTo(ObjectLock(), kAside, 0.3f));
  steps.Join(engine::TurnLocalTo(ObjectLock(), {0, 0, -45}, 0.2f));
  steps.Append(engine::MoveRectTo(ObjectLock(), kDown, 0.4f));
  steps.Join(engine::TurnLocalTo(ObjectLock(), {0, 0, -100}, 0.2f));
  steps.Join(Fade(CanvasGroupFirstMask(), 1, 0.4f)).Join(Fade(CanvasGroupLockBg(), 0, 0.2f));
}

void GiftChainItem::OnButtonExtendBuyClicked() {
  GiftChainItemComponents::OnButtonExtendBuyClicked();
  EventManager& events = EventManager::Instance();
  // The two kinds raise different events with different payloads: the weekend kind sends the level
  // as text, such as "7", and the other sends a Tap with chain and level.
  if (gift_.chain.empty()) return events.TriggerEvent(Events::GiftChain2Buy, std::to_string(gift_.level));
  events.TriggerEvent(Events::GiftChainBuy, GameModule::GiftChainManager::Tap{gift_.chain, gift_.level});
}

}  // namespace UIModule

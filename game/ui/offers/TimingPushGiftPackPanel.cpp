/*
 * Sells one of three packs in one panel: Show turns the first argument into a kind, and that
 * decides the product, the texts and which half of the layout is active. For the two kinds with a
 * choice, a tap opens a popup, its answer comes back as an event, Record stores it in chosen_ and
 * ShowChoices redraws. Buying needs all slots filled and leaves the choice with ShopManager before
 * the purchase starts. The resources pack skips all this and lists fixed rewards from the shop
 * table.
 */
#include "game/ui/offers/TimingPushGiftPackPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/offers/Choice.h"
#include "game/ui/shop/ImgIAPCardItem.h"
#include "game/ui/shop/OfferShownTracker.h"

PANEL_CLASS(UIModule, TimingPushGiftPackPanel);

namespace UIModule {

using GameModule::ShopManager;
using SDKModule::BFIAPManager;
using StrConstants::IApId;
using StrConstants::ResourcesId;
using StrConstants::TimerKeys;

namespace {

struct Kind {
  std::string_view product;
  const char *name, *oldIcon, *newIcon;
};
// Show uses the number of the Type as index, so the rows must keep the order of that enum. The
// resources pack has no icons because Show returns before it reads them.
constexpr Kind kKinds[] = {
    {IApId::CardCustomPack, "PushGiftPack_CardCustom", "SpritesBundle/Dynamic/bmp_BF_zxlb_5.png",
     "SpritesBundleNew/NewPanel/NewTimingPushGiftPack/bmp_BF_zxlb_4.png"},
    {IApId::ArtifactCustomPack, "PushGiftPack_PropCustom", "SpritesBundle/Dynamic/bmp_BF_zxlb_6.png",
     "SpritesBundleNew/NewPanel/NewTimingPushGiftPack/bmp_BF_zxlb_5.png"},
    {IApId::ResourcesLuxuryPack, "PushGiftPack_ResourcesLuxury", "", ""}};

}  // namespace

void TimingPushGiftPackPanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::BuyPushGiftPack, this, [this] { OfferParts::Close(*this); });
  // When the time is over the choice goes too, so that the next pack does not open with the cards
  // of this one.
  events.StartListening(Events::PushGiftPackCutDownEnd, this, [this] {
    Clear();
    OfferParts::Close(*this);
  });
  for (std::size_t slot = 0; slot < kSlots; ++slot) {
    // The slot is captured by value: the loop variable is gone when the event arrives.
    events.StartListening(Choice::kAll[slot].event, this, [this, slot](const std::string& id) { Record(slot, id); });
  }
}

engine::Task<> TimingPushGiftPackPanel::Show(PanelArgs args) {
  co_await TimingPushGiftPackPanelComponents::Show(args);
  // A number outside the range takes the nearest kind, so -1 becomes 0, and the index into kKinds
  // stays valid.
  const Type type = static_cast<Type>(std::clamp(args.Get<int>(0), 0, static_cast<int>(Type::Resources)));
  // Opening the same kind again keeps the choice. A change of kind drops it, as the id of a card
  // means nothing among artifacts. Clear still draws with the old type here; the ShowChoices
  // further down draws with the new one.
  if (type != nowPushGiftPackType || type == Type::Resources) Clear();
  nowPushGiftPackType = type;
  _placement = OfferParts::PlacementOf(args, 1, StrConstants::IAPPlacement::TimingPush);
  second_.Reset();

  const Kind& kind = kKinds[static_cast<std::size_t>(type)];
  nowPushGiftPackIAPID = kind.product;
  LabelTxtGiftName()->SetTerm(kind.name);
  LabelTxtPriceNum()->SetText(BFIAPManager::Instance().GetLocalizedPrice(nowPushGiftPackIAPID));
  OfferShownTracker::Track(&Object(), nowPushGiftPackIAPID, _placement);
  // Only started when none is running, otherwise each opening would begin the countdown anew.
  if (!TimeModule::TimeManager::Instance().GetTimer(TimerKeys::GiftPackagePushCountdownKey)) {
    GameModule::PacksTipManager::Instance().PushPackBeginCutDown();
  }
  ObjectChooseCustomBtnRoot()->SetActive(IsChoice());
  ObjectRewardRoot()->SetActive(IsChoice());
  ObjectImgResRoot()->SetActive(!IsChoice());
  // Needs the new type, since IsChoice and IsCards decide what the slots show.
  ShowChoices();
  if (!IsChoice()) {
    ShowResources();
    co_return;
  }
  // The slots share one picture, whose path depends on the kind and on the art.
  for (engine::Image* icon : {ImageImgChoose1Icon(), ImageImgChoose2Icon(), ImageImgChoose3Icon()}) {
    ShowPicture(icon, Here(kind.oldIcon, kind.newIcon)).Forget();
  }
}

void TimingPushGiftPackPanel::OnTick() {
  if (!second_.Passed()) return;
  constexpr int kStyle = 5;
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(TimerKeys::GiftPackagePushCountdownKey);
  // Without a timer the label is emptied, so no old time stays on it.
  LabelTxtCutDown()->SetText(timer ? timer->GetFormattedRemainingTime(kStyle) : std::string());
}

void TimingPushGiftPackPanel::OnHideAnimationComplete() {
  TimingPushGiftPackPanelComponents::OnHideAnimationComplete();
  // Waits for the end of the animation, so the chosen cards do not vanish while the panel can
  // still be seen.
  if (IsNewArt()) Clear();
}

void TimingPushGiftPackPanel::Clear() {
  chosen_ = {};
  ShowChoices();
}

// The gems, the coins and the wood.
void TimingPushGiftPackPanel::ShowResources() {
  // A product without a row leads to an empty reward text, not to a null access.
  const auto* row = ShopManager::GetShopInfo(nowPushGiftPackIAPID);
  const auto rewards =
      OfferParts::Read(row ? ShopManager::BuildRewardStringFromPartsSegments(row->reward()) : std::string());
  // The new art has reward cells that are filled as a whole; the labels below belong to the old
  // one.
  if (IsNewArt()) return OfferParts::Show(ObjectImgResRoot(), rewards);
  const std::pair<engine::Label*, engine::Label*> labels[] = {{LabelTxtResGemNum(), LabelTxtResGemName()},
                                                              {LabelTxtResCoinNum(), LabelTxtResCoinName()},
                                                              {LabelTxtResWoodNum(), LabelTxtResWoodName()}};
  for (std::size_t i = 0; i < std::size(labels); ++i) {
    // Rewards are matched to labels by position, so the table must list gems, coins and wood in
    // this order. With two rewards the third number is emptied and its name stays as it was.
    const bool any = i < rewards.size() && rewards[i]->Info;
    labels[i].first->SetText(any ? rewards[i]->Num : std::string());
    if (any) labels[i].second->SetTerm(rewards[i]->Info->Name());
  }
}

engine::Task<> TimingPushGiftPackPanel::RewardFlyCollectAnimation() {
  constexpr double kUntilSeen = 0.1, kFlight = 1;
  const struct {
    engine::SceneObject* from;
    engine::Label* count;
    std::string_view resource, counter;
  } all[] = {{ObjectImgResCoin(), LabelTxtResCoinNum(), ResourcesId::OutSideCoin, Events::CoinNoUpdateUI},
             {ObjectImgResWood(), LabelTxtResWoodNum(), ResourcesId::Wood, Events::WoodNoUpdateUI},
             {ObjectImgResGem(), LabelTxtResGemNum(), ResourcesId::Diamond, Events::GemNoUpdateUI}};
  co_await engine::Seconds(kUntilSeen);
  for (const auto& each : all) {
    ToolModule::CollectTweenManager::Instance().ShowCollectTween(std::string(each.resource), each.from->Position(),
                                                                 ToInt(each.count->GetText()));
  }
  co_await engine::Seconds(kFlight);
  for (const auto& each : all) EventManager::Instance().TriggerEvent(each.counter, true);
}

// --- One of each rarity

void TimingPushGiftPackPanel::ShowChoices() {
  // These arrays, Choice::kAll and chosen_ share one index, so a slot moved in one of them must
  // move in all. Of its two elements a slot shows the empty one or the chosen one; for resources
  // both are hidden.
  engine::SceneObject* const choose[] = {ObjectBtnChoose1(), ObjectBtnChoose2(), ObjectBtnChoose3()};
  engine::SceneObject* const chosen[] = {ObjectBtnChooseCard1(), ObjectBtnChooseCard2(), ObjectBtnChooseCard3()};
  engine::Label* const counts[] = {LabelTxtLegendaryCount(), LabelTxtEpicCount(), LabelTxtRareCount()};
  for (std::size_t slot = 0; slot < kSlots; ++slot) {
    const std::string& id = chosen_[slot];
    const int count = ShopManager::GetNum(Choice::kAll[slot].rare, IsCards());
    counts[slot]->SetText("+" + std::to_string(count));
    choose[slot]->SetActive(IsChoice() && id.empty());
    chosen[slot]->SetActive(IsChoice() && !id.empty());
    if (!id.empty()) Choice::Show(*chosen[slot], id, count, IsCards());
  }
}

void TimingPushGiftPackPanel::Record(std::size_t slot, const std::string& id) {
  // An empty id never erases a choice, and the same id again needs no redraw.
  if (id.empty() || chosen_[slot] == id) return;
  chosen_[slot] = id;
  ShowChoices();
}

// Nothing is returned from the popup: the answer comes as the slot's event, to which OnCreated
// listens. The popup is told the rarity and whether cards or artifacts are meant.
void TimingPushGiftPackPanel::Choose(std::size_t slot) {
  UIManager::Instance()
      .ShowPanel(std::string(PathInArt(PanelPaths::CustomSelectCardPanel, PanelPaths::NewCustomSelectCardPanel)),
                 {static_cast<int>(Choice::kAll[slot].rare), IsCards()})
      .Forget();
}

void TimingPushGiftPackPanel::OnButtonExtendBtnChoose1Clicked() {
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnChoose1Clicked();
  Choose(0);
}
void TimingPushGiftPackPanel::OnButtonExtendBtnChoose2Clicked() {
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnChoose2Clicked();
  Choose(1);
}
void TimingPushGiftPackPanel::OnButtonExtendBtnChoose3Clicked() {
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnChoose3Clicked();
  Choose(2);
}
// A tap on a chosen card opens the same popup as the empty slot, so the choice can be changed
// until it is bought.
void TimingPushGiftPackPanel::OnButtonExtendBtnChooseCard1Clicked() {
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnChooseCard1Clicked();
  Choose(0);
}
void TimingPushGiftPackPanel::OnButtonExtendBtnChooseCard2Clicked() {
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnChooseCard2Clicked();
  Choose(1);
}
void TimingPushGiftPackPanel::OnButtonExtendBtnChooseCard3Clicked() {
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnChooseCard3Clicked();
  Choose(2);
}

// Joins one part per slot in slot order: parts a, b and c give "a;b;c". The count is asked for as
// in ShowChoices, so what is recorded matches the number on the label.
std::string TimingPushGiftPackPanel::GetRewardCofig() const {
  std::string parts;
  for (std::size_t slot = 0; slot < kSlots; ++slot) {
    if (slot > 0) parts += ";";
    parts += Choice::Part(chosen_[slot], ShopManager::GetNum(Choice::kAll[slot].rare, IsCards()), IsCards());
  }
  return parts;
}

void TimingPushGiftPackPanel::OnButtonExtendBtnBuyClicked() {
  const bool isMissing = std::ranges::any_of(chosen_, [](const std::string& id) { return id.empty(); });
  // For resources chosen_ is empty as well, so isMissing alone would block that purchase. The tip
  // comes before the base handler, which therefore does not run for an incomplete choice.
  if (IsChoice() && isMissing) return TipManager::ShowTip(GetLocalization("PushGiftPack_ChooseTip"));
  TimingPushGiftPackPanelComponents::OnButtonExtendBtnBuyClicked();
  // Has to come before the purchase, which is given just the product and the placement and so
  // cannot carry the choice.
  if (IsChoice()) ShopManager::Instance().RecordCustomRewardParts(GetRewardCofig());
  BFIAPManager::Instance().PurchaseProduct(nowPushGiftPackIAPID, _placement);
}

}  // namespace UIModule

#include "game/ui/offers/GiftChainPanel.h"

#include <algorithm>

#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/tables/GlobalGiftChainInfo.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/BenefitValueItem.h"

PANEL_CLASS(UIModule, GiftChainPanel);

namespace UIModule {

using GameModule::GiftChainManager;
using GameModule::GiftChainManager2;

void GiftChainPanel::OnCreated() {
  SetTweenRoot(ObjectCenter());
  EventManager& events = EventManager::Instance();
  events.StartListening(IsWeekend() ? Events::GiftChain2ScrollAndTip : Events::GiftChainShowTip, this,
                        &GiftChainPanel::TellOrder);
  events.StartListening(IsWeekend() ? Events::GiftChain2BeginAnimation : Events::OnRewardPanelCloseBtnClick, this,
                        &GiftChainPanel::Unlock);
  events.StartListening(Events::GiftChainClose, this, [this](const std::string& chain) {
    if (!IsWeekend() && chain == showChainKey) OfferParts::Close(*this);
  });
}

engine::Task<> GiftChainPanel::Show(PanelArgs args) {
  co_await GiftChainPanelComponents::Show(args);
  showChainKey = IsWeekend() ? std::string() : args.Text(0);
  _placement = OfferParts::PlacementOf(args, IsWeekend() ? 2 : 1);
  second_.Reset();
  LabelTxtTitle()->SetTerm("GiftChainPanel_Chain1Title");
  LabelTxtDes()->SetTerm("GiftChainPanel_Chain1Des");
  // It speaks for the whole chain.
  BenefitValueItemBenefitValueItem()->Init(StrConstants::IApId::GiftChain1_1);
  ReadGifts();
  if (gifts_.empty()) {
    OfferParts::Close(*this);
    co_return;
  }
  Redraw();
  GoToNext();
}

void GiftChainPanel::ReadGifts() {
  gifts_.clear();
  if (IsWeekend()) {
    for (const auto& row : GiftChainManager2::GetGifts())
      gifts_.push_back({row.level, {}, row.iapId, row.rewards(), {}});
    next_ = static_cast<int>(std::ranges::count_if(
        gifts_, [](const auto& gift) { return GiftChainManager2::Instance().GetChainLevelIsBuy(gift.level); }));
  } else if (GiftChainManager::Instance().GetGiftChainBuyId(showChainKey, next_)) {
    const auto* rows = GiftChainManager::GetGiftChainConfigById(showChainKey);
    if (!rows) return;
    for (const auto& row : *rows) {
      gifts_.push_back({static_cast<int>(gifts_.size()), showChainKey, row.iapId, row.rewards, row.rewardNameKey});
    }
  }
}

// Each gift has a link behind it, but for the last.
void GiftChainPanel::Redraw() {
  const int count = std::max(2 * static_cast<int>(gifts_.size()) - 1, 0);
  engine::LoopList* list = LoopListScrollView();
  if (list->IsInit()) return list->SetCount(count);
  list->Init(count, [this, list](int index) {
    if (index % 2 != 0) return list->New("Link");
    engine::SceneObject* item = list->New("GiftChainItem");
    item->Get<GiftChainItem>()->UpdateInfo(gifts_[static_cast<std::size_t>(index / 2)], index / 2 - next_, _placement);
    return item;
  });
}

void GiftChainPanel::GoToNext() {
  constexpr float kSeconds = 0.2f;
  LoopListScrollView()->MoveTo(2 * std::min(next_, static_cast<int>(gifts_.size()) - 1), 0, kSeconds);
}

void GiftChainPanel::TellOrder() {
  if (!IsShowing()) return;
  GoToNext();
  TipManager::ShowTip(GetLocalization("GiftChainPanel_Tips"));
}

GiftChainItem* GiftChainPanel::Cell(int gift) const {
  engine::SceneObject* item = LoopListScrollView()->Shown(2 * gift);
  return item ? item->Get<GiftChainItem>() : nullptr;
}

engine::Task<> GiftChainPanel::Unlock() {
  const int before = next_;
  if (!IsShowing() || unlocks_) co_return;
  ReadGifts();
  if (next_ == before) co_return;
  unlocks_ = true;
  {
    const GameModule::MaskManager::Hold mask(IsWeekend()
                                                 ? std::string_view(StrConstants::MaskPanelKeys::GiftChain2Animation)
                                                 : std::string_view("GiftChainAnimation"));
    // Whoever closes the panel meanwhile need not wait for it.
    const auto step = [this] {
      constexpr double kSeconds = 0.5;
      const double end = engine::Clock::GameTime() + kSeconds;
      return engine::Until([this, end] { return !IsShowing() || IsShrinking() || engine::Clock::GameTime() >= end; });
    };
    if (GiftChainItem* taken = Cell(before)) {
      taken->PlayTaken();
      co_await step();
    }
    if (GiftChainItem* next = Cell(next_)) {
      next->PlayUnlock();
      co_await step();
    }
  }
  unlocks_ = false;
  Redraw();
  GoToNext();
}

void GiftChainPanel::OnTick() {
  if (!second_.Passed()) return;
  LabelTxtCutDown()->SetText(IsWeekend() ? GiftChainManager2::Instance().GetGiftChain2CutDownStr()
                                         : GiftChainManager::Instance().GetTimeLeft(showChainKey));
}

}  // namespace UIModule

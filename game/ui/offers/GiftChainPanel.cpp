/*
 * Shows a chain of gifts as a looping list and plays the step from one gift to the next. ReadGifts
 * fills gifts_ and next_, and Redraw, GoToNext and Play work from those two, so it has to run
 * first. A list index is twice a gift's index, because links take the odd places. Unlock reads the
 * gifts anew, scrolls if more follow and hands on to Play, and EndUnlock gives back the mask and
 * the scrolling.
 */
#include "game/ui/offers/GiftChainPanel.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/tables/GlobalGiftChainInfo.h"
#include "game/data/tables/GlobalGiftChainInfo2.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/BenefitValueItem.h"

PANEL_CLASS(UIModule, GiftChainPanel);

namespace UIModule {

using GameModule::GiftChainManager;
using GameModule::GiftChainManager2;

constexpr float kGrows = 0.1f;

void GiftChainPanel::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(IsWeekend() ? Events::GiftChain2ScrollAndTip : Events::GiftChainShowTip, this,
                        &GiftChainPanel::TellOrder);
  events.StartListening(IsWeekend() ? Events::GiftChain2BeginAnimation : Events::OnRewardPanelCloseBtnClick, this,
                        &GiftChainPanel::Unlock);
  // The event names a chain, so a panel that shows another one stays open.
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
  constexpr int kDay = 2500;
  BenefitValueItem* benefit = BenefitValueItemBenefitValueItem();
  IsWeekend() ? benefit->Init(StrConstants::IApId::GiftChain1_1) : benefit->Init(kDay);
  ReadGifts();
  // Without gifts GoToNext would ask the list for index -2, so this leaves before anything is
  // drawn.
  if (gifts_.empty()) {
    OfferParts::Close(*this);
    co_return;
  }
  Redraw();
  if (IsWeekend()) {
    GoToNext();
    co_return;
  }
  // A shrink left over from Hide would work against the growth. With closes_ still set, the next
  // Hide would be turned away.
  engine::Tween::KillTarget(ObjectCenter());
  closes_ = false;
  ObjectCenter()->SetLocalScale(0);
  engine::ScaleTo(ObjectCenter(), 1, kGrows).OnComplete([this] { GoToNext(); });
}

void GiftChainPanel::Hide() {
  steps_.Complete();
  if (IsWeekend()) return GiftChainPanelComponents::Hide();
  // While it shrinks, a second call ends here, so the base class hides it once.
  if (!IsShowing() || std::exchange(closes_, true)) return;
  engine::ScaleTo(ObjectCenter(), 0, kGrows).OnComplete([this] {
    closes_ = false;
    GiftChainPanelComponents::Hide();
  });
}

void GiftChainPanel::ReadGifts() {
  gifts_.clear();
  if (IsWeekend()) {
    for (const auto& row : GiftChainManager2::GetGifts())
      gifts_.push_back({row.level, {}, row.iapId, row.rewards(), {}});
    // The count serves as the index of the next gift as long as levels are bought in order: with
    // levels 0 to 2 bought it is 3, the fourth gift.
    next_ = static_cast<int>(std::ranges::count_if(
        gifts_, [](const auto& gift) { return GiftChainManager2::Instance().GetChainLevelIsBuy(gift.level); }));
  } else if (GiftChainManager::Instance().GetGiftChainBuyId(showChainKey, next_)) {
    const auto* rows = GiftChainManager::GetGiftChainConfigById(showChainKey);
    if (!rows) return;
    for (const auto& row : *rows) {
      // The level is the size before the push, so the first row gets 0.
      gifts_.push_back({static_cast<int>(gifts_.size()), showChainKey, row.iapId, row.rewards, row.rewardNameKey});
    }
  }
}

// Each gift has a link behind it, but for the last.
void GiftChainPanel::Redraw() {
  // Five gifts take nine places, 0 to 8; none would give -1, hence the floor at 0.
  const int count = std::max(2 * static_cast<int>(gifts_.size()) - 1, 0);
  engine::LoopList* list = LoopListScrollView();
  if (list->IsInit()) return list->SetCount(count);
  // Set once, the callback reads gifts_ and next_ whenever a cell is made. With next_ at 2, index
  // 2 is gift 1 and gets -1, taken; index 6 is gift 3 and gets 1.
  list->Init(count, [this, list](int index) {
    if (index % 2 != 0) return list->New("Link");
    engine::SceneObject* item = list->New("GiftChainItem");
    item->Get<GiftChainItem>()->UpdateInfo(gifts_[static_cast<std::size_t>(index / 2)], index / 2 - next_, _placement);
    return item;
  });
}

void GiftChainPanel::GoToNext() {
  constexpr float kSeconds = 0.2f;
  // Once all are taken next_ equals the size, so it stops at the last gift: of five, index 8.
  LoopListScrollView()->MoveTo(2 * std::min(next_, static_cast<int>(gifts_.size()) - 1), 0, kSeconds);
}

void GiftChainPanel::TellOrder() {
  constexpr float kOffset = 0.1f, kSeconds = 0.1f;
  if (!IsShowing()) return;
  // On weekends the gift before it is seen, too.
  LoopListScrollView()->MoveTo(std::max(2 * (IsWeekend() ? next_ - 1 : next_), 0), kOffset, kSeconds);
  TipManager::ShowTip(GetLocalization("GiftChainPanel_Tips"));
}

// Null while the list shows no cell for that gift, so callers have to check.
GiftChainItem* GiftChainPanel::Cell(int gift) const {
  engine::SceneObject* item = LoopListScrollView()->Shown(2 * gift);
  return item ? item->Get<GiftChainItem>() : nullptr;
}

engine::Task<> GiftChainPanel::Unlock() {
  constexpr float kOffset = 100, kSeconds = 0.2f;
  if (!IsShowing() || goesThere_) co_return;
  steps_.Complete();
  ReadGifts();
  // Nothing was taken yet, so there is no gift to stamp.
  if (next_ == 0) {
    Redraw();
    co_return;
  }
  using StrConstants::MaskPanelKeys;
  mask_.emplace(IsWeekend() ? MaskPanelKeys::GiftChain2Animation : MaskPanelKeys::DefaultMaskKey);
  // True while three gifts are left from next_ on, as many as Play moves. Of eight, that holds up
  // to next_ at 5.
  const bool movesUp = next_ + 2 < static_cast<int>(gifts_.size());
  if (movesUp) {
    // It may stand beyond its end meanwhile.
    ScrollRectScrollView()->SetEnabled(false);
    // The waits below let another event in, which must not start a second run.
    goesThere_ = true;
    co_await LoopListScrollView()->MoveTo(2 * (next_ - 1), kOffset, kSeconds);
    co_await engine::NextFrame();
    goesThere_ = false;
  }
  Play(movesUp);
}

void GiftChainPanel::Play(bool movesUp) {
  constexpr float kStep = 0.2f, kLarge = 1.3f;
  GiftChainItem *taken = Cell(next_ - 1), *next = Cell(next_);
  // The panel may have been hidden during the waits. EndUnlock still has to run, or the mask would
  // stay.
  if (!IsShowing() || !taken) return EndUnlock(false);
  steps_ = engine::Sequence::Make(this);
  taken->AppendTaken(steps_);
  if (movesUp) {
    LoopListScrollView()->SetEnabled(false);
    steps_.Append(engine::ScaleTo(&taken->Object(), 0, kStep));
    engine::Vec2 free = taken->Object().RectPosition();
    for (int i = 0; i < 3; ++i) {
      const GiftChainItem* cell = Cell(next_ + i);
      if (!cell) break;
      engine::SceneObject& item = cell->Object();
      // Each cell goes to the place the one before it leaves: from 0, 300 and 600, the second
      // moves to 0 and the third to 300. The third of those that move also pops up from nothing.
      steps_.Append(engine::MoveRectTo(&item, std::exchange(free, item.RectPosition()), kStep));
      if (i < 2) continue;
      item.SetLocalScale(0);
      steps_.Append(engine::ScaleTo(&item, kLarge, kStep)).Append(engine::ScaleTo(&item, 1, kStep));
    }
  } else {
    taken->AppendFade(steps_);
  }
  if (next) next->AppendUnlock(steps_);
  steps_.OnComplete([this, movesUp] { EndUnlock(movesUp); });
}

void GiftChainPanel::EndUnlock(bool movedUp) {
  constexpr float kOffset = 100;
  mask_.reset();
  ScrollRectScrollView()->SetEnabled(true);
  LoopListScrollView()->SetEnabled(true);
  // The cells were moved by hand, so the list has to jump to the next gift before Redraw fills
  // them again.
  if (movedUp) LoopListScrollView()->JumpTo(2 * next_, kOffset);
  Redraw();
}

void GiftChainPanel::OnTick() {
  if (!second_.Passed()) return;
  LabelTxtCutDown()->SetText(IsWeekend() ? GiftChainManager2::Instance().GetGiftChain2CutDownStr()
                                         : GiftChainManager::Instance().GetTimeLeft(showChainKey));
}

}  // namespace UIModule

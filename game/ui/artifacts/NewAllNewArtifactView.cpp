/*
 * Keeps the list of artifacts current and runs the summons offered with it. Events only mark the
 * list as old; the next tick refills it, in sorted order by the newer rules and as stored by the
 * older ones. A summon, free or for gems, goes as a callback to PlaySummonSequence, which brings
 * the circle to the front, makes the call shortly before the animation is over and then puts the
 * circle back. mask_ is held for as long as that runs, which also tells InitSummonView to leave
 * the circle alone.
 */
#include "game/ui/artifacts/NewAllNewArtifactView.h"

#include <algorithm>

#include "engine/assets/Skeletal.h"
#include "engine/base/Format.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/artifacts/ArtifactLoopItem.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, NewAllNewArtifactView);

namespace UIModule {

using DataModule::DataManager;
using GameModule::PropBase;
using GameModule::PropManager;

namespace {

constexpr const char *SummonActivateAnimation = "jihuo", *SummonIdleAnimation = "daiji";

// The record stays owned by newUserData and is null while that is, so it is asked for at each use
// instead of being kept.
DataModule::PlayerArtifactData* Record() {
  return DataManager::newUserData ? DataManager::newUserData->playerArtifactData.get() : nullptr;
}

}  // namespace

void NewAllNewArtifactView::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI, this,
                        &NewAllNewArtifactView::EventUpdateView);
  events.StartListening(Events::UpdateAllPropItemUI, this, &NewAllNewArtifactView::EventUpdateView);
  events.StartListening(Events::UpdateSummonProgressUI, this, &NewAllNewArtifactView::RefreshSummonProgress);
  events.StartListening(Events::ArtifactResourceReturn, this, &NewAllNewArtifactView::ShowHint);
}

engine::Task<> NewAllNewArtifactView::Show(PanelArgs args) {
  // The list is filled before the base class shows the view, so it doesn't open with old cells.
  // InitSummonView has to come after, because RefreshSummonProgress does nothing until the view is
  // showing.
  RefreshArtifactList(true);
  co_await NewAllNewArtifactViewComponents::Show(args);
  InitSummonView();
  ArtifactLook::TellNews();
}

void NewAllNewArtifactView::Hide() {
  EventManager::Instance().TriggerEvent(Events::SwitchCrystalUIActive, false);
  // A summon may still be running, with the circle in front and the mask held. Both are undone
  // here without waiting for it.
  MoveSummonAnimAfterBackground();
  mask_.reset();
  NewAllNewArtifactViewComponents::Hide();
}

void NewAllNewArtifactView::OnTick() {
  // A refill from here keeps the scroll position; only Show jumps back to the top.
  if (listIsOld_) RefreshArtifactList(false);
  ArtifactLook::ShowFreeSummon(ObjectFreeSummon());
}

void NewAllNewArtifactView::ShowHint() {
  if (IsShowing()) ArtifactLook::ShowRefund();
}

// --- The list

void NewAllNewArtifactView::SyncLegacyEquipState() {
  if (!Record()) return;
  auto& list = Record()->userPropDataList;
  std::string& equipped = Record()->userEquipPropID;
  const auto find = [&list](auto test) {
    const auto found = std::ranges::find_if(list, test);
    return found == list.end() ? nullptr : found->get();
  };
  // The choice falls through four steps: the equipped id if it is owned, then an owned artifact
  // flagged as equipped, then the first owned, then the first of all. If the id names a locked
  // artifact while another is owned and flagged, that other one becomes the equipped one.
  const DataModule::UserPropData* now =
      find([&](const auto& each) { return each && each->infoId == equipped && each->IsUnlock(); });
  if (!now) now = find([](const auto& each) { return each && each->isEquip && each->IsUnlock(); });
  if (!now) now = find([](const auto& each) { return each && each->IsUnlock(); });
  if (!now) now = find([](const auto& each) { return each != nullptr; });
  if (now) equipped = now->infoId;
  // The id and the flags store the same fact twice. The flags are derived from the id here, so at
  // most the artifact it names stays flagged.
  for (const auto& each : list) {
    if (each) each->isEquip = each->infoId == equipped;
  }
}

void NewAllNewArtifactView::RefreshArtifactList(bool resetScrollPosition) {
  listIsOld_ = false;
  if (PropBase::HasNewRules()) {
    _artifactDataList = ArtifactLook::InOrder(true);
  } else {
    // As they are stored.
    _artifactDataList.clear();
    // All entries but the null ones are copied, in their order, so OnGetItem can use each without
    // a check.
    if (Record()) std::ranges::remove_copy(Record()->userPropDataList, std::back_inserter(_artifactDataList), nullptr);
    // This must come before the list is filled, because OnGetItem compares each artifact with the
    // equipped id.
    SyncLegacyEquipState();
  }
  ArtifactLook::FillList(LoopListScrollView(), _artifactDataList.size(),
                         [this](int index) { return OnGetItem(index); });
  if (resetScrollPosition) LoopListScrollView()->JumpTo(0, ArtifactLook::kListTop);
}

engine::SceneObject* NewAllNewArtifactView::OnGetItem(int index) {
  const ArtifactLook::Artifact& artifact = _artifactDataList[static_cast<std::size_t>(index)];
  // Both templates carry an ArtifactLoopItem, so only the name depends on the rules. The id is
  // added to the item's own name further down.
  const std::string name = PropBase::HasNewRules() ? "ArtifactLoopItem" : "LegacyArtifactLoopItem";
  engine::SceneObject* item = LoopListScrollView()->New(name);
  item->Get<ArtifactLoopItem>()->InitItem(artifact, artifact->infoId == Record()->userEquipPropID, false);
  item->SetName(name + artifact->infoId);
  return item;
}

// --- Summons

void NewAllNewArtifactView::InitSummonView() {
  AdButtonExtendFreeSummon()->SetInfo("shop_lottery", [this] { SummonAdCallBack(); });
  const bool newRules = PropBase::HasNewRules();
  const auto price = [](bool isHundred) {
    return ToolModule::StringTool::ToRichTextSprite(std::to_string(PropManager::GemSummon(isHundred).price),
                                                    StrConstants::ResourcesId::Diamond);
  };
  LabelSummonConsume()->SetText(price(false));
  ObjectOneHundredSummon()->SetActive(newRules);
  LabelSummonConsume1()->SetText(price(true));
  RefreshSummonProgress();
  ArtifactLook::ShowFreeSummon(ObjectFreeSummon());
  // A held mask means that a summon is playing, and the idle animation would cut its gathering
  // short.
  if (!mask_) PlaySummonIdleAnimation();
}

void NewAllNewArtifactView::RefreshSummonProgress() {
  // The event can arrive while the view is closed. Nothing is lost then, as Show draws the
  // progress again through InitSummonView.
  if (!IsShowing()) return;
  const auto progress = PropManager::GetSummonProgress();
  LabelSummonLevel()->SetText(engine::Format("Lv.{0}", progress.level));
  ImageSummonProgress()->SetFill(progress.share);
  ObjectProgressText()->SetActive(!progress.isHighest);
  LabelProgressText()->SetText(progress.gained.ToString() + "/" + progress.needed.ToString());
}

void NewAllNewArtifactView::OnButtonExtendTenSummonClicked() {
  NewAllNewArtifactViewComponents::OnButtonExtendTenSummonClicked();
  TryGemSummon(false);
}

void NewAllNewArtifactView::OnButtonExtendOneHundredSummonClicked() {
  NewAllNewArtifactViewComponents::OnButtonExtendOneHundredSummonClicked();
  TryGemSummon(true);
}

void NewAllNewArtifactView::OnButtonExtendSummonIntroduceClicked() {
  NewAllNewArtifactViewComponents::OnButtonExtendSummonIntroduceClicked();
  UIManager::Instance().ShowPanel(PathInArt(PanelPaths::SummonOddDesPanel, PanelPaths::NewSummonOddDesPanel)).Forget();
}

void NewAllNewArtifactView::TryGemSummon(bool isHundredSummon) {
  // The choice is captured by value because the call may happen seconds later, inside the
  // coroutine.
  const auto summon = [isHundredSummon] { PropManager::Instance().SummonForGems(isHundredSummon); };
  const int price = PropManager::GemSummon(isHundredSummon).price;
  // Without the gems it only leads to where they are sold.
  if (!GameModule::UserResourcesManager::Instance().CanPay(StrConstants::ResourcesId::Diamond, price)) return summon();
  PlaySummonSequence(summon);
}

void NewAllNewArtifactView::SummonAdCallBack() {
  PlaySummonSequence([] { PropManager::Instance().SummonForFree(); });
}

void NewAllNewArtifactView::PlaySummonSequence(std::function<void()> onSummon) {
  Once([this, summon = std::move(onSummon)] { return PlaySummonSequenceAsync(summon); });
}

engine::Task<> NewAllNewArtifactView::PlaySummonSequenceAsync(std::function<void()> onSummon) {
  constexpr double kGathers = 2, kResultsBefore = 0.2;
  struct Rest {
    // The view can be gone before the coroutine ends, so it is held by a Ref and checked. The
    // destructor also serves the early return below.
    engine::Ref<NewAllNewArtifactView> view;
    ~Rest() {
      if (!view) return;
      view->mask_.reset();
      view->MoveSummonAnimAfterBackground();
    }
  } const rest{this};
  mask_.emplace(StrConstants::MaskPanelKeys::SummonMask);
  engine::Skeletal* circle = SkeletalSummonAnim();
  // Without skeleton data there is nothing to wait for, but the summon itself must still happen.
  if (!circle->Data()) {
    onSummon();
    co_return;
  }
  circle->Object().SetAsLastSibling();
  circle->Play(0, SummonActivateAnimation, false);
  // The sequence lasts at least 2 s. An animation of 1.5 s still calls at 1.8 s and rests at 2 s,
  // while one of 3 s calls at 2.8 s.
  const double whole = std::max<double>(kGathers, circle->Data()->Find(SummonActivateAnimation)->length);
  co_await engine::Seconds(whole - kResultsBefore);
  onSummon();
  co_await engine::Seconds(kResultsBefore);
  PlaySummonIdleAnimation();
}

void NewAllNewArtifactView::PlaySummonIdleAnimation() {
  SkeletalSummonAnim()->Play(0, SummonIdleAnimation, true);
}

void NewAllNewArtifactView::MoveSummonAnimAfterBackground() {
  engine::SceneObject* circle = ObjectSummonAnim();
  const int ground = ObjectArtifactSummonBackground()->SiblingIndex();
  // Moving the circle takes it out of the order first. With the circle at 1 and the ground at 4,
  // the ground slips to 3, so index 4 is the place right after it. With the circle at 6 the ground
  // stays at 4, and the place is 5.
  circle->SetSiblingIndex(circle->SiblingIndex() < ground ? ground : ground + 1);
}

}  // namespace UIModule

/*
 * Runs the screen on which artifacts are summoned, for gems or by the ad button's free draw.
 * Either draw is handed as a callback through PlaySummon to Summon, which calls it behind a white
 * flash and then waits for an event telling that the results are shown. Show resets the choice
 * between ten and a hundred; after that the toggle, the price label and the gem draw share it
 * through _isHundredSummon. However a summon ends, ClearFlash takes away the white image and the
 * mask together.
 */
#include "game/ui/artifacts/ArtifactsSummonPanel.h"

#include <algorithm>

#include "game/battle/artifacts/PropManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactsSummonPanel);

namespace UIModule {

using GameModule::PropManager;
using GameModule::UserResourcesManager;
using StrConstants::UIEvents;

namespace {

constexpr const char *kRests = "action1", *kGathers = "action2";

}  // namespace

void ArtifactsSummonPanel::OnCreated() {
  // The free draw counts as successful without a check, so Summon goes on to wait for its results.
  AdButtonExtendBtnAdSummon()->SetInfo("shop_lottery", [this] {
    PlaySummon([] {
      PropManager::Instance().SummonForFree();
      return true;
    });
  });
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::UpdateSummonProgressUI, this, &ArtifactsSummonPanel::UpdateArtifacts);
  // Either of two results panels may answer a draw, so both events feed the same flag. An event
  // that carries no bool leaves the flag as it was.
  for (const auto results : {UIEvents::OnPropLotteryPanelChangeActive, UIEvents::OnNewPropLotteryPanelChangeActive}) {
    events.StartListening(results, this, [this](const engine::EventArgument& shown) {
      if (const bool* is = shown.As<bool>()) resultsAreShown_ = *is;
    });
  }
}

engine::Task<> ArtifactsSummonPanel::Show(PanelArgs args) {
  co_await ArtifactsSummonPanelComponents::Show(args);
  // Asking for the hundredfold offer also tells whether there is one: isHundred comes back false
  // where the rules don't have it, and the switch is then hidden.
  const bool hundreds = PropManager::GemSummon(true).isHundred;
  _isHundredSummon = false;
  ObjectSwitchRow()->SetActive(hundreds);
  ToggleSwitchSummonCount()->SetOnSilently(false);
  UpdateArtifacts();
  RefreshGemSummonUI();
  ArtifactLook::ShowFreeSummon(ObjectBtnAdSummon());
  SkeletalMagicCircleSkeletonGraphic()->Play(0, kRests, true);
  UserResourcesManager::Instance().ShowUserResourcesPanel().Forget();
}

void ArtifactsSummonPanel::Hide() {
  ArtifactsSummonPanelComponents::Hide();
  // By the newer rules the page below needs the bar.
  if (!PropManager::GemSummon(true).isHundred) UserResourcesManager::Instance().HideUserResourcesPanel();
  // The panel can be closed in the middle of a summon. The white image and the mask go at once
  // then, without waiting for the coroutine to end.
  ClearFlash();
  // The artifacts' view marks its list as old on this event, so what was just summoned appears
  // there.
  EventManager::Instance().TriggerEvent(StrConstants::OtherUIEvents::RefreshNewArtifactViewUI);
}

void ArtifactsSummonPanel::OnTick() {
  ArtifactLook::ShowFreeSummon(ObjectBtnAdSummon());
}

void ArtifactsSummonPanel::UpdateArtifacts() {
  const auto progress = PropManager::GetSummonProgress();
  LabelTxtSummonLevel()->SetText(std::to_string(progress.level));
  ImageSummonProgress()->SetFill(progress.share);
  ObjectTxtSummonExp()->SetActive(!progress.isHighest);
  LabelTxtSummonExp()->SetText(progress.gained.ToString() + "/" + progress.needed.ToString());
}

void ArtifactsSummonPanel::RefreshGemSummonUI() {
  const auto offer = PropManager::GemSummon(_isHundredSummon);
  LabelTxtSummonTenGem()->SetTerm(offer.isHundred ? "ShopPanel_SummonOneHundred" : "ShopPanel_SummonTen");
  LabelTxtGemSummon()->SetText(std::to_string(offer.price));
}

void ArtifactsSummonPanel::OnToggleSwitchSummonCountValueChanged(bool isOn) {
  ArtifactsSummonPanelComponents::OnToggleSwitchSummonCountValueChanged(isOn);
  // The offer decides, not the toggle: if a hundred is asked for but not offered, isHundred is
  // false and the toggle goes back to off. It is set silently so that this correction doesn't
  // enter the handler again.
  _isHundredSummon = PropManager::GemSummon(isOn).isHundred;
  ToggleSwitchSummonCount()->SetOnSilently(_isHundredSummon);
  RefreshGemSummonUI();
}

void ArtifactsSummonPanel::OnButtonExtendBtnSummonDesClicked() {
  ArtifactsSummonPanelComponents::OnButtonExtendBtnSummonDesClicked();
  UIManager::Instance().ShowPanel(PanelPaths::SummonOddDesPanel).Forget();
}

void ArtifactsSummonPanel::OnButtonExtendBtnGemSummonClicked() {
  ArtifactsSummonPanelComponents::OnButtonExtendBtnGemSummonClicked();
  // The choice is copied before the animation starts, so a toggle flipped meanwhile changes
  // neither what is bought nor the price that was checked.
  const bool hundred = _isHundredSummon;
  const auto summon = [hundred] { return PropManager::Instance().SummonForGems(hundred); };
  const int price = PropManager::GemSummon(hundred).price;
  if (UserResourcesManager::Instance().CanPay(StrConstants::ResourcesId::Diamond, price)) return PlaySummon(summon);
  // It leads to where gems are sold.
  summon();
  if (IsShowing()) Hide();
}

// --- The circle

void ArtifactsSummonPanel::PlaySummon(std::function<bool()> draw) {
  // Summon takes the draw by value, so the coroutine keeps its own copy across the waits after
  // this function has returned.
  Once([this, call = std::move(draw)] { return Summon(call); });
}

engine::Task<> ArtifactsSummonPanel::Summon(std::function<bool()> draw) {
  constexpr double kEarlier = 0.2, kMost = 2;
  constexpr float kFlash = 0.25f;
  // Whatever happens, nobody is left before a white screen.
  struct Cleared {
    // The destructor runs on each way out of the coroutine, also after a failed draw. By then the
    // panel may be gone, hence the Ref and the check.
    engine::Ref<ArtifactsSummonPanel> panel;
    ~Cleared() {
      if (panel) panel->ClearFlash();
    }
  } const cleared{this};
  mask_.emplace(StrConstants::MaskPanelKeys::SummonMask);
  engine::Skeletal* circle = SkeletalMagicCircleSkeletonGraphic();
  circle->Play(0, kGathers, false);
  const double length = circle->Data() ? circle->Data()->Find(kGathers)->length : 0;
  // With an animation of 1.5 s the wait is 1.3 s, and the flash of 0.25 s is fully white at 1.55
  // s, just after the gathering ends. Missing skeleton data, or an animation shorter than 0.2 s,
  // gives a wait of 0 instead of a negative one.
  co_await engine::Seconds(std::max(length - kEarlier, 0.));
  engine::Image* flash = ImageSummonMask();
  // The alpha goes to 0 before the object is active; otherwise the full white left by the last
  // summon would show for a moment.
  flash->SetAlpha(0);
  flash->Object().SetActive(true);
  co_await engine::Tween::Value(
      0, 1, kFlash, [flash](float alpha) { flash->SetAlpha(alpha); }, flash);
  // This must be cleared before the draw, because the results may open within that call. Cleared
  // afterwards, the flag would lose their event and the white would stay for the full two seconds.
  resultsAreShown_ = false;
  if (!draw()) co_return;
  circle->Play(0, kRests, true);
  const double end = engine::Clock::GameTime() + kMost;
  // The time limit keeps the screen from staying white if no results panel ever reports itself.
  co_await engine::Until([this, end] { return resultsAreShown_ || engine::Clock::GameTime() >= end; });
  co_await engine::NextFrame();
}

void ArtifactsSummonPanel::ClearFlash() {
  // This can run twice for one summon, from Hide and again at the end of the coroutine, so each
  // step must bear repetition. Resetting an empty optional does nothing.
  ObjectSummonMask()->SetActive(false);
  mask_.reset();
}

}  // namespace UIModule

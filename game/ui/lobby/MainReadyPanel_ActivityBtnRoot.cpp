/*
 * Runs a small carousel: it gathers the active children of the content, lays them out in a row
 * around an index and, while there are two or more, slides on to the next. Show and the events all
 * lead to UpdateWeeklyClashActive, which sets the clash's entry before the row is gathered anew.
 * The index that ShowAt receives is whole at rest and fractional during a slide, while
 * _currentIndex already names the goal.
 */
#include "game/ui/lobby/MainReadyPanel_ActivityBtnRoot.h"

#include "engine/base/Clock.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/Cells.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/GiftBtn.h"

PANEL_CLASS(UIModule, MainReadyPanel_ActivityBtnRoot);

namespace UIModule {

using GameModule::SeasonManager;
using StrConstants::FeatureId;

bool MainReadyPanel_ActivityBtnRoot::IsClashOpen() {
  const SeasonManager& season = SeasonManager::Instance();
  return GameModule::FeatureUnlockManager::Instance().IsUnlock(FeatureId::Season, false) &&
         season.GetCurrentSeasonStatus() != DataModule::SeasonStatus::NoSeason && season.IsShowWeeklyClashEnterBtn();
}

std::string MainReadyPanel_ActivityBtnRoot::ClashTimeLeft() {
  constexpr int kStyle = 5;
  return ToolModule::TimeSpanExtend::GetFormattedRemainingTime(
      SeasonManager::Instance().GetCurrentWeeklyClashPhaseRemainingTime(), kStyle);
}

void MainReadyPanel_ActivityBtnRoot::OnCreated() {
  EventManager& events = EventManager::Instance();
  // The season feature's id doubles as the name of an event here, so a message under either name
  // brings the full refresh.
  for (const std::string_view changed :
       {std::string_view(Events::RefreshMainPanelWeeklyClashBtn), std::string_view(FeatureId::Season)}) {
    events.StartListening(changed, this, &MainReadyPanel_ActivityBtnRoot::UpdateWeeklyClashActive);
  }
  GameModule::GameManager& game = GameModule::GameManager::Instance();
  game.RegisterOnGameManagerInitComplete(this, &MainReadyPanel_ActivityBtnRoot::UpdateWeeklyClashActive);
  constexpr float kSecond = 1;
  // The repeated action renews only the text. A full refresh at this pace would set the carousel
  // back to its first entry before a turn could pass.
  game.updateController.RegisterOneAction(kSecond, this, &MainReadyPanel_ActivityBtnRoot::ShowTimeLeft);
}

engine::Task<> MainReadyPanel_ActivityBtnRoot::Show(PanelArgs args) {
  co_await MainReadyPanel_ActivityBtnRootComponents::Show(std::move(args));
  UpdateWeeklyClashActive();
}

void MainReadyPanel_ActivityBtnRoot::UpdateWeeklyClashActive() {
  // The active state has to be settled first, because both following steps read active states to
  // decide what to show.
  ObjectWeeklyClashBtn()->SetActive(IsClashOpen());
  ShowTimeLeft();
  RefreshActiveButtons();
}

void MainReadyPanel_ActivityBtnRoot::ShowTimeLeft() {
  if (ObjectWeeklyClashBtn()->ActiveSelf()) ObjectWeeklyClashBtn()->Get<GiftBtn>()->UpdateCutDown(ClashTimeLeft());
}

void MainReadyPanel_ActivityBtnRoot::OnButtonExtendImgBgClicked() {
  MainReadyPanel_ActivityBtnRootComponents::OnButtonExtendImgBgClicked();
  // With two or more entries a tap on the background does no more than the base's handling;
  // otherwise it opens the clash's panel.
  if (!TakesTurns()) OpenScreen(PanelPaths::WeeklyClashPanel);
}

// --- Turns

void MainReadyPanel_ActivityBtnRoot::RefreshActiveButtons() {
  // The slide ends before the list is emptied, since its callback would go on placing entries by
  // an index that belonged to the old list.
  slide_.Kill();
  _activeButtons.clear();
  for (engine::SceneObject* entry : ObjectContent()->Children()) {
    if (entry->ActiveSelf()) _activeButtons.push_back(entry);
  }
  // A refresh brings the row back to the first entry, which then stays for a full interval.
  _currentIndex = 0;
  _carouselTimer = 0;
  ObjectImgBg()->SetActive(!_activeButtons.empty());
  ObjectIndicatorRoot()->SetActive(TakesTurns());
  ShowAt(0);
}

void MainReadyPanel_ActivityBtnRoot::ShowAt(float index) {
  constexpr float kSpacing = 80, kCenterOffsetX = -10;
  if (!TakesTurns()) {
    // A lone entry sits at x = 0, without the centre offset that a row gets.
    for (engine::SceneObject* entry : _activeButtons) entry->SetRectPosition({0, entry->RectPosition().y});
    return;
  }
  // The first entry's width stands for all of them. With a width of 200 the step is 280, so at
  // index 0.5 entry 0 lies at -150 and entry 1 at 130.
  const float step = _activeButtons.front()->RectSize().x + kSpacing;
  const auto dots = UIFramework::ShowChildren(ObjectIndicatorRoot(), _activeButtons.size());
  for (std::size_t i = 0; i < _activeButtons.size(); ++i) {
    engine::SceneObject* entry = _activeButtons[i];
    entry->SetRectPosition({step * (static_cast<float>(i) - index) + kCenterOffsetX, entry->RectPosition().y});
    // The dot follows _currentIndex rather than the moving index, so it changes as the slide
    // starts, not when it arrives.
    dots[i]->Find("Now")->SetActive(i == _currentIndex);
  }
}

void MainReadyPanel_ActivityBtnRoot::OnTick() {
  constexpr float kInterval = 3;
  // The timer keeps its value during a pause. Paused after 2 seconds, the row turns 1 second after
  // it goes on.
  if (!TakesTurns() || paused_ || slide_.IsActive()) return;
  _carouselTimer += engine::Clock::DeltaTime();
  if (_carouselTimer >= kInterval) ManualSwitchNext();
}

void MainReadyPanel_ActivityBtnRoot::ManualSwitchNext() {
  // After the last entry comes the first: of three, (2 + 1) % 3 is 0. The slide then runs from 2
  // back to 0, past the middle entry.
  if (TakesTurns()) SwitchToButton(static_cast<int>((_currentIndex + 1) % _activeButtons.size()));
}

void MainReadyPanel_ActivityBtnRoot::SwitchToButton(int index) {
  // A request during a slide is dropped, not queued. The current index is accepted, and then the
  // slide merely restarts the timer.
  if (index < 0 || index >= std::ssize(_activeButtons) || slide_.IsActive()) return;
  SlideToButton(static_cast<std::size_t>(index));
}

std::vector<std::string> MainReadyPanel_ActivityBtnRoot::GetAllCarouselButtonNames() const {
  std::vector<std::string> names;
  for (const engine::SceneObject* entry : _activeButtons) names.push_back(entry->Name());
  return names;
}

void MainReadyPanel_ActivityBtnRoot::SlideToButton(std::size_t index) {
  constexpr float kSlide = 0.5f;
  // The start is read before _currentIndex is overwritten with the goal; afterwards both ends
  // would be the same.
  const auto from = static_cast<float>(_currentIndex);
  _carouselTimer = 0;
  _currentIndex = index;
  slide_ = engine::Tween::Value(
      from, static_cast<float>(_currentIndex), kSlide, [this](float index) { ShowAt(index); }, this);
  slide_.SetEase(engine::Ease::OutCubic);
}

}  // namespace UIModule

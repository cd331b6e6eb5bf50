/*
 * Opens and closes the developer tools: the cheat panel, the debug window and the log. OnStarted
 * registers listeners for the game's events, and GameStarted brings the tools up if OpenCheating
 * allows it. Until then OnTick can watch for a pattern of taps that sends ShowCheatPassword and
 * opens the settings. Log lines live in one store behind a lock, filled by the handler that
 * KeepLines puts in and read through LogLines and LastLine.
 */
#include "game/devtools/cheats/DeveloperTools.h"

#include <mutex>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/Desktop.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/config/GameConfigManager.h"
#include "game/devtools/debugger/DebugWindow.h"
#include "game/startup/SceneParts.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using UIFramework::UIManager;

namespace {

constexpr const char *kWindow = "Prefabs/UI/Panels/DebugWindow.prefab", *kLogLine = "Prefabs/UI/Panels/LogLine.prefab";
// kOpenDebug names the stored setting. kLogPage picks the window's page, and CloseDebug compares
// the title with it.
constexpr const char *kOpenDebug = "OpenDebug", *kLogPage = "Log";

const CoreModule::SceneParts::Entry tools("DeveloperTools",
                                          [] { engine::SceneObject::Create("DeveloperTools")->Add<DeveloperTools>(); });

// Lines come from all threads.
struct Lines {
  std::mutex lock;
  std::deque<std::string> last;
};
Lines& Kept() {
  // Made with new and not freed, so that threads still logging while the program ends find a live
  // lock.
  static Lines* const lines = new Lines;
  return *lines;
}

void KeepLines() {
  static bool kept = false;
  // A second round would store this very handler in before, and it would then call itself without
  // end.
  if (std::exchange(kept, true)) return;
  static engine::Log::Handler before;
  before = engine::Log::SetHandler([](engine::LogLevel level, std::string_view text, std::string_view context) {
    constexpr std::size_t kMost = 300;
    {
      // The lock ends with this block. Were it still held during before, a handler that asks for
      // LogLines would wait for itself.
      const std::lock_guard hold(Kept().lock);
      Kept().last.emplace_back(text);
      if (Kept().last.size() > kMost) Kept().last.pop_front();
    }
    before ? before(level, text, context) : engine::Log::Output(level, text, context);
  });
}

std::string AccessCode() {
  const auto* settings = GameConfigModule::GameConfigManager::GameGlobalConfig();
  // Without settings the code is empty, and OnTick then counts no taps.
  return settings ? settings->developerAccessCode : std::string();
}

// Nothing is opened where nothing is shown.
engine::Task<> ShowCheat(bool shows) {
  if (!UIManager::CanShow(PanelPaths::CheatPanel)) co_return;
  const auto panel = co_await UIManager::Instance().GetPanel(PanelPaths::CheatPanel);
  if (panel) panel->InvokeMethod("ShowCheat", {shows});
}

}  // namespace

void DeveloperTools::OnStarted() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::GameStarted, this, &DeveloperTools::GameStarted);
  events.StartListening(Events::GameEnd, this, &DeveloperTools::BattleEnds);
  for (const char* button : {"OnSettingsPanelBtnCheatClicked", "OnNewSettingsPanelBtnCheatClicked"}) {
    events.StartListening(button, this, [] { OpenCheat().Forget(); });
  }
  // The callback is static and can outlive this object, so it holds a Ref and tests it first.
  CheatManager::onOpened = [self = engine::Ref<DeveloperTools>(this)] {
    if (self) self->Open().Forget();
  };
}

engine::Task<> DeveloperTools::GameStarted() {
  CheatManager::Instance().OpenCheat(AccessCode(), {});
  if (!CheatManager::OpenCheating()) co_return;
  co_await Open();
  // Open has unfolded the list; this folds it again and leaves the floating button.
  co_await HidePanel();
}

engine::Task<> DeveloperTools::Open() {
  CheatManager::Instance().OpenBattleCheat();
  co_await OpenCheat();
  OpenDebug(true);
}

// --- Panels

engine::Task<> DeveloperTools::OpenCheat() {
  if (!CheatManager::OpenCheating() || !UIManager::CanShow(PanelPaths::CheatPanel)) co_return;
  co_await UIManager::Instance().ShowPanel(PanelPaths::CheatPanel);
  co_await ShowCheat(true);
}
engine::Task<> DeveloperTools::HidePanel() {
  co_await ShowCheat(false);
}

void DeveloperTools::ToggleWindow() {
  if (!CheatManager::OpenCheating()) return;
  if (UIManager::IsShowing(kWindow)) return UIManager::HideIfShowing(kWindow);
  if (UIManager::CanShow(kWindow)) UIManager::Instance().ShowPanel(kWindow).Forget();
}

void DeveloperTools::BattleEnds() {
  UIManager::HideIfShowing(PanelPaths::OutsiderCheatPanel);
}

// --- The log

void DeveloperTools::OpenDebug(bool isFolded) {
  KeepLines();
  ToolModule::DebugExtend::IsEnableDebugOnOther = true;
  // ShowDebuging reads this back, which gives the cheat panel's Log switch its state.
  engine::Settings::Shared().SetInt(kOpenDebug, 1);
  if (UIManager::CanShow(kLogLine)) UIManager::Instance().ShowPanel(kLogLine).Forget();
  if (!isFolded && UIManager::CanShow(kWindow)) UIManager::Instance().ShowPanel(kWindow, {kLogPage}).Forget();
}
void DeveloperTools::CloseDebug() {
  ToolModule::DebugExtend::IsEnableDebugOnOther = false;
  engine::Settings::Shared().SetInt(kOpenDebug, 0);
  UIManager::HideIfShowing(kLogLine);
  // The window closes if its title is that of the log page; on another page it stays. KeepLines
  // isn't undone, so lines go on being gathered.
  engine::Ref<UIFramework::UIPanel> window;
  if (!UIManager::IsShowing(kWindow) || !UIManager::Instance().IsPanelShowing(kWindow, &window)) return;
  const auto* pages = dynamic_cast<const UIModule::DebugWindow*>(window.Get());
  if (pages && pages->LabelTitle()->GetText() == kLogPage) window->Hide();
}
bool DeveloperTools::ShowDebuging() {
  return engine::Settings::Shared().GetInt(kOpenDebug) == 1;
}

// Returns a copy, so that the caller can go through the lines while other threads add more.
std::deque<std::string> DeveloperTools::LogLines() {
  const std::lock_guard hold(Kept().lock);
  return Kept().last;
}

std::string DeveloperTools::LastLine() {
  const std::lock_guard hold(Kept().lock);
  return Kept().last.empty() ? std::string() : Kept().last.back();
}

// Counts characters as TakeCharacter does, not bytes: it shortens rest, and what it took is the
// part to return. A line of 10 bytes with 6 left gives its first 4; a line with fewer characters
// comes back whole.
std::string DeveloperTools::Beginning(const std::string& line, std::size_t characters) {
  std::string_view rest = line;
  for (std::size_t i = 0; i < characters && !rest.empty(); ++i) engine::TakeCharacter(rest);
  return line.substr(0, line.size() - rest.size());
}

// --- The hidden way

int DeveloperTools::GetClickedCorner(engine::Vec2 position, engine::Vec2 screen) {
  // On a screen of 1000 by 800, (100, 700) gives 0, (100, 100) gives 2 and (900, 100) gives 3.
  // What remains is 1, the middle included.
  constexpr float kPart = 0.25f;
  const bool left = position.x <= screen.x * kPart, low = position.y <= screen.y * kPart;
  return low ? (left ? 2 : 3) : left ? 0 : 1;
}

void DeveloperTools::OnTick() {
  if (CheatManager::OpenCheating()) {
    if (engine::Input::KeyPressed(engine::Key::F1)) ToggleWindow();
  } else if (!AccessCode().empty()) {
    CountTaps();
  }
}

// Ten taps in area 0, then ten in 1 and ten in 2, send the event. left_ is the time until all
// progress is lost: 0.5 after a tap, 3 after a finished area, which leaves time to move on.
void DeveloperTools::CountTaps() {
  constexpr int kTaps = 10, kCorners = 3;
  constexpr float kNextTap = 0.5f, kNextCorner = 3;
  left_ -= engine::Clock::DeltaTime();
  if (left_ <= 0) corner_ = taps_ = 0;
  if (!engine::Input::PointerPressed()) return;
  // A press elsewhere neither counts nor resets; the time just runs on.
  if (GetClickedCorner(engine::Input::PointerPosition(), engine::Panels::ScreenPixels()) != corner_) return;
  const float scale = engine::Clock::TimeScale();
  // Times the scale, so that a faster game doesn't shorten the pause allowed: at speed 4 the limit
  // is 2.
  left_ = kNextTap * scale;
  if (++taps_ < kTaps) return;
  left_ = kNextCorner * scale;
  taps_ = 0;
  engine::Desktop::Shared().playHaptic(engine::Haptic::LightImpact);
  if (++corner_ < kCorners) return;
  corner_ = 0;
  // Settings that were never opened don't listen yet: they show the field from the second time on.
  EventManager::Instance().TriggerEvent(Events::ShowCheatPassword);
  const std::string settings = StrConstants::PathInArt(PanelPaths::SettingsPanel, PanelPaths::NewSettingsPanel);
  if (UIManager::CanShow(settings) && !UIManager::IsShowing(settings)) {
    UIManager::Instance().ShowPanel(settings).Forget();
  }
}

}  // namespace GameModule

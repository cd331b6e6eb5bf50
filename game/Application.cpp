/*
 * Starts the game, runs its frames and takes it down again. Start opens folders, content and
 * screen in this order; OpenScreen hangs the input, layout and draw phases into the main loop,
 * which Run drives through Frame. The draw phase tells the picture into list_ and compares it with
 * shown_, what the window shows at present, to draw no more than has changed; lost_ forces a full
 * picture. View is the other way through: it draws a named panel, scene or thing into a file.
 */
#include "game/Application.h"

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/audio/Mixer.h"
#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/platform/AppEvents.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Device.h"
#include "engine/platform/Program.h"
#include "engine/render/Graphics.h"
#include "engine/render/Quality.h"
#include "engine/render/StagePainter.h"
#include "engine/render/Window.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/text/Localisation.h"
#include "engine/text/Text.h"
#include "engine/tween/Tween.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "engine/ui/Viewer.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/core/abtest/Modes.h"
#include "game/core/tools/StartupLanguageHelper.h"
#include "game/devtools/Examples.h"
#include "game/devtools/SampleScenes.h"
#include "game/devtools/ThingViewer.h"
#include "game/devtools/WorldViewer.h"
#include "game/ui/framework/ArrivingCells.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/lobby/LoadingManager.h"

using namespace engine;

namespace {

// The length of a frame, in seconds, when time is counted instead of measured.
constexpr double kStep = 1.0 / 60;

}  // namespace

Application::Application(Options options) : options_(std::move(options)) {}

Result<std::unique_ptr<Application>> Application::Start(const Options& options) {
  std::unique_ptr<Application> application(new Application(options));
  // Before the steps below, so that whatever they roll is determined by the seed as well.
  if (options.seed) Dice::Shared().Seed(*options.seed);
  for (const std::string& mode : options.modes) {
    if (auto known = SDKModule::Modes::TurnOn(mode); !known) return engine::Failure{known.Error()};
  }
  // Log and settings need the folder, and panels need their sources. A failing step destroys the
  // half-opened application, so the destructor has to cope with steps that never ran.
  for (const auto step : {&Application::OpenFolders, &Application::OpenContent, &Application::OpenScreen}) {
    if (auto done = (application.get()->*step)(); !done) return Failure{done.Error()};
  }
  return application;
}

Result<> Application::OpenFolders() {
  const bool isOwn = options_.data.empty();
  // What a tool does must not reach a player's progress.
  const char* const name = options_.tool.empty() ? "brackenfall" : "brackenfall-tools";
  const std::string folder = isOwn ? Files::DefaultFolder(name) : options_.data;
  if (auto made = Files::SetFolder(folder, isOwn); !made)
    return Failure{"Nothing can be kept in " + made.Error() + "."};
  // A game that runs already goes on writing its log and settings, also while something is only viewed.
  const bool own = options_.view.empty() && options_.viewAll.empty() && Files::Claim();
  if (own) Log::OpenFile(Files::Path("brackenfall.log"));
  Log::Info("Brackenfall " + Program::Version() + ", " + Device::Facts().system);
  if (own) GameModule::BattleRecord::file = "battle.json";
  Settings::Shared().Open("settings.json");
  // After Open, so the settings of the player are still read.
  if (!own) Settings::Shared().KeepNothing();
  return {};
}

Result<> Application::OpenContent() {
  const std::string shipped = Program::ShippedFolder();
  if (auto opened = UiSources::Open(shipped); !opened) return opened;
  // Texts show assets by their ids: "<sprite name="20006">41".
  engine::Text::SetSprites([pictures = UiSources::Shared().sprite](std::string_view name) {
    // Replaces the finder that UiSources::Open has just set, so it must come later. "20006" is
    // first sought as it stands, then as "SpritesBundle/Dynamic/ResourceIcon/20006.png".
    const engine::Sprite own = pictures(name);
    return own ? own : pictures("SpritesBundle/Dynamic/ResourceIcon/" + std::string(name) + ".png");
  });
  LocalizationModule::StartupLanguageHelper::EnsureStartupLanguage();
  if (!options_.language.empty()) {
    Localisation& words = Localisation::Shared();
    // Comes after the startup language, which it overrides. An unknown code ends the start and
    // names those that there are.
    if (!words.SetCurrent(words.LanguageByCode(options_.language), false)) {
      std::vector<std::string> codes;
      for (const Localisation::Language& language : words.Languages()) codes.push_back(language.code);
      return Failure{"There is no language \"" + options_.language + "\", only " + Join(codes, ", ") + "."};
    }
  }
  return {};
}

Result<> Application::OpenScreen() {
  if (options_.headless || !options_.view.empty() || !options_.viewAll.empty()) {
    auto offscreen = Graphics::Offscreen(options_.width, options_.height);
    if (!offscreen) return Failure{"Nothing can be drawn here: " + offscreen.Error()};
    offscreen_ = std::move(*offscreen);
    Panels::SetScreen(options_.width, options_.height);
  } else {
    auto window = Window::Open("Brackenfall");
    if (!window) return Failure{"No window can be opened: " + window.Error()};
    window_ = std::move(*window);
    // A missing icon is no reason to stop.
    if (const auto icon = Picture::Load(Program::ShippedFolder() + "/art/window-0.png")) window_->SetIcon(*icon);
    UIFramework::cellsArrive = options_.picture.empty();
    // The game is the same without sound.
    Mixer::Main().OpenDevice();
    Panels::SetScreen(window_->Screen().Width(), window_->Screen().Height());
  }

  Device device = Device::Facts();
  // The renderer and its version are known just now that there is a screen; the log line in
  // OpenFolders has to do without them.
  const Graphics& graphics = window_ ? window_->Screen() : *offscreen_;
  device.graphics = graphics.Renderer();
  device.graphicsVersion = graphics.Version();
  Device::SetFacts(std::move(device));

  // The starting point for NoticeSleep; without it, sleep from before the start would count as an
  // absence.
  slept_ = Desktop::Shared().slept();
  MainLoop::Phases& phases = MainLoop::Hooks();
  phases.input = [this] {
    if (window_) {
      const Window::News news = window_->Listen();
      if (news.quit) Program::Quit();
      if (news.hidden || news.shown) SetHidden(news.hidden);
      // Added up, not replaced: what is lost while the window is hidden is still due when it can
      // be drawn again.
      lost_ |= news.uncovered || news.resized;
      if (news.resized) {
        Panels::SetScreen(window_->Screen().Width(), window_->Screen().Height());
        // Whatever goes by the screen's size in this frame finds the new one.
        Panels::Layout();
      }
    }
    // After the news of the window, because it depends on whether that is hidden.
    NoticeSleep();
    Input::BeginFrame();
    EventSystem::TakeInput();
  };
  phases.layout = [] { Panels::Layout(); };
  phases.draw = [this] {
    // Leaves before lost_ is cleared, so a hidden window keeps its claim to a full picture.
    if (!window_ || hidden_ || !(lost_ || Panels::NeedsDrawing() || StagePainter::AnyHasChanged())) return;
    TellPicture();
    const bool all = std::exchange(lost_, false);
    // Something was marked as changed but looks the same. drawnAt_ stays as it was, which lets Run
    // slow down.
    if (!all && list_.ShowsTheSameAs(shown_)) return;
    drawnAt_ = Clock::RealTime();
    const Graphics& screen = window_->Screen();
    // Also done for a full picture: the tiles are given just the new list, so they must have seen
    // this one to compare the next.
    const auto& changed = tiles_.Compare(list_, screen.Width(), screen.Height());
    Draw(all ? nullptr : &changed);
    // The list just drawn becomes the shown one; the old one is cleared and filled again by
    // TellPicture.
    std::swap(list_, shown_);
  };
  return {};
}

// A hidden window is a game that was left; one that only lies behind another is still being looked at.
void Application::SetHidden(bool hidden) {
  // Repeated news of the same state ends here, so each absence is told once.
  if (std::exchange(hidden_, hidden) == hidden) return;
  Mixer::Main().Pause(hidden);
  const double now = Desktop::Shared().upTime();
  if (hidden) {
    hiddenAt_ = now;
    return;
  }
  // paused(true) is sent by Frame when the rest begins, not on hiding. One who returns before that
  // gets no paused(false), but is still told how long it was.
  if (std::exchange(resting_, false)) AppEvents::Shared().paused(false);
  AppEvents::Shared().back(now - hiddenAt_);
}

// Like a game that was left, only that it is told when the player is back.
void Application::NoticeSleep() {
  // The total is stored at once, so a sleep is counted once, even if it is too short or the window
  // is hidden and nothing is told.
  const double slept = Desktop::Shared().slept(), seconds = slept - std::exchange(slept_, slept);
  if (seconds < 1 || hidden_) return;
  AppEvents& events = AppEvents::Shared();
  events.paused(true);
  events.paused(false);
  events.back(seconds);
}

// Nobody misses anything while the window is hidden. Only what still loads goes on.
bool Application::Rests() const {
  const auto* loading = LoadingModule::LoadingManager::Existing();
  // Without a loading manager it does not rest, nor before loading is completed and its screen is
  // gone.
  return hidden_ && loading && loading->IsLoadingCompleted && !loading->IsScreenShown();
}

Application::~Application() {
  // Told first, while scene, settings and files are still there for those who want to save.
  AppEvents::Shared().quitting();
  Mixer::Main().CloseDevice();
  // The hooks point to this object and must not outlive it.
  MainLoop::Hooks() = {};
  Tween::Clear();
  Scene::Clear();
  UiSources::Shared() = {};
  Input::Reset();
  // Written before the files are finished, as the settings are kept there.
  Settings::Shared().Flush();
  Files::Finish();
  GameModule::BattleRecord::file.clear();
}

void Application::TellPicture() {
  list_.Clear();
  list_.SetTransform({});
  // The stage goes first, so the panels lie on top of it.
  StagePainter::PaintAll(list_);
  Panels::Draw(list_);
}

// Without rectangles the whole screen is drawn; with them, the drawing is limited to these.
void Application::Draw(const std::vector<Rect>* changed) {
  Graphics& screen = window_ ? window_->Screen() : *offscreen_;
  screen.Begin(Colour::Rgb(0x3a2b52), changed);
  screen.Draw(list_);
  screen.End();
  if (window_) window_->Show();
}

void Application::Frame(double seconds) {
  if (Rests()) {
    // Only here: what the last frame gave has to be saved, too.
    if (!std::exchange(resting_, true)) AppEvents::Shared().paused(true);
    return MainLoop::RestingFrame();
  }
  if (IsStepped()) {
    MainLoop::SteppedFrame(seconds);
  } else {
    MainLoop::Frame(seconds);
  }
}

Result<> Application::Run() {
  using Time = std::chrono::steady_clock;
  auto last = Time::now();
  const auto over = [this] {
    return Program::EndAsked() || (options_.seconds && Clock::GameTime() >= *options_.seconds);
  };
  while (!over()) {
    if (options_.headless) {
      // Does not wait between frames: 60 of them are a second of the game, however fast they are
      // computed.
      Frame(kStep);
      continue;
    }
    // Where nothing moves, half of the frames will do.
    constexpr double kStill = 0.3;
    // At a frame rate of 60 a frame takes 1/60 s, 2/60 s once nothing was drawn for 0.3 s, and 0.1
    // s at rest.
    const double frames = Rests() ? 6 : Clock::RealTime() - drawnAt_ > kStill ? 2 : 1;
    const std::chrono::duration<double> pause(IsStepped() ? kStep : frames / std::max(Quality::Shared().frameRate, 1));
    // Counted from the start of the last frame, so the time spent on its work is part of the
    // pause.
    std::this_thread::sleep_until(last + std::chrono::duration_cast<Time::duration>(pause));
    const auto now = Time::now();
    // Real time passes on as measured, so a late frame moves the game further; a stepped one stays
    // at 1/60 s.
    Frame(IsStepped() ? kStep : std::chrono::duration<double>(now - last).count());
    last = now;
  }
  return options_.picture.empty() ? Result<>() : TakePicture().Save(options_.picture);
}

Picture Application::TakePicture() {
  Panels::Layout();
  TellPicture();
  Draw();
  // shown_ and the tiles know nothing of this picture, so the next frame must draw everything.
  lost_ = true;
  return (window_ ? window_->Screen() : *offscreen_).Read();
}

// Returns the text of the first failure. A name is tried as a sample scene, then as a world, then
// as a layout, and what is none of these goes to ViewThing.
std::string Application::View() {
  Pipwork::BadgeManager::Instance().Init().Forget();
  if (!options_.viewAll.empty()) {
    std::error_code error;
    // The error is not looked at here: without the folder, saving the first sheet fails and
    // reports it.
    std::filesystem::create_directories(options_.viewAll, error);
    for (const char* variant : {"new", "old"}) {
      using GameModule::ExampleGame;
      // Art is chosen before the example game begins, here as well as for a single layout below.
      ExampleGame::UseArt(std::string_view(variant) == "new");
      if (auto begun = ExampleGame::Begin(); !begun) return begun.Error();
      auto written = ViewAllPanels(options_.viewAll, variant, ExampleGame::All(), [this](const std::string& name) {
        return ExampleGame::View(name, options_.width / 2, options_.height / 2);
      });
      if (!written) return written.Error();
      // Clears away the game of one variant before the next begins.
      Scene::Clear();
    }
    return ViewAllThings(options_.viewAll).Error();
  }
  if (GameModule::SampleScenes::Has(options_.view)) {
    if (auto shown = GameModule::SampleScenes::Show(options_.view, options_.seconds); !shown) return shown.Error();
    return TakePicture().Save(options_.picture).Error();
  }
  // Just the part before the first comma names the world; Show gets the whole text.
  if (GameModule::WorldViewer::Shows(options_.view.substr(0, options_.view.find(',')))) {
    if (auto shown = GameModule::WorldViewer::Show(options_.view); !shown) return shown.Error();
    return TakePicture().Save(options_.picture).Error();
  }
  // "ShopPanel/Supplies" is one of its further faces.
  const std::size_t face = options_.view.find('/');
  // The layout is the part before the slash. A face counts only if there are examples for the full
  // name; otherwise ViewThing gets it.
  const bool isLayout = Layouts::Has(options_.view.substr(0, face)) &&
                        (face == std::string::npos || GameModule::Examples::Of(options_.view));
  if (isLayout) {
    GameModule::ExampleGame::UseArtOf(options_.view);
    if (auto begun = GameModule::ExampleGame::Begin(); !begun) return begun.Error();
  }
  auto picture = isLayout ? GameModule::ExampleGame::View(options_.view, options_.width, options_.height)
                          : ViewThing(options_.view);
  if (!picture) return picture.Error();
  return picture->Save(options_.picture).Error();
}

/*
 * Plays the whole game inside the test's process, without a window and against a game server of
 * its own. Time passes in Frames, which the waits and taps go through; the seconds it adds up
 * serve as the system's up time and as the server's clock. Play starts the server and the start
 * scene and waits until the loading panel closes, after which a test finds elements by the end of
 * their path, taps them and reads their text. Start and End frame each life of the application,
 * and Restart and Crash go through both while the data folder carries over.
 */
#include "tests/kit/GameRun.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cmath>
#include <ctime>
#include <filesystem>

#include "BuildPaths.h"
#include "engine/base/Clock.h"
#include "engine/base/DateTime.h"
#include "engine/base/FreshStart.h"
#include "engine/input/Input.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Program.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panels.h"
#include "game/Application.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalTutorialInfo.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/startup/StartScene.h"
#include "server/GameServer.h"

using namespace engine;

namespace {

// A frame is a sixtieth of a second to the game, however long it takes to compute.
constexpr double kStep = 1.0 / 60;

// Turns an event into a flag that Until can ask for between frames.
class EventWatch : public Tracked {
 public:
  void Heard() { heard = true; }
  bool heard = false;
};

// Matches whole names only: "Page/ClaimBtn" fits "Root/Page/ClaimBtn" but not
// "Root/NewPage/ClaimBtn". Equal lengths are settled first, as there is no character before the
// end to look at then.
bool EndsWith(const std::string& path, std::string_view end) {
  return path.ends_with(end) && (path.size() == end.size() || path[path.size() - end.size() - 1] == '/');
}

// Goes depth first, a parent before its children, and gives the first match. Below a hidden object
// nothing is searched.
SceneObject* FindShown(std::span<SceneObject* const> objects, std::string_view path) {
  for (SceneObject* object : objects) {
    if (!object->Alive() || !object->ActiveInTree()) continue;
    if (EndsWith(object->Path(), path)) return object;
    if (SceneObject* found = FindShown(object->Children(), path)) return found;
  }
  return nullptr;
}

}  // namespace

GameRun::GameRun(std::function<void(Options&)> setUp) {
  options_.headless = true;
  options_.seed = 1;
  if (setUp) setUp(options_);
  // A folder given by the test stays the test's own and isn't deleted afterwards. Otherwise
  // process id and counter keep runs apart, also those of tests that run side by side.
  if (options_.data.empty()) {
    static int count = 0;
    const auto name = "brackenfall-test-" + std::to_string(getpid()) + "-" + std::to_string(++count);
    options_.data = (std::filesystem::temp_directory_path() / name).string();
    ownFolder_ = true;
  }
  Program::SetShippedFolder(BF_BUILD_DIR "/assets");
  // Must be in place before Start, and must be put back by the destructor, as it holds on to this
  // object.
  upTime_ = std::exchange(Desktop::Shared().upTime, [this] { return passed_.load(); });
  Start();
}

GameRun::~GameRun() {
  // Comes first: the application may still ask for the up time, and the server has its database in
  // the folder.
  End();
  Desktop::Shared().upTime = upTime_;
  // With an error code, so that a folder that can't be removed doesn't throw out of the
  // destructor.
  std::error_code error;
  if (ownFolder_) std::filesystem::remove_all(options_.data, error);
}

void GameRun::Start() {
  // A second run in the same process has to begin without what the one before left in statics.
  FreshStart::ForgetAll();
  Clock::Reset();
  Program::ForgetEnd();
  auto started = Application::Start(options_);
  if (!started) {
    ADD_FAILURE() << started.Error();
    throw std::runtime_error(started.Error());
  }
  application_ = std::move(*started);
}

// The order matters: the connection is given up while the server still answers, then the
// application goes, and the server last. Without a server there was no connection to give up.
void GameRun::End() {
  if (server_) Zandor::Nakama::Managers::NakamaManager::NakamaServer().Dispose();
  application_.reset();
  Scene::SetBuilder({});
  server_.reset();
}

// Knows all that the game teaches.
static void Graduate() {
  // From an earlier week, so that what comes only to such players is there on every day of the week.
  DataModule::DataManager::newUserData->playerCoreData->firstEnterGameTime = engine::DateTime::UtcNow().AddDays(-8);
  DataModule::PlayerGuideData& guide = *DataModule::DataManager::newUserData->playerGuideData;
  guide.isFirstThroghGame = false;
  guide.isTrainingComplete = guide.oldPlayerFeatureGuideCoveredLegendaryTile = true;
  // Emptied first, so that no step is listed twice.
  guide.UserTutorialDataList.clear();
  for (const auto& step : DataModule::DataManager::GlobalInfo->globalTutorialInfos) {
    guide.UserTutorialDataList.emplace_back(step.id, true);
    // When the server answers quickly, the tutorials read the record in the same frame in which it comes.
    Wayfinch::TutorialManager::Instance().completeSteps.insert(step.id);
  }
}

void GameRun::Play() {
  // This is static and may still be true from an earlier run, in which case the wait below would
  // end at once.
  DataModule::DataManager::LoadDataCompleted = false;
  GameModule::PacksTipManager::opensPacks = opensPacks;
  Load();
  Until([] { return DataModule::DataManager::LoadDataCompleted; });
  // Just a record that is still at its beginning is changed; after a Restart the player goes on
  // with what was saved.
  if (!newcomer_ && DataModule::DataManager::newUserData->playerGuideData->isFirstThroghGame) Graduate();
  UntilEvent(StrConstants::Events::CloseLoadPanel);
}

void GameRun::PlayAsNewcomer() {
  // Stays set, so that Restart and Crash, which call Play, don't graduate the player either.
  newcomer_ = true;
  Play();
}

void GameRun::Load() {
  constexpr int kRivals = 40;
  // Taken once for the process; the server's date moves on from it with the frames played, not
  // with the real clock.
  static const std::time_t begun = std::time(nullptr);
  const auto time = [this] { return begun + static_cast<std::int64_t>(passed_); };
  // The database lies in the data folder, so the server finds its players again after a Restart.
  server_ = std::make_unique<server::GameServer>(Folder() + "/server.db", server::Settings{kRivals, time});
  // The game has to know the address and key before its first scene loads.
  Zandor::Nakama::Server::BackendHosts::Use(server_->SocketFile(), server_->ServerKey());
  Scene::SetBuilder(CoreModule::BuildStartScene);
  Scene::Load();
  Frames(1);
}

void GameRun::Restart() {
  // Asked before End, which lets the server go.
  const bool playing = server_ != nullptr;
  End();
  Start();
  if (playing) Play();
}

// Copies the folder as it is in mid-game, ends the run in the orderly way, and then puts the copy
// in its place. Whatever the ending still wrote is lost with the old folder, as it would be in a
// crash.
void GameRun::Crash() {
  namespace fs = std::filesystem;
  const fs::path folder = Folder(), kept = Folder() + "-kept";
  const bool playing = server_ != nullptr;
  if (playing) Zandor::Nakama::Managers::NakamaManager::Instance()->SavePendingData(true);
  for (const auto& entry : fs::recursive_directory_iterator(folder)) {
    // Other things, such as a socket, can't be copied as files.
    if (!entry.is_regular_file()) continue;
    const fs::path copy = kept / fs::relative(entry.path(), folder);
    fs::create_directories(copy.parent_path());
    fs::copy_file(entry.path(), copy);
  }
  End();
  fs::remove_all(folder);
  fs::rename(kept, folder);
  Start();
  if (playing) Play();
}

void GameRun::Frames(int count) {
  for (int i = 0; i < count; ++i) {
    application_->Frame(kStep);
    passed_ = passed_ + kStep;
  }
}

void GameRun::Seconds(double gameSeconds) {
  // Sixty steps of 1/60 may add up to a hair less than 1; without the slack, a second would then
  // take 61 frames.
  const double until = Clock::GameTime() + gameSeconds - 1e-6;
  while (Clock::GameTime() < until) Frames(1);
}

void GameRun::Hide(double seconds) {
  // The frame that hears of it is still played to its end.
  auto& input = MainLoop::Hooks().input;
  // The old hook is kept twice: the copy in the lambda is still called, the other is put back
  // after one frame.
  const auto listen = std::exchange(input, [&, listen = input] {
    listen();
    application_->SetHidden(true);
  });
  // Rounded, since 0.5 s may come out as 29.999 frames. Of the 30, one hears of the hiding and 29
  // follow it.
  const int frames = static_cast<int>(std::lround(seconds / kStep));
  Frames(1);
  input = listen;
  Frames(frames - 1);
  application_->SetHidden(false);
}

bool GameRun::Until(const std::function<bool()>& condition, double gameSeconds, std::string_view what) {
  const double until = Clock::RealTime() + gameSeconds;
  // Asked before the time is checked, so something that is already so costs no frame, and
  // something that comes in the last frame still counts.
  while (!condition()) {
    if (Clock::RealTime() >= until) {
      ADD_FAILURE() << what << " did not come within " << gameSeconds << " s";
      return false;
    }
    Frames(1);
  }
  return true;
}

bool GameRun::UntilEvent(std::string_view event, double gameSeconds) {
  EventWatch watch;
  // Hears only what is sent from now on; an event that has already passed is not noticed.
  EventModule::EventManager::Instance().StartListeningOnce(event, &watch, &EventWatch::Heard);
  return Until([&] { return watch.heard; }, gameSeconds, event);
}

SceneObject* GameRun::Element(std::string_view path) {
  SceneObject* found = FindShown(Scene::Roots(), path);
  if (!found) {
    ADD_FAILURE() << "nothing is shown at " << path;
    // Thrown as well as noted, since callers use the result without a check.
    throw std::runtime_error("no element");
  }
  return found;
}

bool GameRun::Shows(std::string_view path) {
  return FindShown(Scene::Roots(), path) != nullptr;
}

void GameRun::Tap(std::string_view path) {
  // Throws if nothing is shown there, as TryTap relies on the element being found.
  Element(path);
  if (const std::string failure = TryTap(path); !failure.empty()) ADD_FAILURE() << failure;
}

// Clears away rewards and previews, a round for each second, until nothing lies over the start
// button. False without a failure means that a tutorial has begun; running out of time is a
// failure.
bool GameRun::ReachLobby(double gameSeconds) {
  constexpr std::string_view kStart = "StartBtn";
  for (double waited = 0; waited < gameSeconds; ++waited) {
    for (const std::string_view button : {"Page/ClaimBtn", "RewardPanel/ConfirmBtn", "GetNewCardPanel/BG",
                                          "UpgradeRewardsPreviewPanel/Contents/Close"}) {
      // Both spellings are needed, as a path matches whole names only.
      for (const std::string& path : {"New" + std::string(button), std::string(button)}) {
        // The answer is dropped: a button that is still covered gets its next chance in a later
        // round.
        if (Shows(path)) TryTap(path);
      }
    }
    Seconds(1);
    if (Wayfinch::TutorialManager::Instance().tutorialing) return false;
    SceneObject* start = FindShown(Scene::Roots(), kStart);
    if (!start) continue;
    Panels::Layout();
    const auto hits = Panels::HitsAt(Panels::WorldToPixel(start->Position()));
    if (!hits.empty() && (hits.front().element == start || hits.front().element->IsBelow(*start))) return true;
  }
  ADD_FAILURE() << "something stays over the lobby";
  return false;
}

std::string GameRun::TryTap(std::string_view path) {
  SceneObject* element = FindShown(Scene::Roots(), path);
  // Brings the positions up to date before they are measured and hit.
  Panels::Layout();
  const Vec2 pixel =
      Panels::WorldToPixel(element->ToWorld({element->LocalRect().Centre().x, element->LocalRect().Centre().y, 0}));
  const auto hits = Panels::HitsAt(pixel);
  const SceneObject* top = hits.empty() ? nullptr : hits.front().element;
  // A hit on something inside the element counts too, such as the label of a button.
  if (!top || (top != element && !top->IsBelow(*element))) {
    return std::string(path) + " can't be tapped: " + (top ? top->Path() + " covers it" : "it is out of reach");
  }
  TapAt(pixel.x, pixel.y);
  return {};
}

void GameRun::TapAt(float x, float y) {
  Input::Press(Input::kMouse, {x, y});
  // The game sees the finger down for two frames before it is lifted, and has two more to react.
  Frames(2);
  Input::Release(Input::kMouse, {x, y});
  Frames(2);
}

std::string GameRun::Text(std::string_view path) {
  const auto* label = Element(path)->GetBelow<Label>();
  if (!label) ADD_FAILURE() << "there is no text at " << path;
  // Unlike a missing element, a missing label fails the test but lets it go on with an empty text.
  return label ? label->GetText() : std::string();
}

Picture GameRun::TakePicture() {
  return application_->TakePicture();
}

void GameRun::SavePicture(const std::string& file) {
  if (const auto saved = TakePicture().Save(file); !saved) ADD_FAILURE() << saved.Error();
}

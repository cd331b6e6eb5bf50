#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/render/Picture.h"
#include "game/Options.h"

class Application;

namespace engine {
class SceneObject;
}
namespace server {
class GameServer;
}

// The real program in this process, without a window: stepped time, a fixed seed, a player's folder of its own.
// Whatever goes wrong fails the running test and says where.
class GameRun {
 public:
  // `setUp` may change the options; the folder is new unless it names one.
  explicit GameRun(std::function<void(Options&)> setUp = {});
  ~GameRun();
  GameRun(const GameRun&) = delete;
  GameRun& operator=(const GameRun&) = delete;

  // The player's folder, which lasts as long as this object unless it was named.
  const std::string& Folder() const { return options_.data; }
  // The game itself, with a game server of its own: from the start scene until the loading screen has gone. The player
  // knows the game, unless he is a newcomer: then he is led through his first battles.
  void Play();
  // Set before: packs open by themselves, as they do for players.
  bool opensPacks = false;
  void PlayAsNewcomer();
  // Ends the program as when the player leaves, and starts it again with the same folder, playing if it was. Nothing of
  // the run before is left but what was saved; see engine::FreshStart.
  void Restart();
  // The same, but the program is killed: what is not on its way to the disk is lost.
  void Crash();

  void Frames(int count);
  void Seconds(double gameSeconds);
  // False, and a failed test, when it does not come within so many seconds of the game.
  bool Until(const std::function<bool()>& condition, double gameSeconds = 60, std::string_view what = "the condition");
  // The player minimises the window, and is back after so many seconds of his own time.
  void Hide(double seconds);
  // Until this event of the game is raised, from now on.
  bool UntilEvent(std::string_view event, double gameSeconds = 60);

  // Back from a battle: takes and closes all that opens by itself, until the button for the next one can be tapped.
  // False when a lesson begins instead.
  bool ReachLobby(double gameSeconds = 40);

  // An element by its path or the end of it, "ShopPanel/BuyBtn"; it must be shown.
  engine::SceneObject* Element(std::string_view path);
  bool Shows(std::string_view path);
  // As a finger would: fails when the element is hidden, covered or outside of the screen.
  void Tap(std::string_view path);
  void TapAt(float x, float y);
  std::string Text(std::string_view path);

  engine::Picture TakePicture();
  // For looking at it.
  void SavePicture(const std::string& file);

 private:
  // A failure that says what is in the way; empty when it was tapped.
  std::string TryTap(std::string_view path);
  void Start();
  void End();
  void Load();

  Options options_;
  bool ownFolder_ = false, newcomer_ = false;
  // Seconds of the player's own time, by which the computer's clock and the server go. The server asks on threads of
  // its own.
  std::atomic<double> passed_ = 0;
  std::function<double()> upTime_;
  std::unique_ptr<Application> application_;
  std::unique_ptr<server::GameServer> server_;
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/render/DrawList.h"
#include "engine/render/Picture.h"
#include "engine/render/ShownTiles.h"
#include "game/Options.h"

namespace engine {
class Graphics;
class Window;
}  // namespace engine

// The running program around the game: folders, log, settings, languages, pictures, window and frames. One at a time;
// tests run the same one without a window.
class Application {
 public:
  static engine::Result<std::unique_ptr<Application>> Start(const Options& options);
  // Ends the scene; nothing of the game is left afterwards.
  ~Application();
  Application(const Application&) = delete;
  Application& operator=(const Application&) = delete;

  // Until the player leaves or the time given in the options is over. Fails when the last picture can't be saved.
  engine::Result<> Run();
  // One frame, this many real seconds after the last.
  void Frame(double seconds);
  // What the window tells: while it is hidden, the game stands still.
  void SetHidden(bool hidden);
  // What the screen shows now.
  engine::Picture TakePicture();

  // Draws what --view and --view-all ask for; an error text, or empty.
  std::string View();

 private:
  explicit Application(Options options);
  engine::Result<> OpenFolders();
  engine::Result<> OpenContent();
  engine::Result<> OpenScreen();
  void NoticeSleep();
  bool Rests() const;
  void TellPicture();
  // When only a part of the last frame has changed, that is enough.
  void Draw(const std::vector<engine::Rect>* changed = nullptr);
  // Each frame takes the same time, so that a seed plays the same game with a window and without one.
  bool IsStepped() const { return options_.headless || options_.seed; }

  Options options_;
  std::unique_ptr<engine::Window> window_;
  std::unique_ptr<engine::Graphics> offscreen_;
  engine::DrawList list_, shown_;
  engine::ShownTiles tiles_;
  bool hidden_ = false, resting_ = false;
  // When the window was hidden, by the computer's clock.
  double hiddenAt_ = 0;
  // Seconds that the computer had slept when it was last asked.
  double slept_ = 0;
  // The window has lost what it showed.
  bool lost_ = false;
  double drawnAt_ = 0;
};

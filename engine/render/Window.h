#pragma once

#include <memory>
#include <string>

#include "engine/base/Result.h"
#include "engine/render/Graphics.h"

namespace engine {

// The program's window: feeds Input and shows what its Graphics has drawn. One at a time; main thread only.
class Window {
 public:
  // The largest upright one that fits on the desktop.
  static Result<std::unique_ptr<Window>> Open(const std::string& title);
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  Graphics& Screen() { return *graphics_; }
  // By which the desktop shows it among others.
  void SetIcon(const Picture& icon);

  // What happened to the window since the last call. The size of Screen() has followed already, and so it does when
  // Quality's scale changes: all places, also those of Input, are pixels that are drawn.
  struct News {
    bool quit = false, focused = false, unfocused = false, hidden = false, shown = false, resized = false;
    // What it showed is lost.
    bool uncovered = false;
  };
  // Also hands all input over; call it right before Input::BeginFrame.
  News Listen();

  // Puts the finished frame on the screen; waits for the display where it can.
  void Show();

 private:
  struct Platform;
  Window();
  void Fit();
  void FindOutWhatIsKept();
  void FollowTyping();

  std::unique_ptr<Platform> platform_;
  std::unique_ptr<Graphics> graphics_;
};

}  // namespace engine

/*
 * Opens an SDL window with an OpenGL ES context, fits the size of the drawn picture to it, and
 * turns SDL's events into calls to Input and a News for the caller. Open starts the library, makes
 * window, context and Graphics, and last calls Fit, which sets the picture's size that Pixels and
 * FollowTyping convert with. Listen first follows changed quality settings and typing, then
 * empties the event queue. Show brings the drawn picture onto the screen.
 */
#include "engine/render/Window.h"

#include <SDL.h>

#include "engine/input/Input.h"
#include "engine/render/Quality.h"

namespace engine {

namespace {

Key KeyOf(SDL_Scancode code) {
  const auto within = [code](SDL_Scancode first, SDL_Scancode last) { return code >= first && code <= last; };
  // Counts on Key listing letters, digits 1 to 9 and F1 to F12 in SDL's order: C is two after A in
  // both. In SDL 0 follows 9, so it has its own case.
  const auto from = [code](Key key, SDL_Scancode first) { return Key(int(key) + code - first); };
  if (within(SDL_SCANCODE_A, SDL_SCANCODE_Z)) return from(Key::A, SDL_SCANCODE_A);
  if (within(SDL_SCANCODE_1, SDL_SCANCODE_9)) return from(Key::Digit1, SDL_SCANCODE_1);
  if (within(SDL_SCANCODE_F1, SDL_SCANCODE_F12)) return from(Key::F1, SDL_SCANCODE_F1);
  switch (code) {
    case SDL_SCANCODE_0:
      return Key::Digit0;
    // The key that leads back on a phone.
    case SDL_SCANCODE_AC_BACK:
    case SDL_SCANCODE_ESCAPE:
      return Key::Escape;
    case SDL_SCANCODE_KP_ENTER:
    case SDL_SCANCODE_RETURN:
      return Key::Return;
    case SDL_SCANCODE_TAB:
      return Key::Tab;
    case SDL_SCANCODE_SPACE:
      return Key::Space;
    case SDL_SCANCODE_BACKSPACE:
      return Key::Backspace;
    case SDL_SCANCODE_DELETE:
      return Key::Delete;
    case SDL_SCANCODE_LEFT:
      return Key::Left;
    case SDL_SCANCODE_RIGHT:
      return Key::Right;
    case SDL_SCANCODE_UP:
      return Key::Up;
    case SDL_SCANCODE_DOWN:
      return Key::Down;
    case SDL_SCANCODE_HOME:
      return Key::Home;
    case SDL_SCANCODE_END:
      return Key::End;
    case SDL_SCANCODE_PAGEUP:
      return Key::PageUp;
    case SDL_SCANCODE_PAGEDOWN:
      return Key::PageDown;
    case SDL_SCANCODE_LSHIFT:
    case SDL_SCANCODE_RSHIFT:
      return Key::Shift;
    case SDL_SCANCODE_LCTRL:
    case SDL_SCANCODE_RCTRL:
      return Key::Control;
    case SDL_SCANCODE_LALT:
    case SDL_SCANCODE_RALT:
      return Key::Alt;
    default:
      return Key::None;
  }
}

}  // namespace

struct Window::Platform {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  bool typing = false;
  float scale = 1;
  int samples = 1;
  // The picture that is drawn, in pixels.
  int across = 1, up = 1;

  ~Platform() {
    // The context goes before the window it was made for, and the library last. A Platform is made
    // only once the library has started, so start and quit stay paired.
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  // From the desktop's units, y downwards, to pixels, y upwards.
  Vec2 Pixels(float x, float y) const {
    // A window of 540 by 1110 units with a picture of 1080 by 2220 pixels turns (270, 0) into
    // (540, 2220). Sizes of at least 1 keep the division from zero.
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    return {x * float(across) / float(std::max(1, width)), float(up) - y * float(up) / float(std::max(1, height))};
  }
};

Window::Window() = default;

Result<std::unique_ptr<Window>> Window::Open(const std::string& title) {
  const auto fail = [] { return Failure{SDL_GetError()}; };
  // Each early return below lets `made` go, and with it the window, context and library as far as
  // they exist.
  std::unique_ptr<Window> made(new Window);
  // Touches are told as touches, not as a mouse too.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // The click that brings the window to the front is meant for the game, too.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  // Signals are the program's own matter.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  // Without a desktop the library would draw into nowhere.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return Failure{"there is no display."};
  made->platform_ = std::make_unique<Platform>();
  auto& p = *made->platform_;

  // SDL reads these when it makes the window and the context, so they must be set before.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  // The software driver is quick only without them.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);

  SDL_Rect room{0, 0, 540, 1110};
  SDL_GetDisplayUsableBounds(0, &room);
  // Some room for the window's own frame.
  int height = std::min(2220, room.h * 92 / 100), width = height * 1080 / 2220;
  // A usable height of 1040 gives a window 956 high and 465 wide, in the proportion of 1080 to
  // 2220. Where that is too wide, the width decides instead.
  if (width > room.w) {
    width = room.w;
    height = width * 2220 / 1080;
  }
  p.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!p.window) return fail();
  SDL_SetWindowMinimumSize(p.window, 300, 400);
  p.context = SDL_GL_CreateContext(p.window);
  if (!p.context) return fail();
  // Late frames are shown at once where the driver knows how.
  if (SDL_GL_SetSwapInterval(-1)) SDL_GL_SetSwapInterval(1);
  // Agrees with p.typing, which starts as false; FollowTyping switches on changes only.
  SDL_StopTextInput();

  SDL_GL_GetDrawableSize(p.window, &width, &height);
  auto graphics = Graphics::ForCurrentContext(width, height);
  if (!graphics) return Failure{graphics.Error()};
  made->graphics_ = *std::move(graphics);
  // Both calls need graphics_. Fit must have run before a position is converted, as the picture
  // counts as 1 by 1 until then.
  made->FindOutWhatIsKept();
  made->Fit();
  return made;
}

Window::~Window() {
  // Graphics works in the context that Platform destroys, so it must go first.
  graphics_.reset();
}

void Window::SetIcon(const Picture& icon) {
  // SDL wants pixels it may write to, and the surface only points at them, so the copy must
  // outlive it. Setting the icon copies the surface, which can then be freed.
  Picture pixels = icon;
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.pixels.data(), pixels.width, pixels.height, 32,
                                                            pixels.width * 4, SDL_PIXELFORMAT_ABGR8888);
  if (!surface) return;
  SDL_SetWindowIcon(platform_->window, surface);
  SDL_FreeSurface(surface);
}

void Window::FollowTyping() {
  auto& p = *platform_;
  if (Input::Typing() != p.typing) {
    p.typing = Input::Typing();
    p.typing ? SDL_StartTextInput() : SDL_StopTextInput();
  }
  if (!p.typing) return;
  const Rect field = Input::TypingField();
  int width = 1;
  SDL_GetWindowSize(p.window, &width, nullptr);
  // Leads back from the picture's pixels to the window's units, with y from the top: at scale 0.5
  // and a picture 2220 high, a field at y 200 with height 100 starts at (2220 - 300) * 0.5 = 960.
  const float scale = float(width) / float(p.across);
  const SDL_Rect place{int(field.x * scale), int((float(p.up) - field.y - field.height) * scale),
                       int(field.width * scale), int(field.height * scale)};
  SDL_SetTextInputRect(&place);
}

Window::News Window::Listen() {
  News news;
  auto& p = *platform_;
  // Fit notes both settings, so a change is acted upon once and not in each call.
  if (p.scale != Quality::Shared().renderScale || p.samples != Quality::Shared().multisampling) {
    Fit();
    news.resized = true;
  }
  FollowTyping();

  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT:
        news.quit = true;
        break;
      case SDL_WINDOWEVENT:
        switch (event.window.event) {
          case SDL_WINDOWEVENT_SIZE_CHANGED: {
            // Done at once, so that positions from later events in the queue are converted with
            // the new size.
            Fit();
            news.resized = true;
            break;
          }
          case SDL_WINDOWEVENT_EXPOSED:
            news.uncovered = true;
            break;
          case SDL_WINDOWEVENT_FOCUS_GAINED:
            news.focused = true;
            break;
          case SDL_WINDOWEVENT_FOCUS_LOST:
            news.unfocused = true;
            // A release may go unheard while another window has the focus, so nothing can be left
            // waiting for one.
            Input::Cancel();
            break;
          case SDL_WINDOWEVENT_MINIMIZED:
          case SDL_WINDOWEVENT_HIDDEN:
            news.hidden = true;
            break;
          case SDL_WINDOWEVENT_RESTORED:
          case SDL_WINDOWEVENT_SHOWN:
            news.shown = true;
            break;
          default:
            break;
        }
        break;
      case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) {
          // Keeps motion and the release coming when the pointer leaves the window during a drag.
          SDL_CaptureMouse(SDL_TRUE);
          Input::Press(Input::kMouse, p.Pixels(float(event.button.x), float(event.button.y)));
        }
        if (event.button.button == SDL_BUTTON_RIGHT) Input::HoldSecond(true);
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) {
          SDL_CaptureMouse(SDL_FALSE);
          Input::Release(Input::kMouse, p.Pixels(float(event.button.x), float(event.button.y)));
        }
        if (event.button.button == SDL_BUTTON_RIGHT) Input::HoldSecond(false);
        break;
      case SDL_MOUSEMOTION:
        Input::Move(Input::kMouse, p.Pixels(float(event.motion.x), float(event.motion.y)));
        break;
      case SDL_MOUSEWHEEL:
        Input::Turn({event.wheel.preciseX, event.wheel.preciseY});
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERMOTION:
      case SDL_FINGERUP: {
        int width = 1, height = 1;
        SDL_GetWindowSize(p.window, &width, &height);
        // SDL tells touches from 0 to 1 across the window, while Pixels takes the window's units.
        const Vec2 at = p.Pixels(event.tfinger.x * float(width), event.tfinger.y * float(height));
        // The mouse is finger 0.
        const int finger = 1 + int(event.tfinger.fingerId % 900);
        // The remainder keeps fingers between 1 and 900 however large the ids grow: id 1803
        // becomes 4.
        if (event.type == SDL_FINGERDOWN) Input::Press(finger, at);
        if (event.type == SDL_FINGERMOTION) Input::Move(finger, at);
        if (event.type == SDL_FINGERUP) Input::Release(finger, at);
        break;
      }
      case SDL_KEYDOWN:
        Input::KeyDown(KeyOf(event.key.keysym.scancode), event.key.repeat);
        break;
      case SDL_KEYUP:
        Input::KeyUp(KeyOf(event.key.keysym.scancode));
        break;
      case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        break;
      case SDL_TEXTEDITING:
        Input::Compose(event.edit.text);
        break;
      default:
        break;
    }
  }
  return news;
}

// Software drivers copy their one picture onto the screen, so that the next frame may be drawn over it.
void Window::FindOutWhatIsKept() {
  if (!graphics_->Software()) return;
  constexpr float kLast = 3;
  // Desktops often change a window's size as soon as they show it, and then nothing is kept for once.
  constexpr int kTries = 3;
  bool kept = false;
  for (int tries = 0; tries < kTries && !kept; ++tries) {
    // Each shade differs from the one before, so a second buffer with an older picture gives
    // itself away when the corner is read after Show. One attempt with all three shades unchanged
    // is enough.
    kept = true;
    for (float shade = 1; shade <= kLast; ++shade) {
      graphics_->Begin({shade / 16, 0, shade / 16});
      graphics_->End();
      const std::uint32_t shown = graphics_->ReadCorner();
      Show();
      kept &= graphics_->ReadCorner() == shown;
    }
  }
  graphics_->SetKeepsFrames(kept);
}

void Window::Fit() {
  // A small window costs little, and with fewer pixels than this its letters would be hard to read.
  constexpr float kLeastHeight = 1110;
  platform_->scale = Quality::Shared().renderScale;
  platform_->samples = Quality::Shared().multisampling;
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(platform_->window, &width, &height);
  // The least is half size for 2220 pixels of height and full size for 1110 or fewer, whatever the
  // settings ask.
  const float least = std::min(1.f, kLeastHeight / static_cast<float>(std::max(height, 1))),
              wanted =
                  platform_->scale * Quality::Shared().Limit(static_cast<float>(width), static_cast<float>(height));
  // Software drivers get one sample, yet platform_ keeps the setting itself, or Listen would see a
  // change each time.
  graphics_->Resize(width, height, std::max(wanted, least), graphics_->Software() ? 1 : platform_->samples);
  platform_->across = graphics_->Width();
  platform_->up = graphics_->Height();
}

void Window::Show() {
  SDL_GL_SwapWindow(platform_->window);
}

}  // namespace engine

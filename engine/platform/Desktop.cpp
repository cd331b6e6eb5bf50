#include "engine/platform/Desktop.h"

#include <SDL.h>

#include <ctime>

#include "engine/base/Text.h"

namespace engine {

namespace {

bool HasWindows() {
  return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

std::string& OwnClipboard() {
  static std::string text;
  return text;
}

std::string Clipboard() {
  if (!HasWindows()) return OwnClipboard();
  char* text = SDL_GetClipboardText();
  std::string result(text ? text : "");
  SDL_free(text);
  return result;
}

void SetClipboard(const std::string& text) {
  OwnClipboard() = text;
  if (HasWindows()) SDL_SetClipboardText(text.c_str());
}

bool OpenUrl(const std::string& url) {
  const std::string start = Lower(url.substr(0, 8));
  const bool known = start.starts_with("https://") || start.starts_with("http://") || start.starts_with("mailto:");
  return known && SDL_OpenURL(url.c_str()) == 0;
}

void Alert(const std::string& title, const std::string& text) {
  if (HasWindows()) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

double Read(clockid_t clock) {
  timespec time{};
  ::clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double UpTime() {
  return Read(CLOCK_BOOTTIME);
}

double Slept() {
  return UpTime() - Read(CLOCK_MONOTONIC);
}

}  // namespace

Desktop& Desktop::Shared() {
  static Desktop desktop{Clipboard, SetClipboard, OpenUrl, [](Haptic) {}, [] { return Reachability::Local; },
                         Alert,     UpTime,       Slept};
  return desktop;
}

}  // namespace engine

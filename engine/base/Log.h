#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error, Exception };

// The program's log: standard error and, once a file is named, that file too. Safe to call from every thread.
class Log {
 public:
  // The context names what the line is about (a scene object, a file); it may be empty.
  static void Info(std::string_view text, std::string_view context = {}) { Write(LogLevel::Info, text, context); }
  static void Warning(std::string_view text, std::string_view context = {}) { Write(LogLevel::Warning, text, context); }
  static void Error(std::string_view text, std::string_view context = {}) { Write(LogLevel::Error, text, context); }
  static void Exception(std::string_view text, std::string_view context = {}) {
    Write(LogLevel::Exception, text, context);
  }
  // The message of the exception being handled; call it inside a catch block.
  static std::string CurrentException();

  static void Write(LogLevel level, std::string_view text, std::string_view context);

  // Takes the place of the built-in output and returns what was there. Give an empty handler to get the built-in one
  // back; a handler may pass lines on with Output.
  using Handler = std::function<void(LogLevel, std::string_view text, std::string_view context)>;
  static Handler SetHandler(Handler handler);
  static void Output(LogLevel level, std::string_view text, std::string_view context);

  // Also write to this file, from its start. False when it cannot be opened; the log then goes on without it.
  static bool OpenFile(const std::string& path);
};

}  // namespace engine

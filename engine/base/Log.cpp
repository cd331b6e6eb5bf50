/*
 * Sends log lines to a replaceable handler or, without one, to standard error and an optional
 * file. Write chooses the way and Output does the writing. The handler and the file sit in one
 * shared state under one mutex, which is not held while a handler runs.
 */
#include "engine/base/Log.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <exception>
#include <memory>
#include <mutex>

namespace engine {
namespace {

struct State {
  std::mutex mutex;
  std::shared_ptr<const Log::Handler> handler;
  std::FILE* file = nullptr;
};

// Never destroyed: threads and destructors may log until the very end.
State& TheState() {
  static State* state = new State;
  return *state;
}

const char* Prefix(LogLevel level) {
  switch (level) {
    case LogLevel::Info:
      return "";
    case LogLevel::Warning:
      return "warning: ";
    case LogLevel::Error:
      return "error: ";
    case LogLevel::Exception:
      return "exception: ";
  }
  return "";
}

}  // namespace

std::string Log::CurrentException() {
  try {
    // Throws the current exception again to sort it by type; with none being handled, this ends
    // the program.
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "unknown exception";
  }
}

void Log::Write(LogLevel level, std::string_view text, std::string_view context) {
  std::shared_ptr<const Handler> handler;
  {
    // Only the pointer is copied under the lock. The handler may thus call Output or SetHandler
    // without a deadlock, and a replaced one lives until its running calls end.
    std::lock_guard lock(TheState().mutex);
    handler = TheState().handler;
  }
  if (handler) {
    (*handler)(level, text, context);
  } else {
    Output(level, text, context);
  }
}

Log::Handler Log::SetHandler(Handler handler) {
  std::lock_guard lock(TheState().mutex);
  auto old = std::move(TheState().handler);
  // An empty handler is stored as null, which Write takes as the built-in output.
  TheState().handler = handler ? std::make_shared<const Handler>(std::move(handler)) : nullptr;
  return old ? *old : Handler{};
}

void Log::Output(LogLevel level, std::string_view text, std::string_view context) {
  // Built before locking and written under the lock, so lines from several threads do not mix.
  std::string line = Prefix(level);
  line += text;
  if (!context.empty()) line.append(" [").append(context).append("]");
  line += '\n';
  std::lock_guard lock(TheState().mutex);
  std::fwrite(line.data(), 1, line.size(), stderr);
  if (std::FILE* const file = TheState().file) {
    std::fwrite(line.data(), 1, line.size(), file);
    std::fflush(file);
  }
}

bool Log::OpenFile(const std::string& path) {
  // A new file in any case: somebody else may have put a link there, and what it leads to is not to be overwritten.
  ::unlink(path.c_str());
  // O_EXCL makes this fail if the path exists again after the unlink.
  const int number = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, 0600);
  std::FILE* file = number < 0 ? nullptr : ::fdopen(number, "w");
  if (!file) return false;
  std::lock_guard lock(TheState().mutex);
  // The old file is closed under the lock, when no Output can be writing to it.
  if (TheState().file) std::fclose(TheState().file);
  TheState().file = file;
  return true;
}

}  // namespace engine

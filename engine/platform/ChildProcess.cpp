#include "engine/platform/ChildProcess.h"

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <cstring>

namespace engine {

Result<std::unique_ptr<ChildProcess>> ChildProcess::Start(const std::string& path,
                                                          const std::vector<std::string>& arguments) {
  std::unique_ptr<ChildProcess> child(new ChildProcess);
  // No end of these pipes may reach another child, or they would stay open after this program's end.
  int in[2], out[2];
  if (pipe2(in, O_CLOEXEC)) return Failure{std::strerror(errno)};
  child->input_ = in[1];
  if (pipe2(out, O_CLOEXEC)) {
    close(in[0]);
    return Failure{std::strerror(errno)};
  }
  child->output_ = out[0];

  std::vector<char*> texts{const_cast<char*>(path.c_str())};
  for (const std::string& argument : arguments) texts.push_back(const_cast<char*>(argument.c_str()));
  texts.push_back(nullptr);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, in[0], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&actions, out[1], STDOUT_FILENO);
  const int error = posix_spawn(&child->process_, path.c_str(), &actions, nullptr, texts.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  close(in[0]);
  close(out[1]);
  if (error) {
    child->process_ = 0;
    return Failure{path + ": " + std::strerror(error)};
  }
  return child;
}

ChildProcess::~ChildProcess() {
  CloseInput();
  if (output_ >= 0) close(output_);
  if (process_ > 0) waitpid(process_, nullptr, WNOHANG);
}

Result<std::string> ChildProcess::ReadLine(double seconds) {
  for (;;) {
    if (const std::size_t end = read_.find('\n'); end != read_.npos) {
      std::string line = read_.substr(0, end);
      read_.erase(0, end + 1);
      return line;
    }
    pollfd wait{output_, POLLIN, 0};
    const int ready = poll(&wait, 1, static_cast<int>(seconds * 1000));
    if (ready < 0 && errno == EINTR) continue;
    if (ready <= 0) return Failure{"The program does not answer"};
    char text[256];
    const ssize_t size = read(output_, text, sizeof text);
    if (size <= 0) return Failure{"The program has ended"};
    read_.append(text, static_cast<std::size_t>(size));
  }
}

void ChildProcess::CloseInput() {
  if (input_ >= 0) close(std::exchange(input_, -1));
}

void ChildProcess::Kill() {
  if (process_ > 0) kill(process_, SIGKILL);
}

bool ChildProcess::HasEnded() {
  if (process_ > 0 && waitpid(process_, nullptr, WNOHANG) != 0) process_ = 0;
  return process_ == 0;
}

int ChildProcess::Wait() {
  int status = 0;
  if (process_ > 0) waitpid(std::exchange(process_, 0), &status, 0);
  return status;
}

}  // namespace engine

#pragma once

#include <sys/types.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Result.h"

namespace engine {

// A program that serves this one, started without a shell. The pipe to its input closes when this object goes and also
// when this program ends in any other way: that is the sign for it to end too.
class ChildProcess {
 public:
  static Result<std::unique_ptr<ChildProcess>> Start(const std::string& path,
                                                     const std::vector<std::string>& arguments);
  // Does not wait for its end.
  ~ChildProcess();
  ChildProcess(const ChildProcess&) = delete;
  ChildProcess& operator=(const ChildProcess&) = delete;

  // The next line of its output. Blocks; fails when it ends or takes longer than this.
  Result<std::string> ReadLine(double seconds);
  void CloseInput();
  void Kill();
  bool HasEnded();
  // Blocks until it has ended; 0 when it ended well.
  int Wait();

 private:
  ChildProcess() = default;

  pid_t process_ = 0;
  int input_ = -1, output_ = -1;
  std::string read_;
};

}  // namespace engine

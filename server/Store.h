#pragma once

#include <condition_variable>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <thread>
#include <type_traits>
#include <vector>

#include "server/Copies.h"
#include "server/Database.h"

namespace server {

// The server's one file. All work on it is done by one thread: requests that arrive while the disk is busy share the
// next commit, so the disk's pace limits how soon an answer comes, not how many come at once.
class Store {
 public:
  // Opens or makes the file. One that is damaged is moved aside, never deleted, and its newest copy takes its place.
  // The clock gives the Unix seconds that copies are dated by.
  Store(const std::string& path, std::function<std::int64_t()> now);
  // Finishes what has been asked for, and copies the file.
  ~Store();

  // Runs the work in a transaction and returns once it is safely on disk. When the work throws, nothing of it is kept
  // and the exception reaches the caller. The work may be run a second time, on the state before its first run.
  template <class Work>
  auto Transact(Work&& work) {
    using Result = std::invoke_result_t<Work, Database&>;
    if constexpr (std::is_void_v<Result>) {
      Enqueue(work);
    } else {
      std::optional<Result> result;
      Enqueue([&](Database& database) { result.emplace(work(database)); });
      return std::move(*result);
    }
  }

 private:
  struct Job {
    const std::function<void(Database&)>* work;
    std::promise<void> done;
  };

  void Enqueue(const std::function<void(Database&)>& work);
  void Run();
  void Commit(std::span<Job> jobs);
  void Copy();

  const Copies copies_;
  const std::function<std::int64_t()> now_;
  std::int64_t copied_;
  std::unique_ptr<Database> database_;
  std::mutex mutex_;
  std::condition_variable arrived_;
  std::vector<Job> waiting_;
  bool ending_ = false;
  std::thread thread_;
};

}  // namespace server

// What belongs together, on a disk that is full, fails for a moment, or loses its power.
#include <fcntl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/storage/Files.h"

namespace {

enum class Change { Write, Sync, Name };
// Asked before this program changes the disk: whether that fails.
std::function<bool(Change change, int file)> refuses;
std::recursive_mutex changing;

void Watch(std::function<bool(Change change, int file)> watch) {
  const std::lock_guard lock(changing);
  refuses = std::move(watch);
}
bool Refused(Change change, int file = -1) {
  const std::lock_guard lock(changing);
  static bool isAsking = false;
  if (!refuses || std::exchange(isAsking, true)) return false;
  const bool refused = refuses(change, file);
  isAsking = false;
  if (refused) errno = ENOSPC;
  return refused;
}

}  // namespace

// In place of the system's.
extern "C" {
ssize_t write(int file, const void* data, std::size_t size) {
  return Refused(Change::Write) ? -1 : syscall(SYS_write, file, data, size);
}
int fsync(int file) {
  return Refused(Change::Sync, file) ? -1 : 0;
}
int rename(const char* from, const char* to) noexcept {
  return Refused(Change::Name) ? -1 : static_cast<int>(syscall(SYS_renameat, AT_FDCWD, from, AT_FDCWD, to));
}
int unlink(const char* path) noexcept {
  return Refused(Change::Name) ? -1 : static_cast<int>(syscall(SYS_unlinkat, AT_FDCWD, path, 0));
}
}

namespace engine {
namespace {

namespace fs = std::filesystem;

// The contents of files by their names.
using Folder = std::map<std::string, std::string>;
struct Disk {
  Folder top, records;
  auto operator<=>(const Disk&) const = default;
};

class BadDisk : public testing::Test {
 protected:
  BadDisk() {
    char folder[] = "/tmp/brackenfall-disk-XXXXXX";
    root_ = mkdtemp(folder);
    Log::SetHandler([](LogLevel, std::string_view, std::string_view) {});
  }
  ~BadDisk() override {
    Begin({});
    fs::remove_all(root_);
    Log::SetHandler({});
    Notices::Take();
  }

  static std::string Content(const fs::path& file) {
    std::ifstream stream(file);
    return {std::istreambuf_iterator<char>(stream), {}};
  }
  static Folder FolderNow(const std::string& path) {
    Folder now;
    for (const auto& entry : fs::directory_iterator(path)) {
      const std::string name = entry.path().filename();
      if (entry.is_regular_file() && name != "lock") now[name] = Content(entry.path());
    }
    return now;
  }
  Disk Now() const { return {FolderNow(root_), FolderNow(root_ + "/records")}; }

  // A program begins with this disk.
  void Begin(const Disk& disk) {
    ::Watch({});
    EXPECT_TRUE(Files::SetFolder(root_));
    for (const auto& entry : fs::directory_iterator(root_)) fs::remove_all(entry.path());
    fs::create_directory(root_ + "/records");
    for (const auto& [name, content] : disk.top) std::ofstream(root_ + "/" + name) << content;
    for (const auto& [name, content] : disk.records) std::ofstream(root_ + "/records/" + name) << content;
  }
  // From here on, what a kill or a power cut could leave behind is collected. The given change of the disk fails, from
  // 1 on; or the disk is full from there on.
  void Watch(int failing, bool isFull = false) {
    synced_ = Now();
    for (const Folder& folder : {synced_.top, synced_.records}) {
      for (const auto& [name, content] : folder) safe_.insert(content);
    }
    changes_ = 0;
    ::Watch([this, failing, isFull](Change change, int file) {
      const Disk now = Now();
      // Names may reach the disk of their own accord, contents only when somebody waits for them.
      Disk most = now;
      for (Folder* folder : {&most.top, &most.records}) {
        for (auto& [name, content] : *folder) {
          if (!safe_.contains(content)) content.clear();
        }
      }
      left_.insert({now, most, synced_, {most.top, synced_.records}, {synced_.top, most.records}});
      const fs::path path = change == Change::Sync ? fs::read_symlink("/proc/self/fd/" + std::to_string(file)) : "";
      if (path == root_) return synced_.top = most.top, false;
      if (path == root_ + "/records") return synced_.records = most.records, false;
      ++changes_;
      if (isFull ? change == Change::Write && changes_ >= failing : changes_ == failing) return true;
      if (change == Change::Sync) safe_.insert(Content(path));
      return false;
    });
  }
  static std::string State() {
    return *Files::Read("records/card") + " " + *Files::Read("coins") + " " + *Files::Read("records/chest");
  }

  std::string root_;
  std::set<Disk> left_;
  Disk synced_;
  std::set<std::string> safe_;
  int changes_ = 0;
};

// A card is bought, then a chest opened, while the disk fails at each of its changes in turn. Whatever a kill or a
// power cut can leave of that is taken up in the same way.
TEST_F(BadDisk, LeavesOneWholeStateOrTheNext) {
  const auto save = [](const std::string& name, const std::string& coins, const std::string& content) {
    {
      const Files::Together together;
      Files::WriteSoon("records/" + name, content);
      Files::WriteSoon("coins", coins);
    }
    return Files::Finish();
  };
  for (const bool isFull : {false, true}) {
    int changes = 1;
    for (int failing = 0; failing <= changes; ++failing) {
      Begin({{{"coins", "100"}}, {{"card", "none"}, {"chest", "shut"}}});
      Watch(failing, isFull && failing > 0);
      save("card", "0", "bought");
      save("chest", "7", "open");
      EXPECT_EQ(State(), "bought 7 open") << "what is owed counts for whoever reads";
      if (failing == 0) changes = changes_;
      ::Watch({});
      EXPECT_TRUE(Files::Finish());
      EXPECT_EQ(Now(), (Disk{{{"coins", "7"}}, {{"card", "bought"}, {"chest", "open"}}}));
    }
  }
  std::set<Disk> seen;
  while (!left_.empty()) {
    const Disk disk = left_.extract(left_.begin()).value();
    if (!seen.insert(disk).second) continue;
    int changes = 1;
    for (int failing = 0; failing <= changes; ++failing) {
      Begin(disk);
      Watch(failing);
      EXPECT_TRUE(Files::Claim());
      EXPECT_THAT(State(), testing::AnyOf("none 100 shut", "bought 0 shut", "bought 7 open"));
      if (failing == 0) changes = changes_;
    }
  }
}

}  // namespace
}  // namespace engine

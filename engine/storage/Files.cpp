#include "engine/storage/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <condition_variable>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <set>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Notices.h"
#include "engine/base/Text.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

std::string& TheFolder() {
  static std::string* folder = new std::string;
  return *folder;
}

Failure ErrorAt(const std::string& path, int error) {
  return Failure{path + ": " + std::strerror(error)};
}
Result<> Outcome(const std::string& path, const std::error_code& error) {
  return error ? Result<>(Failure{path + ": " + error.message()}) : Result<>();
}

// Closes the file it holds.
struct File {
  explicit File(int number) : number(number) {}
  File(const File&) = delete;
  ~File() {
    if (number >= 0) ::close(number);
  }
  int number;
};

// A folder has to reach the disk too before a new name in it is safe.
void SyncFolder(const fs::path& folder) {
  const File opened(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (opened.number >= 0) ::fsync(opened.number);
}

// The folder may be one into which others write too. What their links lead to is none of ours.
bool IsLinkOfOthers(const fs::path& path) {
  struct stat facts {};
  return ::lstat(path.c_str(), &facts) == 0 && S_ISLNK(facts.st_mode) && facts.st_uid != ::geteuid();
}

// Closed to others, unlike what the library would make.
std::error_code MakeFolders(const fs::path& folder) {
  std::error_code error;
  if (folder.empty() || fs::is_directory(folder, error)) return {};
  if (folder.has_relative_path()) {
    if (const std::error_code failed = MakeFolders(folder.parent_path())) return failed;
  }
  if (::mkdir(folder.c_str(), 0700) == 0 || errno == EEXIST) return {};
  return {errno, std::generic_category()};
}

// 0 or the error. The file is a new one.
int WriteAll(const std::string& path, std::string_view content) {
  ::unlink(path.c_str());
  const File file(::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, 0600));
  if (file.number < 0) return errno;
  while (!content.empty()) {
    const ssize_t written = ::write(file.number, content.data(), content.size());
    if (written < 0 && errno == EINTR) continue;
    if (written < 0) return errno;
    content.remove_prefix(static_cast<std::size_t>(written));
  }
  return ::fsync(file.number) == 0 ? 0 : errno;
}

constexpr const char* kFresh = ".new";
// Names files whose new contents are all on the disk. Should the program end before all have taken their places, they
// do so at the next start.
constexpr const char* kTogether = "together.list";

// A new content that is safe on the disk, beside the file whose place it is to take.
struct Replacement {
  fs::path target;
  std::string fresh;

  // A link keeps pointing to its file, which is replaced where it lies; one of somebody else's is replaced itself.
  static fs::path Target(const std::string& path) {
    if (IsLinkOfOthers(path)) return path;
    std::error_code unresolved;
    const fs::path real = fs::weakly_canonical(path, unresolved);
    return unresolved ? fs::path(path) : real;
  }
  static Result<Replacement> Write(const std::string& path, std::string_view content) {
    const std::string& top = Files::Folder();
    for (fs::path above = fs::path(path).parent_path(); above.has_relative_path() && above.native().size() > top.size();
         above = above.parent_path()) {
      if (IsLinkOfOthers(above)) return ErrorAt(above.string(), ELOOP);
    }
    Replacement result{Target(path), ""};
    if (const std::error_code error = MakeFolders(result.target.parent_path()))
      return Failure{result.target.parent_path().string() + ": " + error.message()};
    result.fresh = result.target.string() + kFresh;
    if (const int failed = WriteAll(result.fresh, content)) {
      result.Drop();
      return ErrorAt(path, failed);
    }
    return result;
  }
  void Drop() const { ::unlink(fresh.c_str()); }
  // Its folder has to be synced afterwards.
  Result<> TakePlace() const {
    if (std::rename(fresh.c_str(), target.c_str()) == 0) return {};
    const int failed = errno;
    Drop();
    return ErrorAt(target, failed);
  }
};

Result<> Replace(const std::string& path, std::string_view content) {
  const Result<Replacement> replacement = Replacement::Write(path, content);
  if (!replacement) return Failure{replacement.Error()};
  const Result<> replaced = replacement->TakePlace();
  SyncFolder(replacement->target.parent_path());
  return replaced;
}

void FinishTogether() {
  const Result<std::string> list = Files::Exists(kTogether) ? Files::Read(kTogether) : Failure{""};
  if (!list) return;
  for (const std::string_view name : Split(*list, '\n')) {
    const std::string target = Replacement::Target(Files::Path(name)).string();
    std::error_code error;
    if (!name.empty() && fs::exists(target + kFresh, error)) fs::rename(target + kFresh, target, error);
    if (error) Log::Error(target + ": " + error.message());
  }
  (void)Files::Delete(kTogether);
}

// Writes on a thread of its own: each time all that has come together meanwhile.
class Writer {
 public:
  static Writer& The() {
    static Writer writer;
    return writer;
  }
  ~Writer() {
    {
      const std::lock_guard lock(mutex_);
      ending_ = true;
    }
    changed_.notify_all();
    if (thread_.joinable()) thread_.join();
  }

  using Done = std::function<void(const Result<>&)>;
  struct Waiting {
    Files::Content content;
    Done done;
    Files::Pack pack;
    bool together = false;
    std::string Packed() const { return pack ? pack(*content) : *content; }
  };
  void Add(std::string path, Waiting file) {
    const std::lock_guard lock(mutex_);
    if (!thread_.joinable()) thread_ = std::thread([this] { Run(); });
    file.together = holds_ > 0;
    waiting_[std::move(path)] = std::move(file);
    changed_.notify_all();
  }
  void Hold(int change) {
    const std::lock_guard lock(mutex_);
    holds_ += change;
    changed_.notify_all();
  }
  void Finish() {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [this] { return waiting_.empty() && !busy_; });
  }
  // What will be written, or is being written, to this path.
  std::optional<std::string> Pending(const std::string& path) {
    const std::lock_guard lock(mutex_);
    const Waiting* file = Find(path);
    return file ? std::optional(file->Packed()) : std::nullopt;
  }
  bool IsPending(const std::string& path) {
    const std::lock_guard lock(mutex_);
    return Find(path);
  }
  // Drops what waits for a path, or for all below a folder, and waits for what is being written.
  void Forget(const std::string& path) {
    std::unique_lock lock(mutex_);
    std::erase_if(waiting_,
                  [&](const auto& entry) { return entry.first == path || entry.first.starts_with(path + "/"); });
    changed_.wait(lock, [this] { return !busy_; });
  }

 private:
  const Waiting* Find(const std::string& path) const {
    for (const auto* files : {&waiting_, &batch_}) {
      if (const auto at = files->find(path); at != files->end()) return &at->second;
    }
    return nullptr;
  }

  void Run() {
    std::unique_lock lock(mutex_);
    for (;;) {
      changed_.wait(lock, [this] { return holds_ == 0 && (ending_ || !waiting_.empty()); });
      if (waiting_.empty()) return;
      batch_ = std::exchange(waiting_, {});
      busy_ = true;
      lock.unlock();
      WriteBatch();
      lock.lock();
      batch_.clear();
      busy_ = false;
      changed_.notify_all();
    }
  }

  void WriteBatch() {
    std::vector<Result<Replacement>> replacements;
    // Those that belong together, and why they are not replaced.
    std::string names, refusal;
    for (const auto& [path, file] : batch_) {
      const auto& written = replacements.emplace_back(Replacement::Write(path, file.Packed()));
      if (!file.together) continue;
      if (!written) {
        refusal = written.Error();
      } else {
        names += fs::path(path).lexically_relative(TheFolder()).string() + "\n";
      }
    }
    const std::string list = Files::Path(kTogether);
    if (!names.empty() && refusal.empty()) refusal = Replace(list, names).Error();
    std::vector<Result<>> results;
    std::set<fs::path> folders;
    auto replacement = replacements.begin();
    for (const auto& [path, file] : batch_) {
      const Result<Replacement>& each = *replacement++;
      if (!each) {
        results.push_back(Failure{each.Error()});
      } else if (file.together && !refusal.empty()) {
        each->Drop();
        results.push_back(Failure{refusal});
      } else {
        results.push_back(each->TakePlace());
        folders.insert(each->target.parent_path());
      }
    }
    for (const fs::path& folder : folders) SyncFolder(folder);
    if (!names.empty() && refusal.empty()) {
      ::unlink(list.c_str());
      SyncFolder(TheFolder());
    }
    auto result = results.begin();
    for (const auto& [path, file] : batch_) {
      if (!*result) Complain(result->Error());
      if (file.done) file.done(*result);
      ++result;
    }
  }

  // A full disk fails every file, again and again. The player hears of it once a minute.
  void Complain(const std::string& error) {
    const auto now = std::chrono::steady_clock::now();
    if (now < quietUntil_) return Log::Error(error);
    quietUntil_ = now + std::chrono::minutes(1);
    Notices::Tell("Not saved, the last saved state is kept. " + error);
  }

  std::mutex mutex_;
  std::condition_variable changed_;
  // The second is what is being written.
  std::map<std::string, Waiting> waiting_, batch_;
  int holds_ = 0;
  bool busy_ = false, ending_ = false;
  std::chrono::steady_clock::time_point quietUntil_;
  std::thread thread_;
};

}  // namespace

std::string Files::DefaultFolder(std::string_view program) {
  // The convention asks to ignore relative paths.
  const auto variable = [](const char* name) {
    const char* value = std::getenv(name);
    return std::string(value && value[0] == '/' ? value : "");
  };
  std::string base = variable("XDG_DATA_HOME");
  if (base.empty()) {
    std::string home = variable("HOME");
    const passwd* user = home.empty() ? ::getpwuid(::getuid()) : nullptr;
    if (user) home = user->pw_dir;
    base = home + "/.local/share";
  }
  return base + "/" + std::string(program);
}

Result<> Files::SetFolder(const std::string& folder, bool isOwn) {
  std::error_code error;
  const fs::path path = fs::absolute(folder, error);
  const bool isNew = !error && fs::create_directories(path, error);
  if (error) return Outcome(folder, error);
  Finish();
  TheFolder() = path.lexically_normal().string();
  if (isNew || isOwn) fs::permissions(path, fs::perms::owner_all, error);
  return {};
}

const std::string& Files::Folder() {
  return TheFolder();
}

bool Files::Claim() {
  static std::string claimed;
  static std::optional<File> lock;
  if (lock && claimed == TheFolder()) return true;
  lock.emplace(::open(Path("lock").c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600));
  claimed = TheFolder();
  // Where there is no room for the file, or the disk knows no locks, nobody can be told apart.
  if (lock->number >= 0 && ::flock(lock->number, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    lock.reset();
    return false;
  }
  FinishTogether();
  return true;
}

std::string Files::Path(std::string_view name) {
  return (fs::path(TheFolder()) / name).lexically_normal().string();
}

bool Files::Exists(std::string_view name) {
  const std::string path = Path(name);
  std::error_code error;
  return Writer::The().IsPending(path) || fs::exists(path, error);
}

Result<std::string> Files::Read(std::string_view name) {
  const std::string path = Path(name);
  if (std::optional<std::string> pending = Writer::The().Pending(path)) return std::move(*pending);
  // Nobody may write into a pipe that lies there, and the game would wait for ever.
  const File file(::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK));
  struct stat facts {};
  if (file.number < 0 || ::fstat(file.number, &facts) != 0) return ErrorAt(path, errno);
  if (!S_ISREG(facts.st_mode)) return ErrorAt(path, S_ISDIR(facts.st_mode) ? EISDIR : ENOTSUP);
  std::string content(static_cast<std::size_t>(facts.st_size), '\0');
  // Some files tell no size, or grow meanwhile.
  for (std::size_t size = 0;;) {
    if (size == content.size()) content.resize(size + 4096);
    const ssize_t count = ::read(file.number, content.data() + size, content.size() - size);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return ErrorAt(path, errno);
    size += static_cast<std::size_t>(count);
    if (count > 0) continue;
    content.resize(size);
    return content;
  }
}

Result<> Files::Write(std::string_view name, std::string_view content) {
  const std::string path = Path(name);
  Writer::The().Forget(path);
  return Replace(path, content);
}

void Files::WriteSoon(std::string_view name, Content content, std::function<void(const Result<>&)> done, Pack pack) {
  Writer::The().Add(Path(name), {std::move(content), std::move(done), std::move(pack)});
}

Files::Together::Together() {
  Writer::The().Hold(1);
}
Files::Together::~Together() {
  Writer::The().Hold(-1);
}

void Files::Finish() {
  Writer::The().Finish();
}

Result<> Files::Delete(std::string_view name) {
  const std::string path = Path(name);
  Writer::The().Forget(path);
  std::error_code error;
  fs::remove(path, error);
  return Outcome(path, error);
}

Result<> Files::DeleteTree(std::string_view name) {
  const std::string path = Path(name);
  Writer::The().Forget(path);
  std::error_code error;
  fs::remove_all(path, error);
  return Outcome(path, error);
}

Result<> Files::MakeFolder(std::string_view name) {
  const std::string path = Path(name);
  return Outcome(path, MakeFolders(path));
}

std::vector<std::string> Files::List(std::string_view folder) {
  Finish();
  std::vector<std::string> names;
  std::error_code error;
  for (fs::directory_iterator entry(Path(folder), error), end; !error && entry != end; entry.increment(error)) {
    std::error_code unknown;
    if (entry->is_regular_file(unknown)) names.push_back(entry->path().filename().string());
  }
  std::sort(names.begin(), names.end());
  return names;
}

void Files::SetAside(std::string_view name, std::string_view why) {
  const std::string path = Path(name);
  std::string aside = path + ".damaged";
  for (int i = 2; fs::exists(aside); ++i) aside = path + ".damaged" + std::to_string(i);
  const bool kept = std::rename(path.c_str(), aside.c_str()) == 0;
  Notices::Tell("Damaged file: " + path + (kept ? ", kept as " + fs::path(aside).filename().string() : "") + ". " +
                std::string(why));
}

}  // namespace engine

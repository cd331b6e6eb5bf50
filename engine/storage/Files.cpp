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

// Folders have to reach the disk too before new names in them are safe.
using Folders = std::set<fs::path>;
void Sync(const Folders& folders) {
  for (const fs::path& folder : folders) {
    const File opened(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (opened.number >= 0) ::fsync(opened.number);
  }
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

Result<std::string> ReadAll(const std::string& path) {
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

constexpr const char* kFresh = ".new";
// Names files whose new contents are all on the disk. Should the program end before all have taken their places, they
// do so at the next start. Until it is gone, nothing else may be written beside these files.
constexpr const char* kTogether = "together.list";

// A new content that is safe on the disk, beside the file whose place it is to take.
struct Replacement {
  explicit Replacement(const std::string& path) : target(Target(path)), fresh(target.string() + kFresh) {}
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
    Replacement result(path);
    if (const std::error_code error = MakeFolders(result.target.parent_path()))
      return Failure{result.target.parent_path().string() + ": " + error.message()};
    std::error_code unknown;
    // Nothing can take the place of a folder: better known now than when others have taken theirs.
    if (const int failed = fs::is_directory(result.target, unknown) ? EISDIR : WriteAll(result.fresh, content)) {
      result.Drop();
      return ErrorAt(path, failed);
    }
    return result;
  }
  void Drop() const { ::unlink(fresh.c_str()); }
  // 0 or the error. Its folder has to be synced afterwards.
  int TakePlace() const { return std::rename(fresh.c_str(), target.c_str()) == 0 ? 0 : errno; }
};

// The folder has to be synced afterwards.
Result<> Replace(const std::string& path, std::string_view content, Folders& folders) {
  const Result<Replacement> replacement = Replacement::Write(path, content);
  if (!replacement) return Failure{replacement.Error()};
  folders.insert(replacement->target.parent_path());
  const int failed = replacement->TakePlace();
  if (!failed) return {};
  replacement->Drop();
  return ErrorAt(path, failed);
}
Result<> Replace(const std::string& path, std::string_view content) {
  Folders folders;
  Result<> replaced = Replace(path, content, folders);
  Sync(folders);
  return replaced;
}

Result<std::vector<std::string>> ListedTogether() {
  const Result<std::string> names = ReadAll(Files::Path(kTogether));
  if (!names) return Failure{names.Error()};
  std::vector<std::string> paths;
  for (const std::string_view name : Split(*names, '\n')) {
    if (!name.empty()) paths.push_back(Files::Path(name));
  }
  return paths;
}

// All that is on the list takes its place. When something can't, the list stays, to be finished later.
Result<> FinishTogether() {
  const std::string list = Files::Path(kTogether);
  if (::access(list.c_str(), F_OK) != 0 && errno == ENOENT) return {};
  const Result<std::vector<std::string>> paths = ListedTogether();
  if (!paths) return Failure{paths.Error()};
  Result<> result;
  Folders folders;
  for (const std::string& path : *paths) {
    const Replacement replacement(path);
    const int failed = replacement.TakePlace();
    // Without its new content, a file has it already.
    if (failed && failed != ENOENT) result = ErrorAt(path, failed);
    folders.insert(replacement.target.parent_path());
  }
  Sync(folders);
  if (!result) return result;
  if (::unlink(list.c_str()) != 0) return ErrorAt(list, errno);
  Sync({TheFolder()});
  return {};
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
  // To what belongs together: none, saved after it, or part of it.
  enum class Tie { None, After, Together };
  struct Waiting {
    Files::Content content;
    Done done;
    Files::Pack pack;
    Tie tie = Tie::None;
    std::string Packed() const { return pack ? pack(*content) : *content; }
  };
  void Add(const std::string& path, Waiting file) {
    const std::lock_guard lock(mutex_);
    if (holds_ > 0 && file.tie == Tie::None) file.tie = Tie::Together;
    Waiting& held = waiting_[path];
    file.tie = std::max(file.tie, held.tie);
    held = std::move(file);
    Wake();
  }
  void Hold(int change) {
    const std::lock_guard lock(mutex_);
    holds_ += change;
    changed_.notify_all();
  }
  // False when something was refused and is owed still.
  bool Finish() {
    std::unique_lock lock(mutex_);
    hurried_ = !owed_.empty() && !ending_;
    changed_.notify_all();
    changed_.wait(lock, [this] { return waiting_.empty() && !busy_ && !hurried_; });
    return owed_.empty();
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
  // Waits for what is being written, then drops what waits for a path, or for all below a folder.
  void Forget(const std::string& path) {
    const auto lock = AtRest();
    for (auto* files : {&waiting_, &owed_}) {
      std::erase_if(*files,
                    [&](const auto& entry) { return entry.first == path || entry.first.starts_with(path + "/"); });
    }
  }
  // The same where something else shall be written now. False for what is owed with others: nothing goes ahead of them.
  bool GiveWay(const std::string& path) {
    const auto lock = AtRest();
    if (owed_.contains(path)) return false;
    waiting_.erase(path);
    return true;
  }
  // What is still owed goes with the folder that is left.
  void StartAnew() {
    Finish();
    const auto lock = AtRest();
    owed_.clear();
    quietUntil_ = {};
  }
  // Finishes what a killed program had half done. What still can't take its place is owed.
  void TakeOver() {
    const auto lock = AtRest();
    const Result<> finished = FinishTogether();
    if (finished) return;
    const Result<std::vector<std::string>> paths = ListedTogether();
    // It would be in the way of all that is saved from now on.
    if (!paths) return Files::SetAside(kTogether, paths.Error());
    Log::Error(finished.Error());
    for (const std::string& path : *paths) {
      Result<std::string> content = ReadAll(Replacement(path).fresh);
      if (!content) continue;
      // What is owed already is newer.
      owed_.try_emplace(path, Waiting{std::make_shared<const std::string>(*std::move(content)), {}, {}, Tie::Together});
    }
    Wake();
  }

 private:
  std::unique_lock<std::mutex> AtRest() {
    std::unique_lock lock(mutex_);
    changed_.wait(lock, [this] { return !busy_; });
    return lock;
  }
  const Waiting* Find(const std::string& path) const {
    for (const auto* files : {&waiting_, &batch_, &owed_}) {
      if (const auto at = files->find(path); at != files->end()) return &at->second;
    }
    return nullptr;
  }
  void Wake() {
    if (!thread_.joinable()) thread_ = std::thread([this] { Run(); });
    changed_.notify_all();
  }

  void Run() {
    constexpr auto kPatience = std::chrono::seconds(2);
    const auto isDue = [this] { return holds_ == 0 && (ending_ || hurried_ || !waiting_.empty()); };
    std::unique_lock lock(mutex_);
    for (;;) {
      if (owed_.empty()) {
        changed_.wait(lock, isDue);
      } else if (!changed_.wait_for(lock, kPatience, isDue) && holds_ > 0) {
        continue;
      }
      batch_ = std::exchange(waiting_, {});
      // With its newest content, which still belongs to the others.
      for (auto& [path, file] : std::exchange(owed_, {})) {
        const Tie tie = file.tie;
        Waiting& newest = batch_.try_emplace(path, std::move(file)).first->second;
        newest.tie = std::max(newest.tie, tie);
      }
      if (ending_ && batch_.empty()) return;
      hurried_ = false;
      busy_ = true;
      lock.unlock();
      const bool isWhole = WriteBatch();
      lock.lock();
      if (!isWhole) {
        std::erase_if(batch_, [](const auto& entry) { return entry.second.tie == Tie::None; });
        owed_ = std::move(batch_);
      }
      batch_.clear();
      busy_ = false;
      changed_.notify_all();
      if (ending_ && waiting_.empty()) return;
    }
  }

  // False when what belongs together is not on the disk as a whole.
  bool WriteBatch() {
    const Result<> together = WriteTogether();
    if (!together) Complain(together.Error());
    std::vector<Result<>> results;
    Folders folders;
    for (const auto& [path, file] : batch_) {
      const bool isAlone = file.tie == Tie::None || (file.tie == Tie::After && together);
      results.push_back(isAlone ? Replace(path, file.Packed(), folders) : together);
      if (!isAlone || results.back()) continue;
      file.tie == Tie::None ? Complain(results.back().Error()) : Log::Error(results.back().Error());
    }
    Sync(folders);
    auto result = results.begin();
    for (const auto& [path, file] : batch_) {
      if (file.done) file.done(*result);
      ++result;
    }
    return static_cast<bool>(together);
  }

  Result<> WriteTogether() {
    if (std::ranges::none_of(batch_, [](const auto& entry) { return entry.second.tie == Tie::Together; })) return {};
    // Should the disk have failed in the middle of the last time, that comes first.
    if (Result<> last = FinishTogether(); !last) return last;
    std::vector<Replacement> replacements;
    Folders folders;
    std::string names;
    Result<> result;
    for (const auto& [path, file] : batch_) {
      if (file.tie != Tie::Together) continue;
      const Result<Replacement> written = Replacement::Write(path, file.Packed());
      if (!written) {
        result = Failure{written.Error()};
        break;
      }
      replacements.push_back(*written);
      folders.insert(written->target.parent_path());
      names += fs::path(path).lexically_relative(TheFolder()).string() + "\n";
    }
    if (result) {
      Sync(folders);
      result = Replace(Files::Path(kTogether), names);
    }
    if (result) return FinishTogether();
    for (const Replacement& each : replacements) each.Drop();
    return result;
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
  // Was refused: what belongs together, and what comes after it. Tried again with whatever comes next, and every while.
  std::map<std::string, Waiting> owed_;
  int holds_ = 0;
  bool busy_ = false, hurried_ = false, ending_ = false;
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
  Writer::The().StartAnew();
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
  if (!lock || claimed != TheFolder()) {
    lock.emplace(::open(Path("lock").c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600));
    claimed = TheFolder();
    // Where there is no room for the file, or the disk knows no locks, nobody can be told apart.
    if (lock->number >= 0 && ::flock(lock->number, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
      lock.reset();
      return false;
    }
  }
  Writer::The().TakeOver();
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
  return ReadAll(path);
}

Result<> Files::Write(std::string_view name, std::string_view content) {
  const std::string path = Path(name);
  if (!Writer::The().GiveWay(path)) return Failure{path + ": what belongs to it could not be saved yet."};
  return Replace(path, content);
}

void Files::WriteSoon(std::string_view name, Content content, std::function<void(const Result<>&)> done, Pack pack) {
  Writer::The().Add(Path(name), {std::move(content), std::move(done), std::move(pack)});
}

void Files::WriteAfter(std::string_view name, Content content) {
  Writer::The().Add(Path(name), {std::move(content), {}, {}, Writer::Tie::After});
}

Files::Together::Together() {
  Writer::The().Hold(1);
}
Files::Together::~Together() {
  Writer::The().Hold(-1);
}

bool Files::Finish() {
  return Writer::The().Finish();
}

Result<> Files::Delete(std::string_view name) {
  const std::string path = Path(name);
  Writer::The().Forget(path);
  Replacement(path).Drop();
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

static std::string NameAside(const std::string& path, const std::function<bool(const std::string&)>& isTaken) {
  std::string aside = path + ".damaged";
  for (int i = 2; isTaken(aside); ++i) aside = path + ".damaged" + std::to_string(i);
  return aside;
}
static void TellDamaged(const std::string& path, const std::string& aside, std::string_view why) {
  Notices::Tell("Damaged file: " + path + (aside.empty() ? "" : ", kept as " + fs::path(aside).filename().string()) +
                ". " + std::string(why));
}

void Files::SetAside(std::string_view name, std::string_view why) {
  const std::string path = Path(name);
  const std::string aside = NameAside(path, [](const std::string& taken) { return fs::exists(taken); });
  const bool kept = std::rename(path.c_str(), aside.c_str()) == 0;
  TellDamaged(path, kept ? aside : "", why);
}

void Files::KeepAside(std::string_view name, std::string_view why, Content content,
                      std::function<void(const Result<>&)> done) {
  const Together owed;
  const std::string path = Path(name);
  // After a kill it may be there already.
  const std::string aside =
      NameAside(path, [&](const auto& taken) { return Exists(taken) && Read(taken).ValueOr("") != *content; });
  WriteSoon(aside, std::move(content), std::move(done));
  TellDamaged(path, aside, why);
}

}  // namespace engine

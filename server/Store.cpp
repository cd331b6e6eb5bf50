/*
 * Keeps the server's data in one SQLite file and leaves the work on it to a single thread. Opening
 * sets up the connection, checks the file and brings its tables to the newest form; a damaged file
 * is moved aside, then the copies are tried in turn, and failing those an empty file is begun.
 * From then on callers queue jobs under the mutex and wait on a future, while the thread takes the
 * whole queue and commits it as one transaction. The constructor uses the database before the
 * thread starts and the destructor after joining it, so the database itself has no lock.
 */
#include "server/Store.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace server {
namespace {

// In a game that is never closed; all others copy at their end.
constexpr std::int64_t kCopySeconds = 24 * 60 * 60;

// The file's version is how many of these it has been through. To change its form, add one; what stands here is never
// changed, but that the first also takes over files from before there were versions.
constexpr const char* kForms[] = {R"(
CREATE TABLE IF NOT EXISTS settings(name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID;

-- An account that was merged into another keeps its objects as an archive, but nobody can sign in to it.
CREATE TABLE IF NOT EXISTS accounts(
  id TEXT PRIMARY KEY,
  merged_into TEXT REFERENCES accounts(id) ON DELETE CASCADE,
  profile TEXT NOT NULL DEFAULT '{}') WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS merged_accounts ON accounts(merged_into);

CREATE TABLE IF NOT EXISTS identities(
  kind TEXT NOT NULL,
  subject TEXT NOT NULL,
  account TEXT NOT NULL REFERENCES accounts(id) ON DELETE CASCADE,
  secret TEXT NOT NULL DEFAULT '',
  PRIMARY KEY(kind, subject)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS account_identities ON identities(account);

CREATE TABLE IF NOT EXISTS objects(
  account TEXT NOT NULL REFERENCES accounts(id) ON DELETE CASCADE,
  collection TEXT NOT NULL,
  key TEXT NOT NULL,
  value TEXT NOT NULL,
  version TEXT NOT NULL,
  updated INTEGER NOT NULL,
  PRIMARY KEY(account, collection, key));

CREATE TABLE IF NOT EXISTS boards(id TEXT PRIMARY KEY) WITHOUT ROWID;
-- A row belongs to an account or, with a name of its own, to a rival that the server made up.
CREATE TABLE IF NOT EXISTS board_rows(
  board TEXT NOT NULL REFERENCES boards(id) ON DELETE CASCADE,
  owner TEXT NOT NULL,
  account TEXT REFERENCES accounts(id) ON DELETE CASCADE,
  name TEXT,
  points INTEGER NOT NULL,
  PRIMARY KEY(board, owner)) WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS ranking ON board_rows(board, points DESC, owner);
CREATE INDEX IF NOT EXISTS account_board_rows ON board_rows(account);

CREATE TABLE IF NOT EXISTS texts(
  uid TEXT NOT NULL, game TEXT NOT NULL, key TEXT NOT NULL, json TEXT NOT NULL, PRIMARY KEY(uid, game, key));
CREATE TABLE IF NOT EXISTS feedback(id INTEGER PRIMARY KEY, received INTEGER NOT NULL, report TEXT NOT NULL);
)"};

// Each form runs in one transaction with its new version number, so a crash leaves the file wholly
// before or wholly after it. A new file has version 0: it runs kForms[0] and is stored as version
// 1.
void BringUpToDate(Database& database) {
  int version = 0;
  {
    auto row = database.Ask("PRAGMA user_version");
    row.Next();
    version = static_cast<int>(row.Int(0));
  }
  if (version > static_cast<int>(std::size(kForms))) {
    throw DatabaseError("a newer version of the game has written the server's file", 0);
  }
  while (version < static_cast<int>(std::size(kForms))) {
    const std::string form = kForms[version++];
    database.Script(("BEGIN;" + form + "PRAGMA user_version=" + std::to_string(version) + ";COMMIT").c_str());
  }
}

std::unique_ptr<Database> Open(const std::string& path) {
  // SQLite gives its side files the rights of the file itself.
  const int file = ::open(path.c_str(), O_RDWR | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0600);
  // O_NOFOLLOW also makes this fail on a symbolic link. The descriptor is closed before SQLite
  // opens the file, because closing one later would drop the process's POSIX locks on it.
  if (file < 0) throw DatabaseError("cannot open " + path, 0);
  ::close(file);
  auto database = std::make_unique<Database>(path);
  // Exclusive, it needs no file for its shared memory, and so also opens on a full disk.
  database->Script(
      "PRAGMA locking_mode=EXCLUSIVE; PRAGMA journal_mode=WAL; PRAGMA synchronous=FULL; PRAGMA foreign_keys=ON;");
  // This comes before the forms, so no table is changed in a file that fails the check.
  auto check = database->Ask("PRAGMA quick_check(1)");
  if (!check.Next() || check.Text(0) != "ok") {
    throw DatabaseError("quick_check found damage", SQLITE_CORRUPT);
  }
  BringUpToDate(*database);
  return database;
}

void MoveAside(const std::string& path) {
  std::string stamp;
  auto time = static_cast<std::int64_t>(engine::Clock::UnixTime());
  // Counts the time up until the name is free: if ".damaged-100" exists, ".damaged-101" is tried.
  // The side files' endings stay last, so SQLite would still find them beside the moved file.
  do stamp = ".damaged-" + std::to_string(time++);
  while (std::filesystem::exists(path + stamp));
  for (const char* part : {"", "-wal", "-shm"}) {
    std::error_code missing;
    // With an error code the rename does not throw, since side files, or the main file itself, may
    // not exist.
    std::filesystem::rename(path + part, path + stamp + part, missing);
  }
}

// None when the file is damaged; it then lies aside.
std::unique_ptr<Database> OpenUnlessDamaged(const std::string& path) {
  try {
    return Open(path);
  } catch (const DatabaseError& error) {
    // Other errors leave the file in its place and end the constructor. Where it is damage,
    // unwinding from Open has already destroyed the Database before the file is renamed.
    if (!error.Damaged()) throw;
    engine::Log::Error("The server's file is damaged and was moved aside", path);
    MoveAside(path);
    return nullptr;
  }
}

}  // namespace

// The members' order in the class has now_ ready before copied_ calls it. Counting from the start
// puts the first copy during play a day later.
Store::Store(const std::string& path, std::function<std::int64_t()> now)
    : copies_(path), now_(std::move(now)), copied_(now_()) {
  const std::vector<std::string> copies = copies_.All();
  if (std::filesystem::exists(path)) {
    database_ = OpenUnlessDamaged(path);
  } else {
    // What is left of a lost file must not be taken for part of the next.
    MoveAside(path);
  }
  // A copy that turns out damaged is itself moved aside, which frees the path for the next one.
  for (const std::string& copy : copies) {
    if (database_) break;
    engine::Log::Error("A copy takes the place of the server's file", copy);
    copies_.Restore(copy);
    database_ = OpenUnlessDamaged(path);
  }
  if (!database_) database_ = Open(path);
  thread_ = std::thread([this] { Run(); });
}

Store::~Store() {
  {
    // Set under the mutex, so that the thread cannot miss it between testing its condition and
    // going to sleep.
    const std::lock_guard lock(mutex_);
    ending_ = true;
  }
  arrived_.notify_one();
  thread_.join();
  Copy();
}

void Store::Copy() {
  // Noted before the attempt, so a copy that fails is tried again after a day and not after each
  // batch.
  copied_ = now_();
  try {
    copies_.Take(*database_, now_());
  } catch (const std::exception& error) {
    engine::Log::Error("The server's file could not be copied", error.what());
  }
}

// The job holds only a pointer to the work, which stays valid because the caller blocks here until
// the job is settled. Work must not call Transact itself: it would wait for the very thread it
// runs on.
void Store::Enqueue(const std::function<void(Database&)>& work) {
  std::future<void> done;
  {
    const std::lock_guard lock(mutex_);
    done = waiting_.emplace_back(Job{&work, {}}).done.get_future();
  }
  arrived_.notify_one();
  done.get();
}

void Store::Run() {
  std::vector<Job> jobs;
  for (;;) {
    {
      std::unique_lock lock(mutex_);
      arrived_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
      // An empty queue here means that the store is ending; jobs queued before that are still
      // committed first.
      if (waiting_.empty()) return;
      jobs.swap(waiting_);
    }
    Commit(jobs);
    // The swap above hands this vector back as the new queue, so it must be empty by then.
    jobs.clear();
    if (now_() - copied_ > kCopySeconds) Copy();
  }
}

// Commits the jobs together, and one by one if that fails. When the second of three throws, all
// three are rolled back and run again singly: the first and third are kept, and the second's
// caller gets the exception. A single job is not retried, which ends the recursion.
void Store::Commit(std::span<Job> jobs) {
  try {
    database_->Do("BEGIN");
    for (const Job& job : jobs) (*job.work)(*database_);
    database_->Do("COMMIT");
  } catch (...) {
    // A failed statement may already have ended the transaction.
    if (database_->InTransaction()) database_->Do("ROLLBACK");
    if (jobs.size() == 1) {
      jobs[0].done.set_exception(std::current_exception());
    } else {
      for (std::size_t i = 0; i < jobs.size(); ++i) Commit(jobs.subspan(i, 1));
    }
    return;
  }
  // Callers are released only after COMMIT has returned.
  for (Job& job : jobs) job.done.set_value();
}

}  // namespace server

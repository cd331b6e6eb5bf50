#include "server/Copies.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "engine/base/DateTime.h"
#include "server/Database.h"

namespace server {
namespace {

namespace fs = std::filesystem;

constexpr std::size_t kDays = 3;
constexpr const char* kMark = ".copy-";

// On the disk before it takes its place, so that there is always a whole one.
void Replace(const std::string& fresh, const std::string& file) {
  const int opened = open(fresh.c_str(), O_RDONLY | O_CLOEXEC);
  const bool safe = opened >= 0 && fsync(opened) == 0;
  if (opened >= 0) close(opened);
  if (!safe) throw fs::filesystem_error("cannot be written", fresh, std::error_code(errno, std::generic_category()));
  fs::rename(fresh, file);
}

}  // namespace

void Copies::Take(Database& database, std::int64_t now) const {
  // The player may have deleted the whole folder meanwhile.
  if (!fs::exists(file_)) return;
  const std::string copy = file_ + kMark + engine::DateTime::FromUnix(static_cast<double>(now)).ToString("yyyy-MM-dd");
  const std::string fresh = file_ + ".new";
  fs::remove(fresh);
  // SQLite fills an empty file and leaves its rights as they are.
  const int made = open(fresh.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (made >= 0) close(made);
  database.Do("VACUUM INTO ?", fresh);
  Replace(fresh, copy);
  std::size_t kept = 0;
  for (const std::string& each : All()) {
    // Dates to come are of a clock that has been put right since.
    if (each > copy || ++kept > kDays) fs::remove(each);
  }
}

void Copies::Restore(const std::string& copy) const {
  const std::string fresh = file_ + ".new";
  fs::copy_file(copy, fresh, fs::copy_options::overwrite_existing);
  Replace(fresh, file_);
}

std::vector<std::string> Copies::All() const {
  std::vector<std::string> found;
  const fs::path file(file_);
  for (const fs::directory_entry& entry : fs::directory_iterator(file.parent_path())) {
    if (entry.path().filename().string().starts_with(file.filename().string() + kMark)) found.push_back(entry.path());
  }
  std::ranges::sort(found, std::greater());
  return found;
}

}  // namespace server

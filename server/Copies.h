#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace server {

class Database;

// Whole copies of the server's file, one for a day, beside it.
class Copies {
 public:
  explicit Copies(std::string file) : file_(std::move(file)) {}

  // Copies the open file in place of what this day has so far; older days go, but for two. Unix seconds.
  void Take(Database& database, std::int64_t now) const;
  // Makes the copy the server's file.
  void Restore(const std::string& copy) const;
  // The newest first.
  std::vector<std::string> All() const;

 private:
  const std::string file_;
};

}  // namespace server

#pragma once

#include <stdexcept>
#include <string>
#include <vector>

namespace tables {

// What is wrong with the sources. Every line names the file, and the row and column where there are any.
class Problems {
 public:
  void Add(const std::string& file, int line, const std::string& what) {
    list_.push_back(file + ":" + std::to_string(line) + ": " + what);
  }
  void Add(const std::string& file, int line, const std::string& row, const std::string& column,
           const std::string& what) {
    Add(file, line, "row " + row + ", column " + column + ": " + what);
  }
  void Add(const std::string& whole) { list_.push_back(whole); }
  bool Empty() const { return list_.empty(); }
  const std::vector<std::string>& List() const { return list_; }

 private:
  std::vector<std::string> list_;
};

struct Fault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

}  // namespace tables

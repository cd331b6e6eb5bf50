#pragma once

#include <string>

namespace kit {

// These test flags, as JSON, in place of the shipped ones, also for a game that begins meanwhile. None are left
// afterwards.
class Flags {
 public:
  explicit Flags(const std::string& json);
  ~Flags();
  Flags(const Flags&) = delete;
  Flags& operator=(const Flags&) = delete;

 private:
  std::string file_;
};

}  // namespace kit

// Errors that callers tell apart. What can fail in normal life returns a Result instead.
#pragma once

#include <stdexcept>

namespace engine {

// The object's present state does not allow the call.
class InvalidOperation : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

}  // namespace engine

// Exceptions for calls that must not be made so. What can fail in normal life returns a Result instead.
#pragma once

#include <stdexcept>
#include <string>

namespace engine {

class ArgumentError : public std::invalid_argument {
 public:
  using std::invalid_argument::invalid_argument;
};

class ArgumentMissing : public ArgumentError {
 public:
  explicit ArgumentMissing(const std::string& parameter) : ArgumentError("argument missing: " + parameter) {}
};

class ArgumentOutOfRange : public ArgumentError {
 public:
  explicit ArgumentOutOfRange(const std::string& parameter) : ArgumentError("argument out of range: " + parameter) {}
};

class InvalidOperation : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

// Use of an object after its Dispose.
class Disposed : public InvalidOperation {
 public:
  explicit Disposed(const std::string& object) : InvalidOperation("already disposed: " + object) {}
};

class InvalidCast : public std::logic_error {
 public:
  using std::logic_error::logic_error;
};

}  // namespace engine

// What can fail in normal life returns a Result: a value, or a sentence that says why there is none.
#pragma once

#include <cassert>
#include <optional>
#include <string>
#include <utility>

namespace engine {

struct Failure {
  std::string text;
};

template <class T = void>
class [[nodiscard]] Result {
 public:
  Result(T value) : value_(std::move(value)) {}
  Result(Failure failure) : error_(std::move(failure.text)) {}

  explicit operator bool() const { return value_.has_value(); }
  T& operator*() & { return assert(value_), *value_; }
  const T& operator*() const& { return assert(value_), *value_; }
  T&& operator*() && { return assert(value_), *std::move(value_); }
  T* operator->() { return assert(value_), &*value_; }
  const T* operator->() const { return assert(value_), &*value_; }
  T ValueOr(T other) && { return value_ ? *std::move(value_) : std::move(other); }
  // Empty when there is a value.
  const std::string& Error() const { return error_; }

 private:
  std::optional<T> value_;
  std::string error_;
};

template <>
class [[nodiscard]] Result<void> {
 public:
  Result() = default;
  Result(Failure failure) : failed_(true), error_(std::move(failure.text)) {}

  explicit operator bool() const { return !failed_; }
  const std::string& Error() const { return error_; }

 private:
  bool failed_ = false;
  std::string error_;
};

}  // namespace engine

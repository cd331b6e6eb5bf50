#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace server {

// Takes as long for a near miss as for a far one.
bool SameSecret(std::string_view a, std::string_view b);

// Everything that rests on the installation's one random secret.
class Secrets {
 public:
  explicit Secrets(std::string secret) : secret_(std::move(secret)) {}

  // A signed JSON Web Token that names its user as "uid" until "exp" (Unix seconds). Tokens of one audience are
  // worthless to every other.
  std::string IssueToken(std::string_view audience, const std::string& user, std::int64_t expires) const;
  // The user, when the token was issued here for this audience and has not expired.
  std::optional<std::string> CheckToken(std::string_view audience, std::string_view token, std::int64_t now) const;

  // What is stored of a password. Slow by design: never call it where others have to wait.
  std::string HashPassword(std::string_view user, std::string_view password) const;
  // What is stored of a code that lets its owner sign in.
  std::string HashCode(std::string_view code) const { return Sign("code", code); }

 private:
  // A keyed hash as Base64url text; different purposes never give the same one.
  std::string Sign(std::string_view purpose, std::string_view text) const;

  std::string secret_;
};

}  // namespace server

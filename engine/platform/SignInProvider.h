#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Callbacks.h"
#include "engine/task/Task.h"

namespace engine {

struct SignInResult {
  enum class Outcome { Success, Error, Cancelled };
  Outcome outcome = Outcome::Error;
  std::string userId, name;
  // What a server takes as proof.
  std::string serverCode;
  std::string error;
};

// An account that a platform keeps for its user. Desktops have none, so a program finds only what was offered: by a
// test, or by a platform that is yet to come.
class SignInProvider {
 public:
  enum class Credential { Authorised, Revoked, NotFound, Transferred };

  // Null where the service is not supported.
  static SignInProvider* Find(std::string_view service);
  static void Offer(std::string_view service, std::shared_ptr<SignInProvider> provider);

  virtual ~SignInProvider() = default;
  virtual bool SignedIn() const = 0;
  virtual Task<Credential> CredentialState(std::string userId) = 0;
  // Quick: with what the device already knows, asking the player nothing.
  virtual Task<SignInResult> SignIn(bool quick) = 0;
  virtual Task<bool> ReportScore(std::int64_t score) = 0;
  // Called from time to time, so that it can tell what happened meanwhile.
  virtual void Pump() {}

  Callbacks<const std::string&> revoked;
};

}  // namespace engine

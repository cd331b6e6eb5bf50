#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Result.h"

namespace NakamaHttp {

// A signed-in user. Never changes: a client's session is replaced as a whole.
struct NakamaSession {
  // Fails when a token is no JSON Web Token with a user ("uid") and an expiry time ("exp").
  static engine::Result<NakamaSession> Read(std::string authToken, std::string refreshToken = {}, bool created = false);

  bool IsExpired() const;

  std::string AuthToken, RefreshToken;
  // The account was made by this sign-in.
  bool Created = false;
  std::string UserId;
  // Unix seconds.
  std::int64_t ExpireTime = 0, RefreshExpireTime = 0;
};

}  // namespace NakamaHttp

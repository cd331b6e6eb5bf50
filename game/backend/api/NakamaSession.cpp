/*
 * Builds a session by decoding the middle part of each token: Read takes the user and the expiry
 * time from it, and IsExpired later compares that time with the clock.
 */
#include "game/backend/api/NakamaSession.h"

#include "engine/base/Clock.h"
#include "engine/base/Packing.h"
#include "engine/json/JsonValue.h"

namespace NakamaHttp {
namespace {

// The token's middle part; null when it can't be read.
engine::JsonValue Payload(std::string_view token) {
  // Without a dot, first is npos and first + 1 wraps to 0, so second is npos too. In "a.b.c" the
  // dots are at 1 and 3, which leaves "b".
  const std::size_t first = token.find('.'), second = token.find('.', first + 1);
  if (second == token.npos) return {};
  const auto text = engine::FromBase64Url(token.substr(first + 1, second - first - 1));
  auto payload = engine::JsonValue::Parse(text.value_or(""));
  return payload ? std::move(*payload) : engine::JsonValue();
}

}  // namespace

engine::Result<NakamaSession> NakamaSession::Read(std::string authToken, std::string refreshToken, bool created) {
  NakamaSession session;
  const engine::JsonValue payload = Payload(authToken);
  if (payload["uid"].IsNull() || !payload["exp"].IsNumber()) {
    return engine::Failure{"The session token names no user or no expiry time"};
  }
  session.UserId = payload["uid"].ToText();
  session.ExpireTime = payload["exp"].ToInt64();
  // Without a refresh token RefreshExpireTime stays 0.
  if (!refreshToken.empty()) {
    const engine::JsonValue refresh = Payload(refreshToken);
    if (!refresh["exp"].IsNumber()) return engine::Failure{"The refresh token names no expiry time"};
    session.RefreshExpireTime = refresh["exp"].ToInt64();
  }
  session.AuthToken = std::move(authToken);
  session.RefreshToken = std::move(refreshToken);
  session.Created = created;
  return session;
}

bool NakamaSession::IsExpired() const {
  // Looks at the session token alone: an expiry of 100 is not over at 100.0, but is at 100.5.
  return engine::Clock::UnixTime() > static_cast<double>(ExpireTime);
}

}  // namespace NakamaHttp

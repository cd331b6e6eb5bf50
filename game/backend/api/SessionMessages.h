// Signing in, sessions and the server's clock.
#pragma once

#include "game/backend/api/Message.h"

namespace NakamaHttp {

// The answer of every endpoint that signs a user in or renews a session.
struct Session {
  RECORD(Session);
  FIELD(Created, bool) = false;
  // JSON Web Tokens.
  TEXTS(Token, RefreshToken);
  TEXTS(UserId);
};

// The answer of the endpoints that return nothing.
struct Empty {
  RECORD(Empty);
};

// The identities by which players sign in; also the bodies of the link and unlink calls.
struct AccountDevice {
  RECORD(AccountDevice);
  OPTIONAL_TEXTS(Id);
};
struct AccountApple {
  RECORD(AccountApple);
  OPTIONAL_TEXTS(Token);
};
struct AccountEmail {
  RECORD(AccountEmail);
  OPTIONAL_TEXTS(Email, Password);
};
struct AccountFacebook {
  RECORD(AccountFacebook);
  OPTIONAL_TEXTS(Token);
};
struct AccountGoogle {
  RECORD(AccountGoogle);
  OPTIONAL_TEXTS(Token);
};
struct AccountRefresh {
  RECORD(AccountRefresh);
  OPTIONAL_TEXTS(Token);
};

struct AuthenticateDeviceRequest {
  RECORD(AuthenticateDeviceRequest);
  FIELD(Account, std::optional<AccountDevice>);
  // Whether an unknown device gets an account; the server's choice without a value.
  FIELD(Create, std::optional<bool>);
  OPTIONAL_TEXTS(ZandorId);
  // Hours.
  FIELD(UtcOffset, int) = 0;
  OPTIONAL_TEXTS(InstallSource);
};

struct AuthenticateAppleRequest {
  RECORD(AuthenticateAppleRequest);
  FIELD(Account, std::optional<AccountApple>);
  FIELD(Create, std::optional<bool>);
};
struct AuthenticateEmailRequest {
  RECORD(AuthenticateEmailRequest);
  FIELD(Account, std::optional<AccountEmail>);
  FIELD(Create, std::optional<bool>);
};
struct AuthenticateGoogleRequest {
  RECORD(AuthenticateGoogleRequest);
  FIELD(Account, std::optional<AccountGoogle>);
  FIELD(Create, std::optional<bool>);
};
struct AuthenticateFacebookRequest {
  RECORD(AuthenticateFacebookRequest);
  FIELD(Account, std::optional<AccountFacebook>);
  FIELD(Create, std::optional<bool>);
  FIELD(Sync, std::optional<bool>);
};
struct AuthenticateEmailRequestCodeRequest {
  RECORD(AuthenticateEmailRequestCodeRequest);
  OPTIONAL_TEXTS(Email);
  FIELD(Create, bool) = false;
};
struct AuthenticateEmailVerifyCodeRequest {
  RECORD(AuthenticateEmailVerifyCodeRequest);
  OPTIONAL_TEXTS(Email, Code);
  FIELD(Create, bool) = false;
};
struct AuthenticateGoogleWithCodeRequest {
  RECORD(AuthenticateGoogleWithCodeRequest);
  OPTIONAL_TEXTS(Code);
  FIELD(Create, std::optional<bool>);
};
struct SessionRefreshRequest {
  RECORD(SessionRefreshRequest);
  OPTIONAL_TEXTS(Token);
};

struct OnSessionInitReq {
  RECORD(OnSessionInitReq);
  OPTIONAL_TEXTS(Platform, Version, InstallSource);
};
struct OnSessionInitResp {
  RECORD(OnSessionInitResp);
};

struct ServerTime {
  RECORD(ServerTime);
  FIELD(EpochSeconds, std::int64_t) = 0;
};

}  // namespace NakamaHttp

// Accounts: linking and unlinking identities, merging, reading and deleting; what the server knows of a user's client.
#pragma once

#include "game/backend/api/SessionMessages.h"

namespace NakamaHttp {

// A publisher account id.
struct ZandorId {
  RECORD(ZandorId);
  OPTIONAL_TEXTS(Id);
};

// The three id lists hold plain texts; ZandorAccount below holds its ZandorIds as records instead.
struct User {
  RECORD(User);
  FIELD(BadgeIds, std::vector<std::string>);
  FIELD(DeviceIds, std::vector<std::string>);
  FIELD(ZandorIds, std::vector<std::string>);
  TEXTS(Id, DisplayName, CountryCode, AvatarId, AvatarUrl, FrameId, FacebookId, GoogleId, CreateTime, UpdateTime,
        AppleId);
};

struct Account {
  RECORD(Account);
  // Written with its namespace because the member User has the name of its type and hides it
  // inside this struct. The same holds for the other members here that are named like their type.
  FIELD(User, std::optional<NakamaHttp::User>);
  FIELD(Devices, std::vector<AccountDevice>);
  TEXTS(Email, DisableTime);
};

struct ZandorAccount {
  RECORD(ZandorAccount);
  FIELD(Account, std::optional<NakamaHttp::Account>);
  FIELD(ZandorIds, std::vector<ZandorId>);
};

struct UserId {
  RECORD(UserId);
  // A member can't have the name of its own class, hence the underscore. FIELD would send UserId_
  // as "user_id_", so the key is spelled out.
  STORED_AS(UserId_, "user_id", std::optional<std::string>);
};

struct LinkEmailRequestCodeRequest {
  RECORD(LinkEmailRequestCodeRequest);
  OPTIONAL_TEXTS(Email);
};
struct LinkEmailVerifyCodeRequest {
  RECORD(LinkEmailVerifyCodeRequest);
  OPTIONAL_TEXTS(Email, Code);
};
struct LinkGoogleWithCodeRequest {
  RECORD(LinkGoogleWithCodeRequest);
  OPTIONAL_TEXTS(Code);
};
struct LinkFacebookRequest {
  RECORD(LinkFacebookRequest);
  // An AccountFacebook, not the Account declared above. For an endpoint with Body::Account the
  // client sends this member alone as the body; Sync then travels only if the endpoint's query
  // names it.
  FIELD(Account, std::optional<AccountFacebook>);
  // Has three states: a request without a value is not the same as one that says false.
  FIELD(Sync, std::optional<bool>);
};

// The account of the token is merged into the one that sends the request.
struct MergeAccountRequest {
  RECORD(MergeAccountRequest);
  OPTIONAL_TEXTS(FromAccountSessionToken);
};
struct MergeAccountResponse {
  RECORD(MergeAccountResponse);
  FIELD(Account, std::optional<NakamaHttp::Account>);
};

// Without members: the message itself doesn't say which account is meant.
struct DeleteAccountRequest {
  RECORD(DeleteAccountRequest);
};
struct DeleteAccountResponse {
  RECORD(DeleteAccountResponse);
};

struct UpdateAccountRequest {
  RECORD(UpdateAccountRequest);
  OPTIONAL_TEXTS(DisplayName, AvatarUrl);
};

struct DeleteUserClientAttributesReq {
  RECORD(DeleteUserClientAttributesReq);
  OPTIONAL_TEXTS(UserId);
};
struct DeleteUserClientAttributesResp {
  RECORD(DeleteUserClientAttributesResp);
};

struct ClientPlatform {
  RECORD(ClientPlatform);
  TEXTS(Platform);
  // What follows the macro is the member's initializer; without it a fresh record would hold an
  // undefined number.
  FIELD(UpdatedUnix, int) = 0;
};
struct ClientVersion {
  RECORD(ClientVersion);
  TEXTS(Version);
  FIELD(UpdatedUnix, int) = 0;
};
struct ClientInstallSource {
  RECORD(ClientInstallSource);
  // Only the member's name is put into snake case, as "install_source_history"; the keys of the
  // map are data and don't pass through SnakeCase.
  FIELD(InstallSourceHistory, engine::OrderedMap<std::string, int>);
  TEXTS(InstallSource);
  FIELD(UpdatedUnix, int) = 0;
};
// Each part can be missing on its own, so look before reading one.
struct ClientAttributes {
  RECORD(ClientAttributes);
  FIELD(Platform, std::optional<ClientPlatform>);
  FIELD(Version, std::optional<ClientVersion>);
  FIELD(InstallSource, std::optional<ClientInstallSource>);
};

struct GetUserClientAttributesReq {
  RECORD(GetUserClientAttributesReq);
  OPTIONAL_TEXTS(UserId);
};
struct GetUserClientAttributesResp {
  RECORD(GetUserClientAttributesResp);
  FIELD(ClientAttributes, std::optional<NakamaHttp::ClientAttributes>);
  // A plain text, unlike the optional UserId of the request: here a missing id can't be told from
  // an empty one.
  TEXTS(UserId);
};

struct GetUserLastActiveTimeReq {
  RECORD(GetUserLastActiveTimeReq);
  OPTIONAL_TEXTS(UserId);
};
struct GetUserLastActiveTimeResp {
  RECORD(GetUserLastActiveTimeResp);
  TEXTS(UserId);
  FIELD(LastActiveTimeUnix, int) = 0;
};

}  // namespace NakamaHttp

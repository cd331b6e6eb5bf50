/*
 * Lists the message records of the game server's API for RECORD_TABLES, in groups by subject.
 * Every record of AccountMessages.h, FriendMessages.h and LeaderboardMessages.h is listed, the
 * empty ones too, and in the order of its header, so the two can be compared side by side. Enums
 * are not records and don't appear. Whoever adds a record to one of these headers adds its name
 * here as well.
 */
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/FriendMessages.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/backend/api/ServiceMessages.h"
#include "game/backend/api/StorageMessages.h"

namespace NakamaHttp {

// The names are written without their namespace, so the lists have to stay inside NakamaHttp.
// AccountDevice and AccountFacebook are also members of the account messages but are listed only
// here.
RECORD_TABLES(Session, Empty, AccountDevice, AccountApple, AccountEmail, AccountFacebook, AccountGoogle, AccountRefresh,
              AuthenticateDeviceRequest, AuthenticateAppleRequest, AuthenticateEmailRequest, AuthenticateGoogleRequest,
              AuthenticateFacebookRequest, AuthenticateEmailRequestCodeRequest, AuthenticateEmailVerifyCodeRequest,
              AuthenticateGoogleWithCodeRequest, SessionRefreshRequest, OnSessionInitReq, OnSessionInitResp,
              ServerTime);

RECORD_TABLES(ZandorId, User, Account, ZandorAccount, UserId, LinkEmailRequestCodeRequest, LinkEmailVerifyCodeRequest,
              LinkGoogleWithCodeRequest, LinkFacebookRequest, MergeAccountRequest, MergeAccountResponse,
              DeleteAccountRequest, DeleteAccountResponse, UpdateAccountRequest, DeleteUserClientAttributesReq,
              DeleteUserClientAttributesResp, ClientPlatform, ClientVersion, ClientInstallSource, ClientAttributes,
              GetUserClientAttributesReq, GetUserClientAttributesResp, GetUserLastActiveTimeReq,
              GetUserLastActiveTimeResp);

// The Json variants are types of their own beside the plain ones, so each needs its own entry.
RECORD_TABLES(ReadStorageObjectId, ReadStorageObjectsRequest, StorageObject, StorageObjects, WriteStorageObject,
              WriteStorageObjectsRequest, StorageObjectAck, StorageObjectAcks, StorageObjectJson, StorageObjectsJson,
              WriteStorageObjectJson, WriteStorageObjectsJsonRequest, DeleteStorageObjectId,
              DeleteStorageObjectsRequest);

// PlayerData is also part of the friend and leaderboard messages; it is listed once, here, and not
// again in their groups.
RECORD_TABLES(Badge, NameOverride, FrameOverride, GuildData, PlayerData, GetPlayerProfileReq, GetPlayerProfileResp,
              GetPlayerProfilesReq, GetPlayerProfilesResp, UpdatePlayerProfileReq, UpdatePlayerProfileResp,
              UpdatePlayerProfileBadgeReq, UpdatePlayerProfileBadgeResp);

// Operator is missing because it is an enum.
RECORD_TABLES(ListLeaderboardRecordsRequest, ListLeaderboardRecordsAroundOwnerRequest, LeaderboardPlayerDataRecord,
              LeaderboardPlayerDataRecordList, LeaderboardRecord, LeaderboardRecordList, WriteLeaderboardRecordRequest,
              DeleteLeaderboardRecordRequest, CreateLeaderboard, Leaderboard, LeaderboardList);

// The pairs from AcceptFriendRequest to RemoveFriend come out of FRIEND_ACTION, so a search for
// their full names finds no declaration in the header.
RECORD_TABLES(Friend, FriendData, GetFriendsReq, GetFriendsResp, SendFriendRequestReq, SendFriendRequestResp,
              AcceptFriendRequestReq, AcceptFriendRequestResp, RejectFriendRequestReq, RejectFriendRequestResp,
              CancelFriendRequestReq, CancelFriendRequestResp, RemoveFriendReq, RemoveFriendResp, FriendStatusData,
              LobbyData, RankedTeam, MatchMakingData, TimingData, EventData, RewardItems);

// Messages that belong to none of the subjects above.
RECORD_TABLES(GetZandorTuneConfigReq, GetZandorTuneConfigResp, SetZandorTuneConfigReq, SetZandorTuneConfigResp,
              CodegenEchoSubMessage, CodegenEchoMessage, Rpc, GenericRpcMessageContainer, EchoResponse, SleepReq,
              StringValue);

}  // namespace NakamaHttp

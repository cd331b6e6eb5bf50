// Friends, and the social messages that the server's API declares beside them.
#pragma once

#include "game/backend/api/ProfileMessages.h"

namespace NakamaHttp {

NAMED_ENUM(FriendStatus, NOT_FRIEND, FRIEND, INCOMING_REQUEST, OUTGOING_REQUEST);
// The names repeat their enum's name, so FRIEND_ACTION below has to spell them out in full.
NAMED_ENUM(FriendActionStatus, FRIEND_ACTION_STATUS_SUCCESS, FRIEND_ACTION_STATUS_FAILURE);
// What came of a request that was sent. FriendRequestStatus below shares names with it, such as
// REQUESTER_HAS_TOO_MANY_FRIENDS, which works because each name belongs to its own enum; the
// values are not interchangeable.
NAMED_ENUM(SendFriendRequestStatus, SUCCESS, FAILURE, REQUESTER_HAS_TOO_MANY_FRIENDS, REQUESTEE_HAS_TOO_MANY_FRIENDS,
           REQUESTER_SENT_TOO_MANY_REQUESTS);
NAMED_ENUM(FriendRequestStatus, CANT_REQUEST, CAN_REQUEST, REQUESTER_HAS_TOO_MANY_FRIENDS,
           REQUESTEE_HAS_TOO_MANY_FRIENDS, ALREADY_CONNECTED);
NAMED_ENUM(LobbyState, OPEN, CLOSED);

struct Friend {
  RECORD(Friend);
  FIELD(Player, std::optional<PlayerData>);
  FIELD(CreatedAtUnix, int) = 0;
  // Starts at NOT_FRIEND, so a record that nobody has filled doesn't pass for a friend.
  FIELD(Status, FriendStatus) = FriendStatus::NOT_FRIEND;
};
struct FriendData {
  RECORD(FriendData);
  FIELD(Friends, std::vector<Friend>);
};

struct GetFriendsReq {
  RECORD(GetFriendsReq);
};
struct GetFriendsResp {
  RECORD(GetFriendsResp);
  // Without a value there is no list at all, which differs from a FriendData whose Friends are
  // empty.
  FIELD(Data, std::optional<FriendData>);
};

// The five actions: each names the other user, and is answered with its outcome and the list as it then stands.
struct SendFriendRequestReq {
  RECORD(SendFriendRequestReq);
  OPTIONAL_TEXTS(UserId);
};
// Stands outside FRIEND_ACTION because its Status has an enum of its own, with the reasons why a
// request was turned down.
struct SendFriendRequestResp {
  RECORD(SendFriendRequestResp);
  FIELD(Data, std::optional<FriendData>);
  // For the client any answer that can be read is a success, whatever stands here: the success
  // callback also gets a FAILURE, so callers have to look at Status themselves.
  FIELD(Status, SendFriendRequestStatus) = SendFriendRequestStatus::SUCCESS;
};
// Declares the request and the answer of one action: FRIEND_ACTION(RemoveFriend) makes
// RemoveFriendReq and RemoveFriendResp. The last brace has no semicolon, as each use brings its
// own. The macro doesn't register the types; both names also go by hand into the list in
// Messages.cpp.
#define FRIEND_ACTION(Name)                                                               \
  struct Name##Req {                                                                      \
    RECORD(Name##Req);                                                                    \
    OPTIONAL_TEXTS(UserId);                                                               \
  };                                                                                      \
  struct Name##Resp {                                                                     \
    RECORD(Name##Resp);                                                                   \
    FIELD(Data, std::optional<FriendData>);                                               \
    FIELD(Status, FriendActionStatus) = FriendActionStatus::FRIEND_ACTION_STATUS_SUCCESS; \
  }
FRIEND_ACTION(AcceptFriendRequest);
FRIEND_ACTION(RejectFriendRequest);
FRIEND_ACTION(CancelFriendRequest);
FRIEND_ACTION(RemoveFriend);
#undef FRIEND_ACTION

struct FriendStatusData {
  RECORD(FriendStatusData);
  // The namespace is needed because the member hides the enum of the same name inside this struct;
  // FriendRequestStatus and EventData's TimingData need it too.
  FIELD(FriendStatus, NakamaHttp::FriendStatus) = NakamaHttp::FriendStatus::NOT_FRIEND;
  FIELD(FriendSinceUnix, int) = 0;
  // Starts at the refusing value, so a record that nobody has filled doesn't offer to send a
  // request.
  FIELD(FriendRequestStatus, NakamaHttp::FriendRequestStatus) = NakamaHttp::FriendRequestStatus::CANT_REQUEST;
};
struct LobbyData {
  RECORD(LobbyData);
  // Can be missing, so look before reading; the members are a list of their own.
  FIELD(Creator, std::optional<PlayerData>);
  FIELD(JoinedMembers, std::vector<PlayerData>);
  TEXTS(Id, InstanceId, FeatureId);
  FIELD(CreatedUnix, int) = 0;
  FIELD(ExpiresUnix, int) = 0;
  FIELD(Joined, bool) = false;
  FIELD(State, LobbyState) = LobbyState::OPEN;
};
// The single Player and the list of Players are separate members, sent as "player" and "players".
struct RankedTeam {
  RECORD(RankedTeam);
  FIELD(Player, std::optional<PlayerData>);
  FIELD(Players, std::vector<PlayerData>);
  TEXTS(TeamId);
};
struct MatchMakingData {
  RECORD(MatchMakingData);
  FIELD(SecsUntilAutofill, int) = 0;
};
struct TimingData {
  RECORD(TimingData);
  FIELD(StartDeltaSeconds, int) = 0;
  FIELD(EndDeltaSeconds, int) = 0;
};
struct EventData {
  RECORD(EventData);
  FIELD(TimingData, std::optional<NakamaHttp::TimingData>);
  TEXTS(InstanceId);
};
struct RewardItems {
  RECORD(RewardItems);
  // The keys are data and keep their spelling; only the member's name turns into
  // "reward_to_count".
  FIELD(RewardToCount, engine::OrderedMap<std::string, int>);
};

}  // namespace NakamaHttp

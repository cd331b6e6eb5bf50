// Players as the server shows them to others.
#pragma once

#include "game/backend/api/Message.h"

namespace NakamaHttp {

NAMED_ENUM(SubscriptionType, NO_SUB, GOLD, ELITE);

struct Badge {
  RECORD(Badge);
  FIELD(BestPosition, int) = 0;
  FIELD(Counter, int) = 0;
  TEXTS(CampaignId);
  FIELD(Tier, int) = 0;
};

struct NameOverride {
  RECORD(NameOverride);
  FIELD(Values, std::vector<std::string>);
};
struct FrameOverride {
  RECORD(FrameOverride);
  FIELD(Values, std::vector<std::string>);
};
struct GuildData {
  RECORD(GuildData);
  FIELD(NameOverride, std::optional<NakamaHttp::NameOverride>);
  FIELD(FrameOverride, std::optional<NakamaHttp::FrameOverride>);
  TEXTS(Id, Name, Logo);
};

// Names and ids come from other players: show them without markup and look ids up before use.
struct PlayerData {
  RECORD(PlayerData);
  FIELD(Badge, std::optional<NakamaHttp::Badge>);
  FIELD(Guild, std::optional<GuildData>);
  FIELD(BadgeIds, std::vector<std::string>);
  // The display name is the player's name and portrait id, joined by "_".
  TEXTS(UserId, DisplayName, AvatarUrl, AvatarId);
  // In a leaderboard the row's score and its place from 1; -1 stands for an unknown place.
  FIELD(Points, int) = 0;
  FIELD(PositionInRanking, int) = 0;
  TEXTS(CountryCode);
  FIELD(SubscriptionType, NakamaHttp::SubscriptionType) = NakamaHttp::SubscriptionType::NO_SUB;
  TEXTS(FrameId);
  FIELD(Online, bool) = false;
  FIELD(LastActiveUnix, int) = 0;
};

struct GetPlayerProfileReq {
  RECORD(GetPlayerProfileReq);
};
struct GetPlayerProfileResp {
  RECORD(GetPlayerProfileResp);
  FIELD(PlayerProfile, std::optional<PlayerData>);
};

struct GetPlayerProfilesReq {
  RECORD(GetPlayerProfilesReq);
  FIELD(UserIds, std::vector<std::string>);
};
struct GetPlayerProfilesResp {
  RECORD(GetPlayerProfilesResp);
  FIELD(PlayerProfiles, engine::OrderedMap<std::string, PlayerData>);
};

NAMED_ENUM(UpdatePlayerProfileResult, SUCCESS, INVALID_DISPLAY_NAME, INVALID_COUNTRY_CODE);
struct UpdatePlayerProfileReq {
  RECORD(UpdatePlayerProfileReq);
  FIELD(BadgeIds, std::vector<std::string>);
  OPTIONAL_TEXTS(DisplayName, AvatarId, AvatarUrl, CountryCode, FrameId);
};
struct UpdatePlayerProfileResp {
  RECORD(UpdatePlayerProfileResp);
  FIELD(PlayerProfile, std::optional<PlayerData>);
  FIELD(Result, UpdatePlayerProfileResult) = UpdatePlayerProfileResult::SUCCESS;
};

struct UpdatePlayerProfileBadgeReq {
  RECORD(UpdatePlayerProfileBadgeReq);
  OPTIONAL_TEXTS(UserId);
  FIELD(BestPosition, int) = 0;
  OPTIONAL_TEXTS(CampaignId);
  FIELD(Tier, int) = 0;
};
struct UpdatePlayerProfileBadgeResp {
  RECORD(UpdatePlayerProfileBadgeResp);
};

}  // namespace NakamaHttp

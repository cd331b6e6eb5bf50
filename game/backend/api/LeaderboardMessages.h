// Rankings, as rows with the players' profiles or bare.
#pragma once

#include "game/backend/api/ProfileMessages.h"

namespace NakamaHttp {

struct ListLeaderboardRecordsRequest {
  RECORD(ListLeaderboardRecordsRequest);
  // Users whose own rows the answer also holds, as OwnerRecords.
  FIELD(OwnerIds, std::vector<std::string>);
  OPTIONAL_TEXTS(LeaderboardId);
  // A plain number that starts at 0 and can't be left unset, unlike the Limit of the request
  // below.
  FIELD(Limit, int) = 0;
  FIELD(Offset, int) = 0;
};
struct ListLeaderboardRecordsAroundOwnerRequest {
  RECORD(ListLeaderboardRecordsAroundOwnerRequest);
  OPTIONAL_TEXTS(LeaderboardId);
  FIELD(Limit, std::optional<int>);
  OPTIONAL_TEXTS(OwnerId);
};

// Carries no score or rank of its own beside the PlayerData; the bare LeaderboardRecord has both.
struct LeaderboardPlayerDataRecord {
  RECORD(LeaderboardPlayerDataRecord);
  FIELD(PlayerData, std::optional<NakamaHttp::PlayerData>);
  TEXTS(LeaderboardId);
};
struct LeaderboardPlayerDataRecordList {
  RECORD(LeaderboardPlayerDataRecordList);
  FIELD(Records, std::vector<LeaderboardPlayerDataRecord>);
  // Rows of the users named in OwnerIds, kept apart from those in Records.
  FIELD(OwnerRecords, std::vector<LeaderboardPlayerDataRecord>);
  FIELD(Total, int) = 0;
};

struct LeaderboardRecord {
  RECORD(LeaderboardRecord);
  TEXTS(LeaderboardId, OwnerId);
  FIELD(Score, int) = 0;
  FIELD(Rank, int) = 0;
};
struct LeaderboardRecordList {
  RECORD(LeaderboardRecordList);
  FIELD(Records, std::vector<LeaderboardRecord>);
  FIELD(OwnerRecords, std::vector<LeaderboardRecord>);
  FIELD(Total, int) = 0;
};

// Names no owner, unlike the LeaderboardRecord rows that come back.
struct WriteLeaderboardRecordRequest {
  RECORD(WriteLeaderboardRecordRequest);
  OPTIONAL_TEXTS(LeaderboardId);
  FIELD(Score, int) = 0;
};
struct DeleteLeaderboardRecordRequest {
  RECORD(DeleteLeaderboardRecordRequest);
  OPTIONAL_TEXTS(LeaderboardId);
};

// What a new score does to the one before it.
NAMED_ENUM(Operator, NO_OVERRIDE, BEST, SET, INCREMENT, DECREMENT);
struct CreateLeaderboard {
  RECORD(CreateLeaderboard);
  // Operator is a text here, while Leaderboard below holds the enum. Nothing in this struct checks
  // the text against the enum's names.
  OPTIONAL_TEXTS(Id, Operator, Title);
};
struct Leaderboard {
  RECORD(Leaderboard);
  TEXTS(Id);
  // Written with its namespace because the member hides the enum of the same name.
  FIELD(Operator, NakamaHttp::Operator) = NakamaHttp::Operator::NO_OVERRIDE;
  TEXTS(Title);
};
struct LeaderboardList {
  RECORD(LeaderboardList);
  FIELD(Leaderboards, std::vector<Leaderboard>);
  TEXTS(Cursor);
};

}  // namespace NakamaHttp

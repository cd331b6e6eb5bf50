// Leaderboards. A board is made when it is first asked for and already holds rivals, so that a player alone on this
// machine has somebody to climb past.
#include <charconv>

#include "engine/base/Regex.h"
#include "server/Endpoint.h"
#include "server/Profile.h"

namespace server {
namespace {

using engine::JsonValue;

constexpr const char* kRivals[] = {
    "Aria",    "Bram",  "Cosima",  "Dario",  "Elspeth", "Fenna",  "Gideon", "Hesper",  "Ivo",    "Juna",
    "Kestrel", "Leif",  "Maren",   "Nils",   "Odette",  "Piers",  "Quill",  "Runa",    "Soren",  "Tamsin",
    "Ulric",   "Vesna", "Wren",    "Xenia",  "Yorick",  "Zelda",  "Anouk",  "Bastian", "Calla",  "Dov",
    "Emrys",   "Freya", "Galen",   "Hollis", "Isolde",  "Jasper", "Kaja",   "Lorcan",  "Mirela", "Nerys",
    "Orson",   "Petra", "Quentin", "Rowan",  "Sable",   "Thane",  "Una",    "Viggo",   "Willa",  "Ysolt"};
// Cards whose portraits everybody can show.
constexpr int kFirstPortrait = 1002, kPortraits = 12;

constexpr int kLongestList = 100;

// The same for a board at every installation: spread from 1 to the ceiling, dense below and thin at the top.
int RivalPoints(const std::string& board, int rival, int ceiling) {
  std::uint32_t hash = 2166136261u;
  for (const unsigned char letter : board + "/" + kRivals[rival]) hash = (hash ^ letter) * 16777619u;
  hash ^= hash >> 15;
  const double height = (hash % 10007) / 10006.0;
  return 1 + static_cast<int>(height * height * (ceiling - 1) + 0.5);
}

void AddRivals(const Call& call, const std::string& board, const std::string& scores) {
  for (int i = 0; i < static_cast<int>(std::size(kRivals)); ++i) {
    call.database.Do(
        "INSERT INTO board_rows(board, owner, name, points) VALUES(?, ?, ?, ?) "
        "ON CONFLICT DO UPDATE SET points = points + excluded.points",
        board, std::string("rival-") + kRivals[i],
        std::string(kRivals[i]) + "_" + std::to_string(kFirstPortrait + (i * 7 + 2) % kPortraits),
        RivalPoints(scores, i, call.settings.clashCeiling));
  }
}

bool MakeBoard(const Call& call, const std::string& board) {
  return call.database.Do("INSERT OR IGNORE INTO boards(id) VALUES(?)", board) > 0;
}

void EnsureBoard(const Call& call, const std::string& board) {
  if (board.size() > 100) throw Refusal{400, 3, "The leaderboard's name is too long"};
  if (!MakeBoard(call, board)) return;
  AddRivals(call, board, board);
  // Rivals take part in a season by its clashes, as the player does: their season score is the sum of their clash
  // scores, and so never above what can be reached so far. The first clash is what a season's board begins with.
  static const engine::Regex clashName(R"(^(.+)_WeeklyClash(\d+)B\z)");
  const engine::Regex::Match clash = clashName.Find(board);
  if (!clash) return;
  const std::string season = std::string(clash[1]) + "B";
  if (MakeBoard(call, season) || clash[2] != "1") AddRivals(call, season, board);
}

constexpr const char* kRanking = R"(
SELECT owner, board_rows.name, accounts.profile, points, position FROM
  (SELECT *, ROW_NUMBER() OVER (ORDER BY points DESC, owner) AS position FROM board_rows WHERE board = ?1) AS board_rows
  LEFT JOIN accounts ON accounts.id = account
  WHERE position > ?2 AND position <= ?2 + ?3 OR owner = ?4
  ORDER BY position)";

struct Ranks {
  JsonValue::List records;
  // The row of one owner; empty when there is none.
  JsonValue::List owner;
};

Ranks Read(const Call& call, const std::string& board, std::int64_t offset, std::int64_t limit,
           const std::string& owner) {
  Ranks result;
  auto row = call.database.Ask(kRanking, board, offset, limit, owner);
  while (row.Next()) {
    JsonObject player = Profile(row.Text(0), row.IsNull(2) ? std::string_view("{}") : row.Text(2));
    if (!row.IsNull(1)) player["display_name"] = row.Text(1);
    player["points"] = row.Int(3);
    player["position_in_ranking"] = row.Int(4);
    JsonValue record(JsonObject{{"player_data", std::move(player)}, {"leaderboard_id", board}});
    if (row.Text(0) == owner) result.owner.push_back(record);
    if (row.Int(4) > offset && row.Int(4) <= offset + limit) result.records.push_back(std::move(record));
  }
  return result;
}

std::int64_t Number(const Call& call, const char* key, std::int64_t otherwise) {
  const std::string text = call.Query(key);
  std::int64_t number = otherwise;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return std::max<std::int64_t>(number, 0);
}

std::int64_t Limit(const Call& call) {
  return std::min<std::int64_t>(Number(call, "limit", 10), kLongestList);
}

std::int64_t Count(const Call& call, const std::string& board) {
  auto row = call.database.Ask("SELECT COUNT(*) FROM board_rows WHERE board = ?", board);
  row.Next();
  return row.Int(0);
}

JsonObject Answer(const Call& call, const std::string& board, JsonValue::List records, JsonValue::List owners) {
  return {{"records", std::move(records)}, {"owner_records", std::move(owners)}, {"total", Count(call, board)}};
}

JsonObject List(Call& call) {
  const std::string board(call.path[0]);
  EnsureBoard(call, board);
  Ranks top = Read(call, board, Number(call, "offset", 0), Limit(call), "");
  JsonValue::List owners;
  const auto [first, last] = call.request.query.equal_range("owner_ids");
  int asked = 0;
  for (auto owner = first; owner != last && asked < kLongestList; ++owner, ++asked) {
    for (JsonValue& record : Read(call, board, 0, 0, owner->second).owner) owners.push_back(std::move(record));
  }
  return Answer(call, board, std::move(top.records), std::move(owners));
}

JsonObject ListAroundOwner(Call& call) {
  const std::string board(call.path[0]), owner(call.path[1]);
  EnsureBoard(call, board);
  Ranks own = Read(call, board, 0, 0, owner);
  const std::int64_t limit = Limit(call), count = Count(call, board);
  // Whoever has no points yet finds opponents at the lower end.
  const std::int64_t position =
      own.owner.empty() ? count : own.owner[0]["player_data"]["position_in_ranking"].ToInt64();
  // The owner in the middle, but for the two ends of the ranking.
  const std::int64_t last = std::max<std::int64_t>(count - limit, 0);
  const std::int64_t offset = std::clamp<std::int64_t>(position - 1 - limit / 2, 0, last);
  return Answer(call, board, Read(call, board, offset, limit, "").records, std::move(own.owner));
}

JsonObject WriteRecord(Call& call) {
  const std::string& board = call.Text("leaderboard_id");
  EnsureBoard(call, board);
  // Clients send totals, so the latest score replaces the one before.
  const int score = call.body["score"].ToInt();
  call.database.Do(
      "INSERT INTO board_rows(board, owner, account, points) VALUES(?1, ?2, ?2, ?3) "
      "ON CONFLICT DO UPDATE SET points = excluded.points",
      board, call.account, score);
  const Ranks own = Read(call, board, 0, 0, call.account);
  return {{"leaderboard_id", board},
          {"owner_id", call.account},
          {"score", score},
          {"rank", own.owner[0]["player_data"]["position_in_ranking"]}};
}

const Family family{
    {"GET", "/v2/leaderboard/player_data/*", Access::Session, List},
    {"GET", "/v2/leaderboard/player_data/*/owner/*", Access::Session, ListAroundOwner},
    {"POST", "/v2/leaderboard/record/write", Access::Session, WriteRecord},
};

}  // namespace
}  // namespace server

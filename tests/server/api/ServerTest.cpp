/*
 * Runs a game server inside the test process and talks to it as a client would, with HTTP over its
 * socket file. The fixture gives each test a folder of its own and a clock that moves only when
 * the test moves it. Requests go through one sending method; thin helpers above it add the server
 * key, with which a device signs in, or the session token that signing in returns. Tests that need
 * a restart call Start again, which opens the same database file anew.
 */
#include <sys/stat.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/json/JsonValue.h"
#include "server/GameServer.h"
#include "tests/kit/ServerClient.h"

namespace {

using engine::JsonValue;
using testing::ElementsAre;

// Without an answer the status stays 0, which matches none of the statuses that the tests expect.
struct Reply {
  int status = 0;
  JsonValue json;
  httplib::Headers headers;
  int Code() const { return json["code"].ToInt(); }
};

class ServerTest : public testing::Test {
 protected:
  // The process id and the test's name keep tests that run at the same time apart. A folder left
  // by an earlier process with the same id is removed first, so the server begins without a file.
  ServerTest() {
    folder_ = std::filesystem::temp_directory_path() / ("server-" + std::to_string(getpid()) + "-" +
                                                        testing::UnitTest::GetInstance()->current_test_info()->name());
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    Start();
  }
  ~ServerTest() override {
    // The server goes first, since it still works with the files in the folder.
    server_.reset();
    std::filesystem::remove_all(folder_);
  }

  std::string File() const { return folder_ / "server.db"; }
  void Start() {
    // Without this, make_unique would build the new server while the old one still had the file
    // open. It also leaves the pointer empty when the new server throws.
    server_.reset();
    // The server asks for the time through this lambda, so a test that changes now_ moves the
    // server's clock at once, without a restart. The lambda holds the fixture's address, so the
    // server must not outlive the fixture.
    server_ = std::make_unique<server::GameServer>(File(), server::Settings{40, [this] { return now_.load(); }});
  }

  // Makes a new connection for each request and shares no client, which lets several threads call
  // it at once. An answer that is not JSON fails the test, but the reply still comes back with an
  // empty value, so the caller's own checks run too.
  Reply Send(const std::string& method, const std::string& address, const std::string& body = "",
             httplib::Headers headers = {}) {
    kit::ServerClient client(server_->SocketFile());
    httplib::Request request;
    request.method = method;
    request.path = address;
    request.headers = std::move(headers);
    request.body = body;
    const auto result = client.send(request);
    if (!result) return {};
    auto json = JsonValue::Parse(result->body);
    EXPECT_TRUE(json) << result->body;
    return {result->status, json ? *json : JsonValue(), result->headers};
  }
  // Basic authentication with the server key as the user name and nothing after the colon. The key
  // is asked of the running server each time, so it also fits after a restart that made a new one.
  std::string Key() const { return "Basic " + engine::Base64(server_->ServerKey() + ":"); }
  Reply WithKey(const std::string& address, const std::string& body) {
    return Send("POST", address, body, {{"Authorization", Key()}});
  }
  // The session token of a device's account.
  std::string SignIn(const std::string& device) {
    // The device is pasted into the JSON as it stands, so it must not hold quotes or backslashes.
    // The same device leads to the same account again.
    return WithKey("/v2/account/authenticate/device?utc_offset=1&", R"({"id":")" + device + "\"}")
        .json["token"]
        .ToText();
  }
  // The body is sent as given; a test that wants an object without fields has to pass a pair of
  // braces itself.
  Reply As(const std::string& token, const std::string& method, const std::string& address,
           const std::string& body = "") {
    return Send(method, address, body, {{"Authorization", "Bearer " + token}});
  }
  std::string UserOf(const std::string& token) {
    return As(token, "POST", "/v2/player_profile", "{}").json["player_profile"]["user_id"].ToText();
  }

  // A missing version is left out of the request.
  Reply Write(const std::string& token, const std::string& value, const char* version) {
    // Built as a JSON value instead of pasted together, so that quoting is left to the writer.
    JsonValue::Object object{{"collection", "PlayerData"}, {"key", "PlayerCoreData"}, {"value", value}};
    if (version) object["version"] = version;
    return As(token, "PUT", "/v2/storage",
              JsonValue(JsonValue::Object{{"objects", JsonValue::List{std::move(object)}}}).Write());
  }
  // Gives the list of found objects, which has no entries when nothing was stored. It names the
  // same collection and key as Write, so the two belong together.
  JsonValue Read(const std::string& token) {
    return As(token, "POST", "/v2/storage", R"({"object_ids":[{"collection":"PlayerData","key":"PlayerCoreData"}]})")
        .json["objects"];
  }

  // This is 2023-11-14 22:13:20 UTC, and some tests compare whole dates with it, so another start
  // value breaks them. It is atomic because the server may read it on its own threads while a test
  // changes it.
  std::atomic<std::int64_t> now_ = 1'700'000'000;
  std::filesystem::path folder_;
  std::unique_ptr<server::GameServer> server_;
};

// The first account collects an e-mail and a Google identity, the second tries in vain to take
// them, and then the second takes over the first as a whole. The order matters: each step checks
// what the earlier ones left.
TEST_F(ServerTest, IdentitiesLeadToTheirAccountsAndMergeWithTheirRecordsApart) {
  const std::string email = R"({"email":"a@b.c","password":"secret"})", google = R"({"code":"profile 1"})";
  const std::string first = SignIn("device 1"), second = SignIn("device 2");
  EXPECT_EQ(UserOf(first), UserOf(SignIn("device 1")));
  EXPECT_NE(UserOf(first), UserOf(second));

  // Nobody has this address yet, and with create=false the server must say so instead of making an
  // account.
  EXPECT_EQ(WithKey("/v2/account/authenticate/email?create=false&", email).Code(), 5);
  EXPECT_EQ(As(first, "POST", "/v2/account/link/email", email).status, 200);
  // Linking the same identity to the same account again succeeds, so a client may repeat a request
  // whose answer it lost.
  EXPECT_EQ(As(first, "POST", "/v2/account/link/email", email).status, 200);
  EXPECT_EQ(As(first, "POST", "/v2/account/link/google/code", google).status, 200);
  // Both identities belong to the first account by now, so the second gets code 6 for either.
  EXPECT_EQ(As(second, "POST", "/v2/account/link/email", email).Code(), 6);
  EXPECT_EQ(As(second, "POST", "/v2/account/link/google/code", google).Code(), 6);
  const Reply wrong = WithKey("/v2/account/authenticate/email", R"({"email":"a@b.c","password":"guess"})");
  EXPECT_EQ(std::pair(wrong.status, wrong.Code()), std::pair(403, 7));

  // Only the caller's own identity can be taken off.
  EXPECT_EQ(As(second, "POST", "/v2/account/unlink/google", R"({"token":""})").status, 200);
  // The unlinking above was answered with 200 although the second account had no such identity;
  // here the first account must still have its own.
  EXPECT_EQ(WithKey("/v2/account/authenticate/google/code", google).json["user_id"].ToText(), UserOf(first));

  // Both accounts store the same object, so the merge has to choose between two values.
  Write(first, "old account", "");
  Write(second, "new account", "");
  const std::string board = "/v2/leaderboard/player_data/Season1_WeeklyClash1B";
  const auto players = [&] { return As(second, "GET", board).json["total"].ToInt(); };
  // Counted before the first account has a score: the score must add one player, and the merge
  // must take that one away again.
  const int before = players();
  As(first, "POST", "/v2/leaderboard/record/write", R"({"leaderboard_id":"Season1_WeeklyClash1B","score":9})");
  EXPECT_EQ(players(), before + 1);
  // The caller is the account that stays; the one named in the body is dissolved. The user's id is
  // noted now to compare with afterwards.
  const std::string keeper = UserOf(second), merge = R"({"from_account_session_token":")" + first + "\"}";
  EXPECT_EQ(As(second, "POST", "/v2/account/merge", R"({"from_account_session_token":"x.y.z"})").Code(), 7);
  EXPECT_EQ(As(second, "POST", "/v2/account/merge", merge).status, 200);
  EXPECT_EQ(As(second, "POST", "/v2/account/merge", merge).status, 200) << "asked again after a lost answer";
  EXPECT_EQ(As(first, "POST", "/v2/player_profile", "{}").status, 401) << "the merged account's sessions end";
  // Identities of the dissolved account, its e-mail and its device, now lead to the one that
  // stayed.
  EXPECT_EQ(WithKey("/v2/account/authenticate/email?create=false&", email).json["user_id"].ToText(), keeper);
  EXPECT_EQ(UserOf(SignIn("device 1")), keeper);
  EXPECT_EQ(Read(second)[0]["value"].ToText(), "new account");
  EXPECT_EQ(players(), before) << "nobody competes with himself";

  // Deleting ends the account's session and frees the e-mail address, even though that came to it
  // only by the merge.
  EXPECT_EQ(As(second, "POST", "/v2/account/delete", "{}").status, 200);
  EXPECT_EQ(As(second, "POST", "/v2/player_profile", "{}").Code(), 16);
  EXPECT_EQ(WithKey("/v2/account/authenticate/email?create=false&", email).Code(), 5);
}

TEST_F(ServerTest, SessionsAreSignedAndEnd) {
  const std::string token = SignIn("device");
  std::string forged = token;
  // Flips the lowest bit of the fifth character after the first dot and leaves the rest as it was,
  // so the token has its usual length and form but no longer fits its signature.
  forged[token.find('.') + 5] ^= 1;
  EXPECT_EQ(As(forged, "POST", "/v2/player_profile", "{}").status, 401);
  EXPECT_EQ(As("", "POST", "/v2/player_profile", "{}").status, 401);
  // A wrong server key must not look like an ended session, which would start the next sign-in.
  EXPECT_EQ(Send("POST", "/v2/account/authenticate/device", R"({"id":"x"})").status, 403);
  // A day later the token is refused although nobody signed out; only the clock has moved.
  now_ += 24 * 60 * 60;
  EXPECT_EQ(As(token, "POST", "/v2/player_profile", "{}").Code(), 16);
}

TEST_F(ServerTest, AWriteMustKnowTheVersionItReplaces) {
  const std::string token = SignIn("device");
  const auto version = [&] { return Read(token)[0]["version"].ToText(); };
  EXPECT_EQ(Read(token).AsList()->size(), 0u);
  // Nothing is stored yet, so there is nothing to replace and even an unknown version is accepted.
  EXPECT_EQ(Write(token, "a", "from a lost file").status, 200);

  const std::string first = version();
  // The version in the answer must be the one a later read gives, or the client's next write would
  // be refused.
  EXPECT_EQ(Write(token, "b", first.c_str()).json["acks"][0]["version"].ToText(), version());
  EXPECT_NE(version(), first);
  EXPECT_EQ(Write(token, "b", first.c_str()).status, 200) << "the same again, after a lost answer";
  // The value differs from the stored one here, so unlike the repeated write above this one would
  // overwrite newer data and is refused.
  for (const char* stale : {first.c_str(), ""}) {
    const Reply refused = Write(token, "fresh defaults", stale);
    EXPECT_EQ(std::pair(refused.status, refused.Code()), std::pair(400, 3));
  }
  // A write that names no version replaces whatever is there.
  EXPECT_EQ(Write(token, "c", nullptr).status, 200);
  EXPECT_EQ(Read(token)[0]["value"].ToText(), "c");
  EXPECT_EQ(Read(token)[0]["update_time"].ToText(), "2023-11-14T22:13:20Z");
  // Naming another user's object is refused outright, not answered with an empty list.
  EXPECT_EQ(As(token, "POST", "/v2/storage",
               R"({"object_ids":[{"collection":"PlayerData","key":"PlayerCoreData","user_id":"other"}]})")
                .status,
            403);

  // All of a request's objects are written, or none.
  const std::string two = R"({"objects":[{"collection":"PlayerData","key":"new","value":"n"},)"
                          R"({"collection":"PlayerData","key":"PlayerCoreData","value":"d","version":"x"}]})";
  // The second object names a wrong version, so the first, which is fine by itself, must not be
  // stored either.
  EXPECT_EQ(As(token, "PUT", "/v2/storage", two).Code(), 3);
  EXPECT_EQ(As(token, "POST", "/v2/storage", R"({"object_ids":[{"collection":"PlayerData","key":"new"}]})")
                .json["objects"]
                .AsList()
                ->size(),
            0u);
}

TEST_F(ServerTest, BoardsHoldRivalsAndRankThePlayer) {
  const std::string token = SignIn("device"), user = UserOf(token);
  // Two updates with different fields: the name from the first must outlast the second, as the
  // check for Me_1003 further down shows.
  As(token, "POST", "/v2/player_profile/update", R"({"badge_ids":[],"display_name":"Me_1003"})");
  As(token, "POST", "/v2/player_profile/update", R"({"country_code":"NO"})");
  const std::string clash = "/v2/leaderboard/player_data/Season3_WeeklyClash2B", around = clash + "/owner/" + user;

  // Asked before the player has any score, so there is no record of his own, yet the list around
  // him is filled.
  const JsonValue lowest = As(token, "GET", around + "?limit=10&").json;
  EXPECT_EQ(lowest["owner_records"].AsList()->size(), 0u);
  EXPECT_EQ(lowest["records"].AsList()->size(), 10u) << "opponents for a first battle";
  const JsonValue rivals = As(token, "GET", clash + "?limit=100&offset=0&").json["records"];
  ASSERT_GT(rivals.AsList()->size(), 30u);
  // Fewer than the limit of 100 means that the whole board came, so the last position counted
  // below is also the number of rivals.
  ASSERT_LT(rivals.AsList()->size(), 100u);
  int position = 0, before = 40;
  // Places must run 1, 2, 3 without a gap, and points may stay equal or fall but not rise, from 40
  // at most down to 1 at least.
  for (const JsonValue& record : *rivals.AsList()) {
    const JsonValue& player = record["player_data"];
    EXPECT_EQ(player["position_in_ranking"].ToInt(), ++position);
    EXPECT_LE(player["points"].ToInt(), before);
    EXPECT_GE(player["points"].ToInt(), 1);
    // The number after the name lies between 1000 and 1019.
    EXPECT_THAT(player["display_name"].ToText(), testing::MatchesRegex("[A-Z][a-z]+_10[01][0-9]"));
    before = player["points"].ToInt();
  }
  // A player without a score is shown the bottom of the board: the last of his ten is the last of
  // all.
  EXPECT_EQ(lowest["records"][9], rivals[position - 1]);

  const auto score = [&](int points) {
    return As(token, "POST", "/v2/leaderboard/record/write",
              R"({"leaderboard_id":"Season3_WeeklyClash2B","score":)" + std::to_string(points) + "}");
  };
  // No rival has more than 40, so 41 comes first; none has less than 1, so 0 comes behind them
  // all. With 35 rivals that is rank 36. The second call also shows that a lower score replaces a
  // higher one.
  EXPECT_EQ(score(41).json["rank"].ToInt(), 1);
  EXPECT_EQ(score(0).json["rank"].ToInt(), position + 1);
  // A score in the middle leaves rivals on both sides, so that with a limit of 5 the player stands
  // third, at index 2, with two above and two below.
  score(20);
  const JsonValue near = As(token, "GET", around + "?limit=5&").json;
  EXPECT_EQ(near["records"][2]["player_data"], near["owner_records"][0]["player_data"]);
  EXPECT_EQ(near["owner_records"][0]["player_data"]["display_name"].ToText(), "Me_1003");
  // The parameter may be repeated, and an owner without a record adds nothing to the answer.
  EXPECT_EQ(
      As(token, "GET", clash + "?limit=1&offset=0&owner_ids=" + user + "&owner_ids=nobody&").json["owner_records"],
      near["owner_records"]);

  // The season's rivals never have more than the clashes so far allow.
  As(token, "GET", "/v2/leaderboard/player_data/Season3_WeeklyClash3B");
  const JsonValue season = As(token, "GET", "/v2/leaderboard/player_data/Season3B?limit=1&offset=0&").json["records"];
  // Two clashes of this season have been asked for by now, with 40 points at most in each, so the
  // leader may have up to 2 * 40 = 80. More than 40 shows that one clash alone doesn't make up the
  // sum.
  EXPECT_GT(season[0]["player_data"]["points"].ToInt(), 40);
  EXPECT_LE(season[0]["player_data"]["points"].ToInt(), 80);
}

TEST_F(ServerTest, TheStudioKeepsTextsForTheTokensDevice) {
  const std::string device = R"("uid":"u","gameId":"g")", key = R"(,"key":"k")";
  // This login has a token of its own, made for the uid and gameId together and sent in a header
  // of its own beside the server key.
  const std::string token = WithKey("/public/user/login", "{" + device + "}").json["data"]["token"].ToText();
  const httplib::Headers headers{{"x-token", token}, {"Authorization", Key()}};
  EXPECT_EQ(Send("POST", "/server/v1/game/saveData", "{" + device + key + R"(,"json":"text"})", headers).status, 200);
  EXPECT_EQ(Send("POST", "/server/v1/game/getData", "{" + device + key + "}", headers).json["data"]["json"].ToText(),
            "text");
  // The token was given to another uid, so the same key under this one is refused.
  EXPECT_EQ(Send("POST", "/server/v1/game/getData", R"({"uid":"other","gameId":"g","key":"k"})", headers).status, 403);
  const char *feedback = "/api/server/feedback/playerFeedback", *good = R"({"feedbackContent":"good"})";
  // Compared as a JSON value, so the answer must hold the number itself; Code would first convert
  // whatever is there.
  EXPECT_EQ(WithKey(feedback, good).json["code"], JsonValue(0));
  EXPECT_EQ(Send("POST", feedback, good).status, 403);
}

TEST_F(ServerTest, AnswersAreJsonWithADateWhateverIsAsked) {
  const std::string token = SignIn("device");
  const Reply time = Send("GET", "/v2/server_time");
  EXPECT_EQ(time.json["epoch_seconds"].ToInt64(), now_);
  // Each row is a request with the status and the code that its answer must have.
  const struct {
    std::string method, address, body;
    httplib::Headers headers;
    int status, code;
  } cases[] = {
      {"GET", "/", "", {}, 200, 0},
      {"GET", "/nothing", "", {}, 404, 5},
      {"POST", "/v2/friends", "{}", {}, 501, 12},
      {"PATCH", "/v2/storage", "", {}, 404, 3},
      {"GET", "/" + std::string(4000, 'x'), "", {}, 414, 3},
      {"PUT", "/v2/storage", "no json", {{"Authorization", "Bearer " + token}}, 400, 3},
      // The mark of a form must not bring a form's low limit.
      {"PUT",
       "/v2/storage",
       R"({"objects":[{"collection":"c","key":"k","value":")" + std::string(1 << 20, 'v') + "\"}]}",
       {{"Authorization", "Bearer " + token}, {"Content-Type", "application/x-www-form-urlencoded"}},
       200,
       0},
  };
  for (const auto& c : cases) {
    const Reply reply = Send(c.method, c.address, c.body, c.headers);
    // Only the beginning of the address is shown, since one of them is 4001 characters long.
    EXPECT_EQ(std::pair(reply.status, reply.Code()), std::pair(c.status, c.code))
        << c.method << c.address.substr(0, 30);
    // The date comes from the server's clock, not the computer's, and must be there on refusals
    // too.
    EXPECT_THAT(reply.headers, testing::Contains(testing::Pair("Date", "Tue, 14 Nov 2023 22:13:20 GMT")));
    if (c.status != 200) EXPECT_EQ(reply.json["message"], reply.json["error"]);
  }
}

// Tries three ways to send too much: a length that is only announced, a small body that unpacks to
// a large one, and a stream that gives no length.
TEST_F(ServerTest, NoBodyIsReadBeyondTheLimit) {
  // The announced bytes never follow, so the server has to refuse by the header alone instead of
  // waiting for them.
  const httplib::Headers announced{{"Content-Length", "10000000000"}};
  EXPECT_EQ(Send("POST", "/v2/storage", "", announced).status, 413);
  // 65 MiB of spaces pack into very little, so the limit must hold for the unpacked size.
  const std::string packed = engine::Gzip(std::string(65u << 20, ' '));
  EXPECT_EQ(Send("POST", "/v2/storage", packed, {{"Content-Encoding", "gzip"}}).status, 413);

  std::size_t sent = 0;
  const std::string chunk(1 << 20, ' ');
  // Offers one more MiB at each call. At 100 MiB it gives up by itself, so the test also ends when
  // the server reads on and on.
  const auto endless = [&](std::size_t, httplib::DataSink& sink) {
    sent += chunk.size();
    return sent < 100u << 20 && sink.write(chunk.data(), chunk.size());
  };
  kit::ServerClient client(server_->SocketFile());
  // Once the server stops reading, a write would block; after half a second the client gives up
  // instead.
  client.set_write_timeout(std::chrono::milliseconds(500));
  client.Post("/v2/storage", endless, "application/json");
  // Counts what was offered, not what the server read, so there is some room above the limit for
  // what lies in buffers.
  EXPECT_LT(sent, 70u << 20);
  EXPECT_EQ(Send("GET", "/").status, 200);
}

TEST_F(ServerTest, ADamagedFileIsMovedAsideAndItsCopyServesOrAFreshOne) {
  struct stat rights {};
  ASSERT_EQ(stat(File().c_str(), &rights), 0);
  EXPECT_EQ(rights.st_mode & 0777, 0600u);

  const std::string token = SignIn("device");
  const std::string key = server_->ServerKey();
  Write(token, "kept", "");
  // Neither the clock nor the file has changed, so the key and the token must both outlast the
  // restart.
  Start();
  EXPECT_EQ(server_->ServerKey(), key);
  EXPECT_EQ(Read(token)[0]["value"].ToText(), "kept");

  // Searches the whole path and minds the case. The folder's name contains this test's name, where
  // the word has a capital letter; in small letters there, every file would count as moved aside.
  const auto isAside = [](const auto& entry) { return entry.path().string().find("damaged") != std::string::npos; };
  // Overwrites bytes 4096 to 13095 and leaves the beginning as it was, so the file still starts
  // like a database. Opened for reading and writing, it is neither emptied first nor created when
  // missing.
  const auto damage = [](const std::string& file) {
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary)
        .seekp(4096)
        .write(std::string(9000, 'x').data(), 9000);
  };
  // The damage below is meant, so its messages are kept out of the test's output until the handler
  // is put back.
  const auto log = engine::Log::SetHandler([](auto...) {});
  // A new copy for each day, and only the last three; the clock was a year ahead once.
  now_ += 365 * 24 * 60 * 60;
  Start();
  now_ -= 365 * 24 * 60 * 60;
  // Starts on 14, 15, 16 and 17 November; afterwards the clock stands at the 18th, the date of the
  // copy that is damaged next.
  for (int day = 0; day < 4; ++day, now_ += 24 * 60 * 60) Start();
  server_.reset();
  damage(File());
  damage(File() + ".copy-2023-11-18");
  // Neither the file nor that copy can serve, so an older copy has to. Both damaged ones are moved
  // aside, which makes the 2 counted below.
  Start();
  EXPECT_EQ(server_->ServerKey(), key);
  // Signs in again because the clock has moved by four days and the old session is over.
  EXPECT_EQ(Read(SignIn("device"))[0]["value"].ToText(), "kept");
  EXPECT_EQ(std::ranges::count_if(std::filesystem::directory_iterator(folder_), isAside), 2);

  server_.reset();
  for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
    // Now the file in use and all remaining copies are damaged, so only a fresh database is left
    // to start with.
    if (!isAside(entry)) damage(entry.path());
  }
  Start();
  engine::Log::SetHandler(log);
  EXPECT_EQ(As(token, "POST", "/v2/player_profile", "{}").status, 401);
  // Had the old record survived, this unknown version would be refused; in a fresh file there is
  // nothing to replace.
  EXPECT_EQ(Write(SignIn("device"), "again", "version of the lost file").status, 200);

  server_.reset();
  // The temporary database is closed at the end of this statement, before the server opens the
  // file.
  server::Database(File()).Script("PRAGMA user_version=1000");
  // A file with a higher version stops the start with an error; it is not treated like a damaged
  // one.
  EXPECT_THROW(Start(), server::DatabaseError) << "a newer game's";
}

TEST_F(ServerTest, ARefusedRequestDoesNotHarmThoseThatShareItsCommit) {
  const std::string token = SignIn("device");
  std::vector<std::thread> clients;
  std::atomic<int> written = 0, refused = 0;
  for (int i = 0; i < 12; ++i) {
    // The number is captured by value, because the loop goes on counting while the threads run.
    clients.emplace_back([&, i] {
      for (int n = 0; n < 20; ++n) {
        const std::string good =
            R"({"collection":"c","key":")" + std::to_string(i) + R"(","value":")" + std::to_string(n) + "\"}";
        // Clients 0, 3, 6 and 9 add an object without a key to each request. That refuses the
        // whole request, including the object that is in order.
        const std::string bad = i % 3 ? "" : R"(,{"collection":"c"})";
        const int status = As(token, "PUT", "/v2/storage", R"({"objects":[)" + good + bad + "]}").status;
        ++(status == 200 ? written : refused);
      }
    });
  }
  for (std::thread& client : clients) client.join();
  // Eight clients with 20 good requests each make 160, and four with 20 bad ones make 80. A good
  // request refused along with a bad neighbour would shift both counts.
  EXPECT_EQ(written, 8 * 20);
  EXPECT_EQ(refused, 4 * 20);
  for (int i = 0; i < 12; ++i) {
    const JsonValue found =
        As(token, "POST", "/v2/storage", R"({"object_ids":[{"collection":"c","key":")" + std::to_string(i) + "\"}]}")
            .json["objects"];
    // The good clients end with their last value, 19; of the others nothing may be found, not even
    // the good half of a request.
    EXPECT_EQ(found[0]["value"].ToText(), i % 3 ? "19" : "") << i;
  }
}

// Bodies that were cut, doubled or garbled anywhere are answered like any other.
TEST_F(ServerTest, GarbledBodiesAreAnswered) {
  const std::string token = SignIn("device");
  // A fixed seed gives the same bodies in each run, so a failure can be repeated.
  std::minstd_rand random(7);
  const std::string bodies[] = {R"({"objects":[{"collection":"c","key":"k","value":"v","version":""}]})",
                                R"({"object_ids":[{"collection":"c","key":"k","user_id":"u"}]})",
                                R"({"leaderboard_id":"Season1_WeeklyClash1B","score":12})",
                                R"({"display_name":"a_b","badge_ids":["1"]})"};
  const std::pair<const char*, const char*> endpoints[] = {{"PUT", "/v2/storage"},
                                                           {"POST", "/v2/storage"},
                                                           {"POST", "/v2/leaderboard/record/write"},
                                                           {"POST", "/v2/player_profile/update"},
                                                           {"POST", "/v2/account/merge"}};
  for (int i = 0; i < 400; ++i) {
    std::string body = bodies[random() % std::size(bodies)];
    // Makes none to three changes, so some bodies arrive whole.
    for (unsigned n = random() % 4; n-- > 0;) {
      const std::size_t at = random() % body.size();
      switch (random() % 3) {
        case 0:
          body[at] = static_cast<char>(random());
          break;
        case 1:
          // Doubles up to 19 characters in place; near the end the piece is simply shorter.
          body.insert(at, body.substr(at, random() % 20));
          break;
        default:
          body.erase(at, 1 + random() % 5);
      }
      // The next round takes a remainder by the body's size, which must not be zero.
      if (body.empty()) body = "x";
    }
    // Chosen apart from the body, so even an unharmed one often reaches an address that expects
    // something else.
    const auto [method, address] = endpoints[random() % std::size(endpoints)];
    const int status = As(token, method, address, body).status;
    // A refusal is fine, but not a server error, nor the status 0 that stands for no answer.
    EXPECT_TRUE(status >= 200 && status < 500) << status << ' ' << body;
  }
}

}  // namespace
